#include "game/ui/menu/social/TopNotices.h"

#include <functional>

#include "engine/base/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/core/config/Configuration.h"
#include "game/core/services/BadWordFilter.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/ClanNotificationsManager.h"
#include "game/social/Friend.h"
#include "game/social/SquadController.h"
#include "game/social/SquadInvitationManager.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/social/FriendsWindowV2.h"
#include "game/uikit/motion/Tweens.h"

using namespace engine;

ENGINE_DESCRIBE(TopNoticeView) {
  using Self = TopNoticeView;
  is.Fields<&Self::_container, &Self::_applyBtn, &Self::_tweenPos, &Self::_name, &Self::_msg, &Self::_colorSprite,
            &Self::_slider>();
  is.Methods<&Self::OnAcceptBtnClicked, &Self::OnCancelBtnClicked>();
}
ENGINE_DESCRIBE(ClanTopHoverNotificationsManagerV2) {
  is.Fields<&ClanTopHoverNotificationsManagerV2::_notificationView>();
}
ENGINE_DESCRIBE(FriendsTopHoverNotificationsManagerV2) {
  using Self = FriendsTopHoverNotificationsManagerV2;
  is.Fields<&Self::_privateMsgNotification, &Self::_inboxRequestNotification>();
}
ENGINE_DESCRIBE(SquadTopHoverNotificationsManagerV2) {
  using Self = SquadTopHoverNotificationsManagerV2;
  is.Fields<&Self::_notificationView, &Self::_explanationView>();
}

// --- a notice

void TopNoticeView::Show(const TopNotice& notice) {
  HideAtOnce();
  _name->SetText(BadWordFilter::Check(notice.who, true));
  _msg->SetTerm(notice.term);
  _colorSprite->SetColor(notice.tone);
  _onAccept = notice.onAccept;
  _applyBtn->SetActive(static_cast<bool>(notice.onAccept));
  _container->SetActive(true);
  _tweenPos->PlayForward();
  UISounds::PlaySoundByEvent(UISounds::SoundType::Message);
  StartRoutine(WaitAndSlideOut(_tweenPos->Duration() + notice.seconds));
}

void TopNoticeView::HideAtOnce() {
  StopAllRoutines();
  _onAccept = {};
  if (!_container || !_container->IsActiveSelf()) return;
  _tweenPos->JumpTo(0);
  _container->SetActive(false);
}

Routine TopNoticeView::WaitAndSlideOut(float seconds) {
  for (float passed = 0; passed < seconds; passed += Time::UnscaledDelta()) {
    _slider->SetFillAmount(passed / seconds);
    co_await NextFrame();
  }
  co_await StartRoutine(SlideOut());
}

Routine TopNoticeView::SlideOut() {
  _onAccept = {};
  _tweenPos->PlayReverse();
  co_await WaitSeconds{_tweenPos->Duration()};
  _container->SetActive(false);
}

void TopNoticeView::OnAcceptBtnClicked() {
  const Callback<> accept = _onAccept;
  HideAtOnce();
  accept();
}

void TopNoticeView::OnCancelBtnClicked() {
  StopAllRoutines();
  StartRoutine(SlideOut());
}

// --- managers

namespace {

// Calls `tell` in the next frame, because the views are initialised after the managers. Used for notices that arrived
// before the menu existed.
Routine CallInNextFrame(std::function<void()> tell) {
  co_await NextFrame();
  tell();
}

}  // namespace

void ClanTopHoverNotificationsManagerV2::OnEnable() {
  using Event = ClanNotificationsManager::EventType;
  ClanNotificationsManager& clans = ConnectionManager::ClanNetworkManager().NotificationManager;
  const auto tell = [this, &clans] {
    const ClanNotificationsManager::MembershipNews news = clans.TakeMembershipNews();
    if (news.event == Event::None) return;
    const bool isPositive = news.event != Event::LocalUserHasBeenExcludedFromClan;
    _notificationView->Show({.who = news.clan,
                             .term = Format("Clans/eventNotificationMsg_{0}", news.event),
                             .tone = isPositive ? Theme::Current().good : Theme::Current().bad,
                             .seconds = 6});
  };
  clans.OnSomeChangesOccurred.Add(_news, [tell](Event, const Clan* clan) {
    if (clan) tell();
  });
  StartRoutine(CallInNextFrame(tell));
}

