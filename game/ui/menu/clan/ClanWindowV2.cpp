/*
 * Shows the player's own clan in two tabs, chat and info, and sends the player's actions to the
 * clan managers. Events of ClanNetworkManager pass through FollowClan() to ClanWindowV2::Fill(),
 * which redraws the open tab from the clan in LocalUserClan. That clan can vanish or change
 * between calls, so the tabs fetch it again at each fill and stop if it is null. On opening, the
 * window first draws what is already known; LoadMembers() then updates the members' names, levels
 * and trophies and fills it once more.
 */
#include "game/ui/menu/clan/ClanWindowV2.h"

#include <algorithm>

#include "engine/render/Sprite.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/UnixTime.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/CCItem.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/ClanExtended.h"
#include "game/social/FriendsManager.h"
#include "game/social/LocalUserClan.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/RecentlyUnlockedFunctionalityManager.h"
#include "game/ui/menu/clan/ClanAskBlueprintsPopupV2.h"
#include "game/ui/menu/clan/ClanManagerWrapper.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/profile/PlayerInfoWindowV2.h"
#include "game/ui/menu/social/ChatView.h"
#include "game/ui/menu/social/SquadWindowV2.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/views/SmallNotificationViewV2.h"
#include "game/uikit/views/TimerPanelV2.h"

using namespace engine;

void FollowClan(const Object* owner, const std::function<void()>& refresh) {
  // The fold adds one handler to each event passed in. A handler accepts whatever arguments its
  // event has and drops them. It holds its own copy of `refresh`, so the caller's function object
  // may be a temporary.
  const auto follow = [&](auto&... events) { (events.Add(owner, [refresh](auto&&...) { refresh(); }), ...); };
  ClanNetworkManager& clan = ConnectionManager::ClanNetworkManager();
  follow(clan.OnConnectedServerEvent, clan.OnDisconnectedFromServerEvent, clan.OnMessageReceivedEvent,
         clan.OnBlueprintRequestedEvent, clan.OnBlueprintDonatedEvent, clan.OnInviteAddedEvent,
         clan.OnInviteRejectedEvent, clan.OnInviteAcceptedEvent, clan.OnNameAndTagChangedEvent, clan.OnDescChangedEvent,
         clan.OnLogoChangedEvent, clan.OnClanUpgradedEvent, clan.OnClanAccessRulesChangedEvent,
         clan.OnNewMemberJoinedEvent, clan.OnClanMemberLeftEvent, clan.OnClanMemberRemovedEvent,
         clan.OnMemberAccessLevelChangedEvent, clan.OnMemberStateChangedEvent, clan.OnMembersStatesUpdatedEvent,
         clan.OnAddedInviteAcceptedEvent, clan.OnAddedNewMemberJoinedEvent, clan.OnAddedClanMemberLeftEvent,
         clan.OnAddedClanMemberRemovedEvent);
  // Covers the unread counts. ClanWindowV2::Fill() depends on being called again through this
  // after it marks the chat as read.
  follow(clan.NotificationManager.OnSomeChangesOccurred);
}

// --- BlueprintsExchangeItemV2

ENGINE_DESCRIBE(BlueprintsExchangeItemV2) {
  using Self = BlueprintsExchangeItemV2;
  is.Fields<&Self::_nameLabel, &Self::_progressBarText, &Self::_donationValueLabel, &Self::_bpItemLocNameLabel,
            &Self::_youHaveText, &Self::_bpTexture, &Self::_progressBar, &Self::_donateBtn>();
  is.Methods<&Self::OnDonateBtnClicked>();
}

