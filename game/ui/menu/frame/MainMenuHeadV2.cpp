/*
 * Keeps the menu's top bar in step with the player's profile, clan and premium account. Fill
 * selects a layout and writes all values at once. After that, the events subscribed in OnCreate
 * refresh single groups of values, and the balances count to their new amounts. The premium button
 * is polled by a routine instead. Clicks are passed on to the window manager or to MenuLinks, but
 * a window can take over the back button with its own handler.
 */
#include "game/ui/menu/frame/MainMenuHeadV2.h"

#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/utils/Utils.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/LocalUserPremiumData.h"
#include "game/progression/ladders/LeagueManager.h"
#include "game/social/ClanExtended.h"
#include "game/social/LocalUserClan.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/frame/MenuLinks.h"
#include "game/ui/menu/frame/UserRankView.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/MainMenuHeadItemV2.h"

using namespace engine;
using Head = MainMenuHeadV2;

ENGINE_DESCRIBE(MainMenuHeadV2::ViewStateData) {
  is.Fields<&ViewStateData::viewState, &ViewStateData::objs>();
}

ENGINE_DESCRIBE(MainMenuHeadV2::Balance) {
  is.Fields<&Balance::currency, &Balance::item, &Balance::plus>();
}

ENGINE_DESCRIBE(MainMenuHeadV2::VIPView) {
  is.Fields<&VIPView::mainGO, &VIPView::activeBtnGo, &VIPView::inactiveBtnGo, &VIPView::timerLabel>();
}

ENGINE_DESCRIBE(MainMenuHeadV2) {
  is.Fields<&Head::_currentWinNameLabel, &Head::_playerNameLabel, &Head::_clanTropiesLabel,
            &Head::_clanOnlineLocLabelParams, &Head::_userRankView, &Head::_balances, &Head::_cupsCountItem,
            &Head::_cupsSprite, &Head::_viewStatesData, &Head::_vipView>();
  is.Methods<&Head::OnBackBtnClicked, &Head::OnHomeBtnClicked, &Head::OnPlusButtonClicked, &Head::OnShopButtonClicked,
             &Head::OnVIPBtnClicked, &Head::OnSettingsBtnClicked, &Head::OnInfoBtnClicked>();
}

// Subscribes to all changes of the displayed data. The handlers stay registered while the bar is hidden. Fill updates
// everything when it is shown again.
void Head::OnCreate() {
  using User = LocalUser;
  // A reloaded profile changes the balances without raising their own events.
  for (Event<>* event :
       {&User::OnVCurAmountChangedEvent, &User::OnRCurAmountChangedEvent, &User::OnPVPCurAmountChangedEvent,
        &User::OnBCurAmountChangedEvent, &User::OnGCurAmountChangedEvent, &User::OnACurAmountChangedEvent,
        &User::OnTrophiesChangedEvent, &User::OnInfoRefreshChangedEvent, &User::OnBaseInfoRefreshChangedEvent}) {
    // One handler serves all these events, because it reads every balance anew whichever of them
    // has changed.
    event->Add(this, &Head::AnimateBalances);
  }
  for (Event<>* event : {&User::OnNameChangedEvent, &User::OnExpChangedEvent, &User::OnLevelChangedEvent,
                         &User::OnInfoRefreshChangedEvent}) {
    event->Add(this, &Head::FillPlayer);
  }
  ClanNetworkManager& clan = ConnectionManager::ClanNetworkManager();
  for (Event<ClanMember&>* event : {&clan.OnClanMemberLeftEvent, &clan.OnClanMemberRemovedEvent,
                                    &clan.OnMemberStateChangedEvent, &clan.OnNewMemberJoinedEvent}) {
    // The member is ignored, since FillClan counts the whole clan again.
    event->Add(this, [this](ClanMember&) { FillClan(); });
  }
  clan.OnInviteAcceptedEvent.Add(this, [this](ClanRequest&, ClanMember*) { FillClan(); });
  clan.OnMembersStatesUpdatedEvent.Add(this, &Head::FillClan);
  // The title of the clan's window contains its name. It may also have changed while the clan server was not connected.
  for (Event<>* event : {&clan.OnNameAndTagChangedEvent, &clan.OnMembersStatesUpdatedEvent}) {
    event->Add(this, &Head::UpdateWindowsTitles);
  }
  // The label holds text that is already translated, so a change of language must set it again.
  Localisation::OnChanged.Add(this, &Head::UpdateWindowsTitles);
}

void Head::OnEnable() {
  StartRoutine(FollowPremium());
}

// --- filling

void Head::Balance::Fill() const {
  item->Fill(LocalUser::Balance(currency));
  plus->SetActive(MenuLinks::HasOffersOf(currency));
}

// Leaves the plus button alone; whether the currency has offers is looked up again only by Fill.
void Head::Balance::Animate() const {
  item->StartAmountChanging(LocalUser::Balance(currency));
}

// The values are written for `None` as well, so a hidden bar is also filled.
void Head::Fill(ViewState viewState) {
  SetVisibility(viewState != ViewState::None);
  PrepareView(viewState);
  for (const Balance& balance : _balances) balance.Fill();
  _cupsCountItem->Fill(LocalUser::Trophies());
  ShowLeague();
  FillClan();
  FillPlayer();
  UpdateWindowsTitles();
}

