/*
 * Runs the menu's first window. OnCreate makes the offers and subscribes once to the events that
 * can change locks, offers or badges; OnEnable then refreshes the window each time it is shown.
 * The window does not unsubscribe when it is hidden, so handlers can run while another window is
 * open. The popups with packs go through OfferPacks, which is called when the lobby appears and
 * again after a purchase has been shown. The remaining methods lead from the buttons to battles
 * and other windows.
 */
#include "game/ui/menu/lobby/LobbyWindowV2.h"

#include "engine/device/App.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/ADSManager.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/abilities/AbilityManagerV2.h"
#include "game/progression/achievements/AchievementManager.h"
#include "game/rooms/ChosenMode.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/rooms/loading/LoadingBattleWindowV2.h"
#include "game/shop/BankManager.h"
#include "game/shop/store/SubscriptionsManager.h"
#include "game/social/FriendsManager.h"
#include "game/social/LocalUserClan.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/RecentlyUnlockedFunctionalityManager.h"
#include "game/ui/menu/frame/MenuLinks.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/lobby/BannedUserPopup.h"
#include "game/ui/menu/lobby/LobbyBadge.h"
#include "game/ui/menu/modes/ModeLook.h"
#include "game/ui/menu/quests/GameEventsWindow.h"
#include "game/ui/menu/shop/BankSetPopups.h"
#include "game/ui/menu/social/SquadWindowV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/UpgradesNotificationsManager.h"
#include "game/uikit/popups/InfoPopup.h"
#include "game/uikit/views/ButtonWithLimitedAccessV2.h"

using namespace engine;
using Lobby = LobbyWindowV2;

ENGINE_DESCRIBE(LobbyWindowV2::ModesBtnView) {
  is.Fields<&ModesBtnView::modeIco, &ModesBtnView::modeTint, &ModesBtnView::modeLabel>();
}

ENGINE_DESCRIBE(LobbyWindowV2::Lock) {
  is.Fields<&Lock::button, &Lock::window>();
}

ENGINE_DESCRIBE(LobbyWindowV2) {
  is.Base<WindowBaseV2>();
  is.Fields<&Lobby::_modesBtn, &Lobby::_locks, &Lobby::_battleModesBtnGO, &Lobby::_battleModesBtnLabel>();
  is.Methods<&Lobby::OnBattleBtnClicked, &Lobby::Open, &Lobby::OnShopBtnClicked, &Lobby::OnContactsBtnClicked,
             &Lobby::OnClanListBtnClicked, &Lobby::OnSquadBtnClicked>();
}

void Lobby::Preload() {
  WindowBaseV2::Preload();
  LoadingBattleWindowV2::Preload();
}

void Lobby::OnCreate() {
  // Has to happen here, because OnEnable uses _offers without testing it.
  _offers.emplace();
  UpgradesNotificationsManager::CollectAvaliableUpgToBuy();
  // Lets a button unlock at once if the player gains a level while the lobby is open.
  LocalUser::OnLevelChangedEvent.Add(this, &Lobby::UpdateLimitedAccessButtonsStates);
  BankManager::Instance().OnBuyPackRequestDone.Add(this, &Lobby::OnPackBought);

  // Drops the arguments, so it fits all the events below. It uses nothing of the window, and so
  // works the same while the lobby is hidden.
  const auto recount = [](auto&&...) { LobbyBadge::OnChanged(); };
  LocalUser::OnLevelChangedEvent.Add(this, recount);
  CCItem::OnNewItemAdded.Add(this, recount);
  RecentlyUnlockedFunctionalityManager::OnUnlocked.Add(this, recount);
  ADSManager::OnAdsLoaded.Add(this, recount);
  DurationManager::Instance().OnEnd.Add(this, recount);  // the black market's free chest may be available again
  AbilityManagerV2::Instance().OnBuyAbilityRequestDone.Add(this, recount);
  AchievementManager::Instance().OnAchievementRewardTaken.Add(this, recount);
  // A battle's achievements may be saved while the lobby is shown, for example if the player has left the battle.
  GMNetworkManager::OnApplySave.Add(this, recount);
  GMNetworkManager::OnProfileUpToDate.Add(this, recount);
  SubscriptionsManager::Instance().OnSubscriptionAddedEvent.Add(this, recount);
  SubscriptionsManager::Instance().OnSubscriptionUpdatedEvent.Add(this, recount);
  ConnectionManager::ClanNetworkManager().NotificationManager.OnSomeChangesOccurred.Add(this, recount);
  ConnectionManager::SocialNetworkManager().OnFriendsListInitedOpDone.Add(this, recount);
  FriendsManager::Instance().NotificationsManager.OnSomeChangesOccurred.Add(this, recount);
}