void BlueprintsExchangeItemV2::Fill(const ClanBlueprintRequest& request, const std::string& askingMember,
                                    OnDonate onDonate) {
  _userID = request.UserID;
  _donateBtnClickedHandler = std::move(onDonate);
  // The blueprint and its contained item must exist, as both are used without a check.
  // ClanChatTabV2::Fill() leaves out requests that lack either.
  Blueprint& blueprint = *ShopManager::Instance().GetBlueprintByID(request.BlueprintID);
  // A row can be filled again for another request. Without this, changes of the former blueprint
  // would still reach the row, and filling it twice with the same blueprint would add a second
  // handler.
  if (_blueprint) _blueprint->OnCurrentCountUpdatedEvent.RemoveReceiver(*this);
  _blueprint = &blueprint;
  blueprint.OnCurrentCountUpdatedEvent.Add(this, &BlueprintsExchangeItemV2::ShowOwnCopies);
  const int mostDonated = Configuration::MaxBlueprintDonationCount;
  _nameLabel->SetText(askingMember);
  _bpItemLocNameLabel->SetTerm(blueprint.ContainedItem->Name);
  _bpTexture->SetSprite(ItemPicture(*blueprint.ContainedItem));
  _progressBarText->SetText(Format("{0} / {1}", request.CurrentCount, request.MaxCount));
  // The casts prevent integer division: 3 of 10 gives 0.3 instead of 0. The lower bound of 1
  // avoids dividing by zero when MaxCount is 0.
  _progressBar->SetFillAmount(static_cast<float>(request.CurrentCount) /
                              static_cast<float>(std::max(request.MaxCount, 1)));
  // Players can't donate to their own request, so its row has no button.
  _donateBtn->Owner().SetActive(!request.IsLocalUserRequest());
  _donationValueLabel->SetText(Format("{0}/{1}", request.DonatedByLocalUser, mostDonated));
  // Kept in a field because ShowOwnCopies() also runs from the blueprint's event, when the request
  // is not at hand.
  _mayGiveMore = request.DonatedByLocalUser < mostDonated;
  ShowOwnCopies();
}

// Runs at each fill and whenever the count of the player's copies changes. With 3 copies and 10
// needed for the next upgrade, the text is "3 / 10"; if none are needed, it is just "3". The
// button needs both a remaining allowance and at least one copy to give.
void BlueprintsExchangeItemV2::ShowOwnCopies() {
  const int needed = _blueprint->BlueprintsNeededCountToNextNotBuyedUpgrade();
  const std::string owned = ToText(_blueprint->CurrentCount());
  _youHaveText->SetParameter("VALUE", needed > 0 ? Format("{0} / {1}", owned, needed) : owned);
  _donateBtn->SetInteractable(_mayGiveMore && _blueprint->CurrentCount() > 0);
}

// --- ClanChatTabV2

ENGINE_DESCRIBE(ClanChatTabV2) {
  using Self = ClanChatTabV2;
  is.Base<TabViewBaseV2>();
  is.Fields<&Self::_chat, &Self::_requests, &Self::_bpRequestBtnGO, &Self::_bpRequestInactivePanelGO,
            &Self::_bpRequestTimer>();
  is.Methods<&Self::OnAskBPBtnClicked>();
}

namespace {

// Pairs compare by their first part, then by the second: {100, 2} comes before {100, 5}, and both
// come before {101, 0}.
struct TimedChatLine {
  std::pair<int64_t, int> time;  // Unix time in seconds, and the order within the same second
  ChatView::Line line;
};

// Relies on the order of the enum: only ranks above User have a title. A null member, such as a
// sender who has left, is treated as rank None.
std::string TitleOf(const ClanMember* member) {
  const MemberAccessLevel rank = member ? member->MemberAccessLevel() : MemberAccessLevel::None;
  return rank > MemberAccessLevel::User ? Localisation::Translate(Format("Clans/MemberAccessLevel_{0}", rank)) : "";
}

// Merges the messages, which are grouped by sender, with three lists of clan events into one
// timeline. Everything is collected first, then sorted, and ages are worked out last.
std::vector<ChatView::Line> ClanHistoryLines(const ClanExtended& clan) {
  std::vector<TimedChatLine> history;
  for (const auto& [sender, messages] : clan.ChatMessages) {
    const ClanMember* const member = clan.GetMember(sender);  // null if the sender has left the clan
    // One line serves all messages of a sender. The id, title and status are set once; the inner
    // loop replaces the name and text and adds a copy to the history.
    ChatView::Line line{.senderID = sender, .title = TitleOf(member)};
    if (member && sender != LocalUser::UserID()) line.status = member->OnlineStatus();
    for (const ClanChatMessage& message : messages) {
      // The name comes from the message, so it is there even when `member` is null.
      line.sender = message.SenderName;
      line.text = message.MessageText;
      history.push_back({{message.MessageTime, message.Arrival}, line});
    }
  }
  const auto tell = [&](int64_t time, std::string_view term, const Localisation::Parameters& names) {
    // Log lines have order 0, so they stand before messages of the same second that have a higher
    // Arrival.
    history.push_back({{time, 0}, {.text = Localisation::Translate(term, names)}});
  };
  for (const auto& event : clan.InvitationAcceptedEvents) {
    tell(event.Time, "Clans/txtNameJoinsTheClan", {{"name", event.InvitedUserName}});
  }
  for (const auto& event : clan.MemberLeftEvents) {
    tell(event.Time, "Clans/txtNameIsLeavingClan", {{"name", event.LeftMemberName}});
  }
  for (const auto& event : clan.MemberRemovedEvents) {
    tell(event.Time, "Clans/txtNameExcludesPlayer", {{"name", event.RemoverName}, {"name_2", event.RemovedMemberName}});
  }
  // Log lines of the same second have equal keys. The stable sort keeps them as added above:
  // joined, left, removed.
  std::ranges::stable_sort(history, {}, &TimedChatLine::time);
  std::vector<ChatView::Line> lines;
  for (TimedChatLine& each : history) {
    // A message can carry a time slightly ahead of the local estimate of the server's clock. One
    // stamped 105 when the clock says 103 would get age -2, and is shown with 0.
    each.line.age = std::max<int64_t>(UnixTime::CurrentClanServerTime() - each.time.first, 0);
    lines.push_back(std::move(each.line));
  }
  return lines;
}

}  // namespace