void Head::PrepareView(ViewState viewState) {
  // Stores the new layout and compares it with the old one. As _currentState starts with the
  // template's own layout, a first call with `Main` rightly changes nothing.
  if (std::exchange(_currentState, viewState) == viewState) return;
  // If the template has no entry for the layout, as with `None`, the search gives end() and every
  // listed object is switched off.
  const auto wanted = std::ranges::find(_viewStatesData, viewState, &ViewStateData::viewState);
  // Objects that belong to the old and the new layout stay active, so that their animations continue.
  for (const ViewStateData& layout : _viewStatesData) {
    // An object listed under several layouts is visited once for each, and gets the same answer
    // each time, because the test looks only at the wanted layout. One that is in both Main and
    // Chests is thus never switched off between them.
    for (const Ref<SceneObject>& object : layout.objs) {
      Utils::ChangeSceneObjectActiveState(
          object, wanted != _viewStatesData.end() && std::ranges::count(wanted->objs, object) > 0);
    }
  }
}

void Head::UpdateWindowsTitles() {
  // Without a window manager or an active window, the label falls back to the general text for
  // going back.
  const WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  const WindowBaseV2* const window = windows ? windows->ActiveWindow() : nullptr;
  _currentWinNameLabel->SetText(window ? window->WindowTitle() : Localisation::Translate("Gui/bntBack"));
}

void Head::FillPlayer() {
  _playerNameLabel->SetText(LocalUser::Name());
  _userRankView->FillLocalUser();
}

void Head::FillClan() {
  const ClanExtended* const clan = LocalUserClan::Clan();
  // Without a clan there is nothing to count, and the labels are left untouched.
  if (!clan) return;
  // Every status other than Offline counts as online. With 12 members, 3 of them offline, "value"
  // becomes 9 and "value_2" 12.
  const auto isOnline = [](const auto& entry) { return entry.second->OnlineStatus() != UserOnlineStatus::Offline; };
  _clanTropiesLabel->SetText(Utils::GetMoneyFormattedStr(clan->ClanTropiesCount));
  _clanOnlineLocLabelParams->SetParameter("value", ToText(std::ranges::count_if(clan->Members, isOnline)));
  _clanOnlineLocLabelParams->SetParameter("value_2", ToText(clan->Members.size()));
}

void Head::AnimateBalances() {
  for (const Balance& balance : _balances) balance.Animate();
  _cupsCountItem->StartAmountChanging(LocalUser::Trophies());
  // The league follows from the trophies, so its colour has to be worked out again with them. It
  // changes at once, while the number is still counting.
  ShowLeague();
}

void Head::ShowLeague() {
  const League* const league = LeagueManager::Instance().CalculateLeague(LocalUser::Trophies());
  // The trophies may belong to no league. The colour is then requested with an empty index.
  _cupsSprite->SetColor(UIUtils::GetLeagueColor(league ? std::optional(league->Index) : std::nullopt));
}

// --- premium

void Head::VIPView::UpdateTimer(float leftTimeInSec) const {
  const bool isActive = leftTimeInSec > 0;
  activeBtnGo->SetActive(isActive);
  inactiveBtnGo->SetActive(!isActive);
  // The cast drops the fraction: 59.9 seconds are shown as 59. During the last second, for example
  // at 0.5, the account still counts as active and the text is made for 0.
  if (isActive) timerLabel->SetText(TimeUtils::GetTimeTranslationStrWhiteColor(static_cast<int64_t>(leftTimeInSec)));
}

Routine Head::FollowPremium() {
  while (true) {
    // A player below the required level still sees the button while he has premium, and with it
    // the time left.
    _vipView.mainGO->SetActive(LocalUser::Level() >= Configuration::MinLevelToUseBlackMarket ||
                               LocalUser::HavePremium());
    // Polling also notices the end of the premium account: the buttons swap at the first pass that
    // finds no time left.
    _vipView.UpdateTimer(LocalUser::PremiumData().RentTotalSecLeft());
    _userRankView->FillPremium();
    co_await WaitSeconds(1);
  }
}

// --- buttons

void Head::OnBackBtnClicked() {
  // A copy, because a window removes its handler when it is closed.
  if (const Callback<> handler = _backBtnClickHandler) return handler();
  WindowsManagerV2::Instance()->ShowPrevWindow();
}

void Head::OnHomeBtnClicked() {
  WindowsManagerV2::Instance()->Show(WindowType::Lobby);
}

void Head::OnPlusButtonClicked(ShopCost::Currency currency) {
  // `isMissing` keeps its default, so the player is not told that he has too little.
  MenuLinks::ShowSourceOf(currency);
}

void Head::OnShopButtonClicked() {
  // The text is the class name by which the shop window finds the tab.
  MenuLinks::ShowShopTab("PacksTabV2");
}

void Head::OnVIPBtnClicked() {
  MenuLinks::ShowShopTab("PremiumstTabV2");
}

void Head::OnSettingsBtnClicked() {
  MenuLinks::ShowSettings();
}

void Head::OnInfoBtnClicked() {
  WindowsManagerV2::Instance()->Show(WindowType::PlayerInfo);
}