void FriendsTopHoverNotificationsManagerV2::OnEnable() {
  SocialNetworkManager& social = ConnectionManager::SocialNetworkManager();
  social.OnOutboxFriendRequestAcceptedEvent.Add(_news, [this](OutboxFriendRequest& request, Friend&) {
    _inboxRequestNotification->Show(
        {.who = request.Name, .term = "Gui/txtUserAcceptedYourRequest", .tone = Theme::Current().good});
  });
  social.OnOutboxFriendRequestRejectedEvent.Add(_news, [this](OutboxFriendRequest& request) {
    _inboxRequestNotification->Show(
        {.who = request.Name, .term = "Gui/txtUserRejectedYourRequest", .tone = Theme::Current().bad});
  });
  social.OnPrivateChatMsgReceivedEvent.Add(_news, [this](Friend& from, const FriendChatMessage&) {
    const WindowBaseV2* const window = WindowsManagerV2::Instance()->ActiveWindow();
    if (window && window->Type() == WindowType::Friends) return;
    _privateMsgNotification->Show({.who = from.Name,
                                   .term = "Social/txtWroteToYou",
                                   .tone = Theme::Current().info,
                                   .seconds = 6,
                                   .onAccept = {this, [userID = from.UserID] { FriendsWindowV2::OpenChat(userID); }}});
  });
}

void SquadTopHoverNotificationsManagerV2::OnEnable() {
  SquadController& squads = SquadController::Instance();
  const auto ask = [this](const Squad::ReceivedInvitation& invite) {
    const std::string name = invite.InviterName.empty() ? ToText(invite.InviterID) : invite.InviterName;
    const auto join = [squadID = invite.SquadID, inviterID = invite.InviterID] {
      const auto onDone = [](bool hasJoined) {
        WindowsManagerV2* const windows = WindowsManagerV2::Instance();
        if (hasJoined && windows) windows->Show(WindowType::SquadWindow);
      };
      // Two friends may invite each other. If the inviter has joined this player's squad meanwhile, his own has ended,
      // and leaving for it would end this one, too.
      const Squad* const current = SquadController::Instance().CurrentSquad();
      if (current && current->FindMember(inviterID)) return onDone(true);
      SquadController::Instance().JoinSquad(squadID, {kNoOwner, onDone});
    };
    _notificationView->Show(
        {.who = invite.InviterClanTag.empty() ? name : Format("[{0}] {1}", invite.InviterClanTag, name),
         .term = "Social/txtInvitesYou",
         .tone = Theme::Current().accent,
         .seconds = static_cast<float>(Configuration::SquadSentInvitationLifeTime),
         .onAccept = {this, join}});
  };
  squads.OnInvitationReceivedEvent.Add(_news, [ask](const Squad::ReceivedInvitation& invite) {
    ask(invite);
    SquadInvitationManager::Instance().TakeUnseen();
  });
  // A friend can be invited as soon as his battle is over. He then reads its results before he comes to the menu.
  StartRoutine(CallInNextFrame([ask] {
    if (const Squad::ReceivedInvitation* const invite = SquadInvitationManager::Instance().TakeUnseen()) ask(*invite);
  }));
  squads.OnLocalUserJoinedEvent.Add(_news, [this](bool) { _notificationView->HideAtOnce(); });
  const auto explain = [this, &squads] {
    const SquadController::ExitReason why = squads.TakeExitReason();
    constexpr const char* kTerms[] = {"", "Social/txtRemovedYou", "Social/txtEndedSquad", "Social/txtSquadLost"};
    if (why.reason == SquadController::ExitReason::None) return;
    _explanationView->Show({.who = why.who.empty() ? WindowBaseV2::TitleOf(WindowType::SquadWindow) : why.who,
                            .term = kTerms[why.reason],
                            .tone = Theme::Current().bad,
                            .seconds = 6});
  };
  squads.OnOutOfSquadEvent.Add(_news, explain);
  StartRoutine(CallInNextFrame(explain));
}