void ClanChatTabV2::OnCreate() {
  _chat->OnWritten = [](const std::string& text) {
    return ConnectionManager::ClanNetworkManager().SendChatMessage(text);
  };
  // When the wait ends, a new fill checks again whether the player can ask, and swaps the inactive
  // panel for the button.
  _bpRequestTimer->SetEndHandler({this, &ClanChatTabV2::Fill});
}

void ClanChatTabV2::Fill() {
  ClanExtended* const clan = LocalUserClan::Clan();
  if (!clan) return;
  _chat->Fill(ClanHistoryLines(*clan));

  std::vector<const ClanBlueprintRequest*> requests;
  for (const auto& [userID, request] : clan->BlueprintsRequests) {
    const Blueprint* const blueprint = ShopManager::Instance().GetBlueprintByID(request->BlueprintID);
    // The first two checks are what BlueprintsExchangeItemV2::Fill() requires. Completed requests
    // are left out as well.
    if (blueprint && blueprint->ContainedItem && !request->IsRequestDone()) requests.push_back(request.get());
  }
  // Puts the oldest request at the top.
  std::ranges::stable_sort(requests, {}, [](const ClanBlueprintRequest* request) { return request->RequestTime; });
  FillList(_requests, static_cast<int>(requests.size()), [&](int index, BlueprintsExchangeItemV2& row) {
    const ClanBlueprintRequest& request = *requests[index];
    const ClanMember* const member = clan->GetMember(request.UserID);
    // A request can outlast its author's membership; the name is then empty.
    row.Fill(request,
             request.IsLocalUserRequest() ? Localisation::Translate("Clans/txtYou")
             : member                     ? member->Name
                                          : "",
             {this, &ClanChatTabV2::OnShareBlueprintsBtnClicked});
  });

  // Exactly one of the button and the inactive panel is visible.
  const bool canAsk = clan->CanMakeBlueprintsRequest();
  _bpRequestBtnGO->SetActive(canAsk);
  _bpRequestInactivePanelGO->SetActive(!canAsk);
  _bpRequestTimer->Init(clan);
  _bpRequestTimer->UpdateTimer();
}

void ClanChatTabV2::OnAskBPBtnClicked() {
  auto* const choice = PopupManagerV2::Instance().Show<ClanAskBlueprintsPopupV2>();
  if (!choice) return;
  choice->InitCallback({this, [](Blueprint& blueprint) {
                          // Fetched when the blueprint is chosen, because the player may have left
                          // the clan while the popup was open.
                          const ClanExtended* const clan = LocalUserClan::Clan();
                          if (!clan) return;
                          ClanManagerWrapper::SendAndWait([&](ClanManagerWrapper::StateHandler done) {
                            return ClansAjaxManager::Instance().AskBlueprints(*clan, blueprint, std::move(done));
                          });
                        }});
}

// The requests are keyed by the asking member, so the id from the row is enough to find one. It
// may have gone since the row was drawn, in which case the click does nothing.
void ClanChatTabV2::OnShareBlueprintsBtnClicked(int userID) {
  const ClanExtended* const clan = LocalUserClan::Clan();
  if (!clan) return;
  const auto request = clan->BlueprintsRequests.find(userID);
  if (request == clan->BlueprintsRequests.end()) return;
  ClanManagerWrapper::SendAndWait([&](ClanManagerWrapper::StateHandler done) {
    // Each click gives one copy. The row's button carries the limit, as it is disabled once the
    // allowance or the player's copies run out.
    return ClansAjaxManager::Instance().DonateBlueprints(*clan, *request->second, 1, std::move(done));
  });
}