void Lobby::OnEnable() {
  // Has to precede OfferPacks, which shows the set selected here.
  _offers->CollectLobbySet();
  UpdateLimitedAccessButtonsStates();
  UpdateBattleModesBtnState();
  _modesBtn.Fill();
  // Comes before the offers. They wait until no other popup is open, so the player sees a warning
  // first.
  ShowAccountWarnings();
  OfferPacks();
}

void Lobby::OfferPacks() {
  // A routine from an earlier call may still be waiting. Without the stop, two of them would show
  // offers side by side.
  _lobbyPopups.Stop();
  _lobbyPopups = StartRoutine(_offers->ProcessLobbyPopups());
}

// Shows the contents of the pack in whichever window it was bought. The lobby's remaining offers follow afterwards.
void Lobby::OnPackBought(BankSetPack& pack, bool isBought) {
  // Null after a failed purchase, and also if the popup could not be shown. In both cases the
  // offers are not started again.
  BankSetPurchasedPopup* const popup = isBought ? BankSetPurchasedPopup::Show(pack) : nullptr;
  if (!popup) return;
  popup->AddDestroyEventListener(this, [this](const std::string&, const std::any&) {
    // The purchase may have been made in another window. The offers then wait for the next
    // OnEnable of the lobby.
    if (Owner().IsActive()) OfferPacks();
  });
}

void Lobby::ModesBtnView::Fill() {
  // Kept in the view, so that the battle button starts the very mode that is displayed. A later
  // change of the chosen mode takes effect here at the next Fill.
  SelectedMode = ChosenMode::Get();
  modeLabel->SetTerm(GameModeTypeUtils::GameModeLocaliaztionTerm(SelectedMode));
  modeIco->SetSprite(ModeLook::Icon(SelectedMode));
  modeTint->SetColor(ModeLook::Of(SelectedMode).color);
}

void Lobby::UpdateLimitedAccessButtonsStates() {
  for (const Lock& lock : _locks) {
    // Set anew for each lock, so that no level is carried over from the previous row.
    int neededLevel = 0;
    // The level test stands first because it also supplies neededLevel. If a window needs level 5
    // and the player has 3, the button is locked and gets 5. The squad window has a second way in:
    // it is open below its level too if CanOpen agrees.
    const bool isOpen = AccessLimiter::IsWindowAccessible(lock.window, LocalUser::Level(), neededLevel) ||
                        (lock.window == WindowType::SquadWindow && SquadWindowV2::CanOpen());
    lock.button->SetLockState(!isOpen);
    lock.button->FillAccessMinLevel(neededLevel);
  }
}

void Lobby::UpdateBattleModesBtnState() {
  _battleModesBtnGO->SetActive(LocalUser::Permission().CreateMap);
  _battleModesBtnLabel->SetText(
      Format("BATTLE MODES\nREGION={0} VERSION={1}", WebUrls::CurrentRegion(), App::Version()));
}

void Lobby::ShowAccountWarnings() {
  // The flag is set only if the user is banned, because the exchange is not reached otherwise. A
  // ban that comes later is therefore still announced, once for this window object.
  if (LocalUser::IsBanned() && !std::exchange(_bannedUserPopupShowed, true)) {
    PopupManagerV2::Instance().Show<BannedUserPopup>();
  }
  // A value above 0 means that a deletion is pending. As above, the flag stays untouched until
  // there is something to warn about.
  if (LocalUser::Time2Delete() <= 0 || std::exchange(_warningDeletePopupShowed, true)) return;
  if (InfoPopup* const popup = PopupManagerV2::Instance().Show<InfoPopup>()) {
    popup->FillWithLocalization("Popups/titleAttention", "Popups/txtPopupsAccountWillbeDeleted");
    popup->FillButtonsWithLocalization("Gui/btnOk");
  }
}

// --- buttons

void Lobby::OnBattleBtnClicked() {
  RoomConnectorsFactory::FastJoinRoom(SelectedMode());
}

void Lobby::Open(WindowType type) {
  WindowsManagerV2::Instance()->Show(type);
}

// Opens the sales tab if there are packs with a banner.
void Lobby::OnShopBtnClicked() {
  const auto hasBanner = [](const BankSetPack* pack) { return pack->Layout == BankSetPack::LayerType::Banner; };
  const std::vector<BankSetPack*> packs = BankManager::Instance().GetAvailableBankSetPack();
  // An empty list has no banner either, and leads to the packs tab.
  MenuLinks::ShowShopTab(std::ranges::any_of(packs, hasBanner) ? "SalesTab" : "PacksTabV2");
}

void Lobby::OnContactsBtnClicked() {
  GameEventsWindow::Open();
}

void Lobby::OnClanListBtnClicked() {
  // Without a clan, the player gets the search for one instead.
  Open(LocalUserClan::Clan() ? WindowType::ClanMenu : WindowType::ClanSearch);
}

void Lobby::OnSquadBtnClicked() {
  SquadWindowV2::Open();
}