// --- ClanMemberOptionsMenu and ClanInfoTabV2

ENGINE_DESCRIBE(ClanMemberOptionsMenu) {
  is.Base<ActionMenuV2>();
}
ENGINE_DESCRIBE(ClanInfoTabV2) {
  using Self = ClanInfoTabV2;
  is.Base<TabViewBaseV2>();
  is.Fields<&Self::_clanInfo, &Self::_requestsNotification, &Self::_requestsBtnGO, &Self::_settingsBtnGO,
            &Self::_memberOptions>();
  is.Methods<&Self::OnOpenRequestsHandlingWindowBtnClicked, &Self::OnOpenClanSettingsWindowBtnClicked,
             &Self::OnLeaveClanBtnClicked>();
}

// Shows the actions for the member. They look the member up again, because it may have left or have another rank by
// then.
void ClanMemberOptionsMenu::Show(int userID) {
  // Captures just the id, so the actions can keep copies of this function without holding a
  // pointer to a member.
  const auto find = [userID] {
    const ClanExtended* const clan = LocalUserClan::Clan();
    return clan ? clan->GetMember(userID) : nullptr;
  };
  const ClanMember* const member = find();
  if (!member) return;
  std::vector<MenuAction> actions = {
      {"Player", "Social/btnProfile", {this, [userID] { PlayerInfoWindowV2::Open(userID); }}}};
  if (FriendsManager::Instance().CanSendFriendRequest(userID)) {
    actions.push_back({"AddFriend",
                       "Profile/btnAddFriend",
                       {this, [userID] { ConnectionManager::SocialNetworkManager().SendOpAddFriendRequest(userID); }}});
  }
  const MemberAccessLevel rank = member->MemberAccessLevel();
  // Adds nothing for the player's own entry, for rank None or for a change that ClanUtils rejects.
  // The menu can therefore have both arrows, one or neither. The action captures `find` and
  // `wanted` by value, because it runs after this method has returned.
  const auto addRank = [&](const char* sign, MemberAccessLevel wanted) {
    const bool isSelf = userID == LocalUser::UserID();
    if (isSelf || wanted == MemberAccessLevel::None ||
        !ClanUtils::CanLocalUserChangeMemberAccessLevel(*member, wanted)) {
      return;
    }
    actions.push_back({sign, Format("Clans/btnMake_{0}", wanted), {this, [find, wanted] {
                                                                     if (const ClanMember* const chosen = find()) {
                                                                       ClanManagerWrapper::ChangeMemberAccessLvl(
                                                                           *chosen, wanted);
                                                                     }
                                                                   }}});
  };
  addRank("ArrowUp", ClanUtils::GetNextAccessLevel(rank));
  addRank("ArrowDown", ClanUtils::GetPrevAccessLevel(rank));
  if (ClanUtils::CanLocalUserRemoveMember(*member)) {
    actions.push_back({"Close", "Clans/btnExclude", {this, [find] {
                                                       if (const ClanMember* const chosen = find())
                                                         ClanManagerWrapper::RemoveFromClan(*chosen);
                                                     }}});
  }
  // The qualifier is needed: Show(int) of this class hides the Show of the base class.
  ActionMenuV2::Show(member->Name, actions);
}

void ClanInfoTabV2::Fill() {
  const ClanExtended* const clan = LocalUserClan::Clan();
  if (!clan) return;
  _clanInfo->Fill(*clan, true, {this, [this](int userID) { _memberOptions->Show(userID); }});
  // The player's own rank decides which buttons appear. It is read at each fill, so a promotion or
  // demotion takes effect with the event that reports it.
  const ClanMember* const self = LocalUserClan::ClanMember();
  _requestsBtnGO->SetActive(ClanUtils::CanMemberHandleRequests(self));
  _settingsBtnGO->SetActive(ClanUtils::CanMemberChangeClanNameOrTag(self));
  _requestsNotification->SetCount(static_cast<int>(clan->Requests.size()));
}

void ClanInfoTabV2::OnOpenRequestsHandlingWindowBtnClicked() {
  WindowsManagerV2::Instance()->Show(WindowType::ClanRequestsHandling);
}
void ClanInfoTabV2::OnOpenClanSettingsWindowBtnClicked() {
  WindowsManagerV2::Instance()->Show(WindowType::ClanSettings);
}
void ClanInfoTabV2::OnLeaveClanBtnClicked() {
  ClanManagerWrapper::LeaveClan();
}

// --- ClanWindowV2

ENGINE_DESCRIBE(ClanWindowV2) {
  using Self = ClanWindowV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_tabs, &Self::_chatTab, &Self::_infoTab, &Self::_disconnectedState, &Self::_chatNotification,
            &Self::_infoTabNotification>();
  is.Methods<&Self::OnMakeSquadBtnClicked>();
}

void ClanWindowV2::OnMakeSquadBtnClicked() {
  SquadWindowV2::Open();
}

std::string ClanWindowV2::WindowTitle() const {
  const Clan* const clan = LocalUserClan::Clan();
  if (!clan) return WindowBaseV2::WindowTitle();
  // Marks are removed from the tag and the name so that text chosen by players can't interfere
  // with the colour tag used here.
  return Format("<color=#CCCCCC>[{0}]</color> {1}", Text::WithoutMarks(clan->Tag), Text::WithoutMarks(clan->Name));
}

namespace {

// Loads the members' names, levels and trophies, because no event reports their changes. Then calls `refresh`. Ignores
// the rest of the reply, which may be older than the latest events.
void LoadMembers(const Object* owner, const std::function<void()>& refresh) {
  const ClanExtended* const shown = LocalUserClan::Clan();
  if (!shown) return;
  const auto take = [refresh](const std::shared_ptr<ClanExtended>& fresh) {
    ClanExtended* const clan = LocalUserClan::Clan();
    // The player may have left or changed clans while the request was under way. Comparing the ids
    // keeps the data of one clan out of another.
    if (!fresh || !clan || clan->ClanID != fresh->ClanID) return;
    // The total is rebuilt from the members. With 100 and 250 trophies it becomes 350. A member
    // absent from the reply keeps the old values and still counts, so the total agrees with the
    // list shown.
    clan->ClanTropiesCount = 0;
    for (const auto& [id, member] : clan->Members) {
      if (const ClanMember* const now = fresh->GetMember(id)) {
        member->Name = now->Name;
        member->Level = now->Level;
        member->Trophies = now->Trophies;
      }
      clan->ClanTropiesCount += member->Trophies;
    }
    refresh();
  };
  ClansAjaxManager::Instance().GetClanInfo(shown->ClanID, {owner, take});
}

}  // namespace

void ClanWindowV2::OnEnable() {
  RecentlyUnlockedFunctionalityManager::OnInspected(RecentlyUnlockedFunctionalityManager::Feature::Clans);
  // Must come before the first Fill(). If there are unread messages, that call merely marks them
  // as read and leaves the drawing to the event, which needs this subscription.
  FollowClan(_news, [this] { Fill(); });
  LocalUserClan::OnClanHasBeenRemovedEvent.Add(_news, [] { WindowsManagerV2::Instance()->Show(WindowType::Lobby); });
  _tabs->OnChanged.Add(_news, [this](int) { Fill(); });
  Fill();
  LoadMembers(_news, [this] { Fill(); });
}

void ClanWindowV2::OnDisable() {
  // Ends everything that OnEnable has bound to `_news`; otherwise, each opening would add another
  // set of handlers.
  _news.End();
}

// With the chat open and 3 unread events, the first pass marks them as seen and returns. The event
// then calls this method again, and that inner pass finds a count of 0 and draws the tab.
// Returning at once avoids drawing it twice.
void ClanWindowV2::Fill() {
  ClanNetworkManager& connection = ConnectionManager::ClanNetworkManager();
  ClanNotificationsManager& news = connection.NotificationManager;
  _disconnectedState->SetActive(!connection.Connected());
  const bool showsMembers = _tabs->Index() == Info;  // false until the tabs are initialised
  // Mark the open chat as read. This raises an event, which fills the window again.
  if (!showsMembers && news.NewClanChatEventsCount() > 0) return news.OnClanChatEventsHaveBeenSeen();
  showsMembers ? _infoTab->Fill() : _chatTab->Fill();
  // With the chat open, the count is 0 by now. With the members open, it shows what has arrived in
  // the meantime.
  _chatNotification->SetCount(news.NewClanChatEventsCount());
  _infoTabNotification->SetCount(showsMembers ? 0 : news.NewClanEntranceRequestsCount());
}
