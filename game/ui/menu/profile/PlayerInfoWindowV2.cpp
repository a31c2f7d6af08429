#include "game/ui/menu/profile/PlayerInfoWindowV2.h"

#include <algorithm>

#include "engine/device/SystemDialogs.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/diagnostics/GameError.h"
#include "game/core/services/BadWordFilter.h"
#include "game/core/utils/UtilsText.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/platform/GoogleUMPManager.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/Medal.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/kits/LocalKitSlots.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/StatisticManager.h"
#include "game/progression/ladders/LeagueManager.h"
#include "game/social/FriendsManager.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/armory/ChangeCardWindowV2.h"
#include "game/ui/menu/frame/UserRankView.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/profile/BattleRewardsWindowV2.h"
#include "game/ui/menu/profile/MedalsWindowV2.h"
#include "game/ui/menu/progress/LevelPopups.h"
#include "game/ui/menu/progress/WayToGloryWindow.h"
#include "game/ui/menu/social/SocialNews.h"
#include "game/ui/menu/widgets/SmallWidgets.h"
#include "game/uikit/GUIHelperV2.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/motion/AnimationCard.h"
#include "game/uikit/popups/WaitingPopupV2.h"
#include "game/uikit/views/ItemCardView.h"
#include "game/uikit/views/SmallNotificationViewV2.h"

using namespace engine;
using Ratings::UserRatingAdvanced;
using Ratings::UserRatingWeapon;

namespace {

std::string Percent(int64_t part, int64_t whole) {
  return Format("{0}%", whole > 0 ? part * 100 / whole : 0);
}

}  // namespace

// --- ProfileStats

ENGINE_DESCRIBE(ProfileStats) {
  using F = ProfileStats;
  is.Fields<&F::kills, &F::assists, &F::headshots, &F::headshotPercent, &F::shots, &F::hits, &F::battles, &F::wins,
            &F::winRate, &F::kd, &F::bestScore, &F::maxKills, &F::timeInGame>();
}

void ProfileStats::Fill(const UserRatingAdvanced& player) const {
  const auto show = [](const Ref<Text>& label, int64_t value) { label->SetText(Utils::GetMoneyFormattedStr(value)); };
  const int64_t total = int64_t{player.Win} + player.Lose;
  show(kills, player.Kill);
  show(assists, player.KillAssist);
  show(headshots, player.HeadShot);
  headshotPercent->SetText(Percent(player.HeadShot, player.Kill));
  show(shots, player.Shot);
  show(hits, player.Hit);
  show(battles, total);
  show(wins, player.Win);
  winRate->SetText(Percent(player.Win, total));
  kd->SetText(
      Format("{0:0.0}", static_cast<float>(player.Kill) / static_cast<float>(std::max<int64_t>(player.Death, 1))));
  show(bestScore, player.BestScore);
  show(maxKills, player.MaxKillsInOneBattle);
  timeInGame->SetText(player.PlayedTimeString());
}

// --- ProfileInfoPanelV2

ENGINE_DESCRIBE(ProfileInfoPanelV2) {
  using Self = ProfileInfoPanelV2;
  is.Fields<&Self::_nameLabel, &Self::_clanLoc, &Self::_expLabel, &Self::_idLabel, &Self::_cardItem,
            &Self::_medal_1_Tex, &Self::_expSlider, &Self::_rank, &Self::_league, &Self::_tropiesCountLabel,
            &Self::_figures, &Self::_weaponContainer, &Self::_favoriteWeapon, &Self::_favoriteWeaponAccuracy,
            &Self::_ownButtons, &Self::_cardNotificationsView, &Self::_medalsNotificationView,
            &Self::_consentButtons>();
  is.Methods<&Self::OnChangeMedalsBtnClicked, &Self::OnChangeCardBtnClicked, &Self::OnChangeNameBtnClicked,
             &Self::OnLevelInfoBtnClicked, &Self::OnUserIDClicked, &Self::OnShowMedalsWindowbtnClicked,
             &Self::OnRequestConsentInformationUpdateBtnClicked, &Self::OnResetConsentInformationUpdateBtnClicked>();
}

void ProfileInfoPanelV2::OnEnable() {
  LocalUser::OnNameChangedEvent.Add(this, [this] {
    if (_userID == LocalUser::UserID()) _nameLabel->SetText(LocalUser::Name());
  });
}

void ProfileInfoPanelV2::OnDisable() {
  LocalUser::OnNameChangedEvent.RemoveReceiver(*this);
}

void ProfileInfoPanelV2::Fill(const UserRatingAdvanced& player) {
  _userID = player.UserID;
  const bool isOwn = _userID == LocalUser::UserID();
  // The local player's values may have changed since his statistics were loaded.
  const Ratings::UserRatingShort current =
      isOwn ? Ratings::UserRatingShort::OfLocalUser() : Ratings::UserRatingShort(player);
  _nameLabel->SetText(isOwn ? current.Name : BadWordFilter::Check(current.Name, true));
  _clanLoc->SetTerm(current.ClanTag.empty() ? "Gui/txtNoClan" : "Profile/txtClan");
  _clanLoc->SetParameter("NAME", Text::WithoutMarks(Format("[{0}] {1}", BadWordFilter::Check(current.ClanTag, true),
                                                           BadWordFilter::Check(current.ClanName, true))));
  _idLabel->SetTerm("Profile/txtId");
  _idLabel->SetParameter("VALUE", ToText(_userID));
  _rank->Fill(current.Level);
  UserRankView::ShowExp(*_expSlider, *_expLabel, current.Level, current.Exp, current.MinExp, current.MaxExp);
  _league->Fill(LeagueManager::Instance().CalculateLeague(current.Trophies));
  _tropiesCountLabel->SetText(Utils::GetMoneyFormattedStr(current.Trophies));
  FillCard(current.CardID);
  FillMedal(current.MedalID_1);
  _figures.Fill(player);

  Weapon* const favourite = player.FavoriteWeapon ? player.FavoriteWeapon->Weapon() : nullptr;
  _weaponContainer->SetActive(favourite);
  if (favourite) {
    _favoriteWeapon->Fill(favourite->Name, PlainItemPicture(*favourite), favourite->RarityType,
                          Utils::GetMoneyFormattedStr(player.FavoriteWeapon->Kill));
    _favoriteWeaponAccuracy->SetText(Format("{0:0.0}%", player.FavoriteWeapon->Accuracy));
  }
  for (const Ref<SceneObject>& button : _ownButtons) button->SetActive(isOwn);
  _consentButtons->SetActive(isOwn && ConsentForm::IsAvailable());
  const auto news = [&](CCItemType type) {
    return isOwn ? static_cast<int>(NewlyAddedItemsManager::ItemsOf(type).size()) : 0;
  };
  _cardNotificationsView->SetCount(news(CCItemType::CARD));
  _medalsNotificationView->SetCount(news(CCItemType::MEDAL));
}

void ProfileInfoPanelV2::FillCard(int cardID) {
  Card* const card = CardList::Instance().GetCard(cardID);
  _cardItem->Owner().SetActive(card);
  if (card) AnimationCard::Show(*_cardItem, GUIHelperV2::GetFrames(*card));
}

void ProfileInfoPanelV2::FillMedal(int medalID) {
  Medal* const medal = MedalsList::Instance().GetMedal(medalID, MedalSlotType::First);
  _medal_1_Tex->Owner().SetActive(medal);
  if (medal) GUIHelperV2::FillMedal(medal, *_medal_1_Tex);
}

// Opens the medals window. Its selection is applied when it is closed.
void ProfileInfoPanelV2::OnChangeMedalsBtnClicked() {
  auto* const medals = dynamic_cast<MedalsWindowV2*>(WindowsManagerV2::Instance()->Show(WindowType::Medals));
  if (!medals) return;
  medals->OnWindowHidden.RemoveReceiver(*this);
  medals->OnWindowHidden.Add(this, [medals = Ref(medals)](const std::string&, WindowBaseV2*) {
    LocalMedalSlot& slots = LocalUser::MedalSlot();
    if (Medal* const chosen = medals->Selected()) slots.SetMedals(chosen, slots[MedalSlotType::Second], false);
  });
}

void ProfileInfoPanelV2::OnChangeCardBtnClicked() {
  auto* const cards = dynamic_cast<ChangeCardWindowV2*>(WindowsManagerV2::Instance()->Show(WindowType::ChangeCard));
  if (!cards) return;
  cards->OnWindowHidden.RemoveReceiver(*this);
  cards->OnWindowHidden.Add(this, [cards = Ref(cards)](const std::string&, WindowBaseV2*) {
    if (cards->SelectedCardID() != LocalUser::CardID()) LocalUser::SetCardId(cards->SelectedCardID(), false);
  });
}

void ProfileInfoPanelV2::OnChangeNameBtnClicked() {
  PopupManagerV2::Instance().ShowPopup(PopupType::ChangeNamePopup);
}

// Ignored for other players, because the window only shows the local player's levels.
void ProfileInfoPanelV2::OnLevelInfoBtnClicked() {
  if (_userID != LocalUser::UserID()) return;
  WindowsManagerV2::Instance()->Show(WindowType::LevelInfoWindow);
}

void ProfileInfoPanelV2::OnRequestConsentInformationUpdateBtnClicked() {
  GoogleUMPManager::Instance().ShowForm("PlayerInfoWindow");
}

void ProfileInfoPanelV2::OnResetConsentInformationUpdateBtnClicked() {
  GoogleUMPManager& consent = GoogleUMPManager::Instance();
  if (consent.Reset("PlayerInfoWindow")) consent.ShowForm("PlayerInfoWindow");
}

void ProfileInfoPanelV2::OnUserIDClicked() {
  CopyText(ToText(_userID), *_idLabel);
}

void ProfileInfoPanelV2::OnShowMedalsWindowbtnClicked() {
  BattleRewardsWindowV2::Open(_userID);
}

// --- the statistics of each weapon

ENGINE_DESCRIBE(ProfileWpnInfoItemViewV2) {
  using Self = ProfileWpnInfoItemViewV2;
  is.Fields<&Self::_weapon, &Self::_killsLabel, &Self::_headshotsLabel, &Self::_hitsLabel, &Self::_accyracyLabel>();
}

void ProfileWpnInfoItemViewV2::Fill(const std::vector<UserRatingWeapon>& records) {
  Weapon& weapon = *Ref(records.back().Weapon());
  _weapon->Fill(weapon.Name, PlainItemPicture(weapon), weapon.RarityType);
  UserRatingWeapon sum;
  for (const UserRatingWeapon& each : records) {
    sum.Kill += each.Kill;
    sum.Headshot += each.Headshot;
    sum.Shot += each.Shot;
    sum.Hit += each.Hit;
  }
  _killsLabel->SetText(Utils::GetMoneyFormattedStr(sum.Kill));
  _headshotsLabel->SetText(Utils::GetMoneyFormattedStr(sum.Headshot));
  _hitsLabel->SetText(Utils::GetMoneyFormattedStr(sum.Hit));
  // The statistics of grenade launchers contain kills, but no hits, so use the kills for the accuracy.
  _accyracyLabel->SetText(Percent(weapon.WeaponType == WeaponType::GRENADE_LAUNCHER ? sum.Kill : sum.Hit, sum.Shot));
}

ENGINE_DESCRIBE(ProfileWpnFilterButtonV2) {
  is.Base<BaseFilterButtonV2>();
  is.Fields<&ProfileWpnFilterButtonV2::_wpnType>();
}

ENGINE_DESCRIBE(ProfileWpnInfoPanelV2) {
  is.Fields<&ProfileWpnInfoPanelV2::_scrollViewGrid, &ProfileWpnInfoPanelV2::_filterPanel>();
}

void ProfileWpnInfoPanelV2::OnCreate() {
  _filterPanel->OnFilterHasBeenChanged.Add(this, [this](BaseFilterButtonV2& tab) {
    FillWithFilter(dynamic_cast<ProfileWpnFilterButtonV2&>(tab).WpnType());
  });
}

void ProfileWpnInfoPanelV2::FillWeapons(const std::vector<UserRatingWeapon>& weapons) {
  _groups.clear();
  for (const UserRatingWeapon& record : weapons) {
    const Weapon* const weapon = record.Weapon();
    if (!weapon) continue;
    const auto group = std::ranges::find(_groups, weapon->SystemName,
                                         [](const auto& each) { return each.front().Weapon()->SystemName; });
    (group == _groups.end() ? _groups.emplace_back() : *group).push_back(record);
  }
  _filterPanel->SelectTypeTab(_filterPanel->AllTabs().front());
  FillWithFilter(WeaponType::NONE);
}

void ProfileWpnInfoPanelV2::FillWithFilter(WeaponType type) {
  // The tab with weapons of this type. Grenade launchers are listed with the sidearms, and axes with the knives.
  const auto tabOf = [](WeaponType weaponType) {
    return weaponType == WeaponType::GRENADE_LAUNCHER       ? WeaponType::HAND_GUN
           : weaponType == WeaponType::TWO_HANDED_COLD_ARMS ? WeaponType::ONE_HANDED_COLD_ARMS
                                                            : weaponType;
  };
  std::vector<const std::vector<UserRatingWeapon>*> shown;
  for (const auto& group : _groups) {
    if (type == WeaponType::NONE || tabOf(group.front().Weapon()->WeaponType) == type) shown.push_back(&group);
  }
  FillList(_scrollViewGrid, static_cast<int>(shown.size()),
           [&](int index, ProfileWpnInfoItemViewV2& row) { row.Fill(*shown[index]); });
  ScrollToTop(*_scrollViewGrid);
}

// --- PlayerInfoWindowV2

ENGINE_DESCRIBE(PlayerInfoWindowV2) {
  using Self = PlayerInfoWindowV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_profileInfoPanel, &Self::_profileWpnInfPanel, &Self::_content, &Self::_waiting,
            &Self::_addToFriendsBtn, &Self::_alreadyInFriends, &Self::_requestSent, &Self::_lockedHover,
            &Self::_lockedLevel>();
  is.Methods<&Self::OnAddToFriendsBtnClicked, &Self::OnShowLeagueClicked, &Self::OnShowClanClicked>();
}

void PlayerInfoWindowV2::Open(int userID) {
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  auto* const window = windows ? dynamic_cast<PlayerInfoWindowV2*>(windows->Show(WindowType::PlayerInfo)) : nullptr;
  if (window) window->LoadAndFill(userID);
}

// Forgets the users of steps that the player can no longer go back to.
void PlayerInfoWindowV2::OnCreate() {
  WindowsManagerV2* const windows = Owner().GetComponentInParent<WindowsManagerV2>();
  if (!windows) return;
  windows->OnWindowOpened.Add(this, [this, windows](WindowBaseV2& opened) {
    if (&opened == this) return;
    _isRequested = false;
    _usersOfSteps.resize(std::min(_usersOfSteps.size(), windows->PrevWindowsCount()));
  });
}

int& PlayerInfoWindowV2::UserOfThisStep() {
  const WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  const size_t step = windows ? windows->PrevWindowsCount() : 0;
  if (_usersOfSteps.size() <= step) _usersOfSteps.resize(step + 1);
  return _usersOfSteps[step];
}

bool PlayerInfoWindowV2::IsOwn() const {
  return _lastViewedUserID == 0 || _lastViewedUserID == LocalUser::UserID();
}

void PlayerInfoWindowV2::OnEnable() {
  FollowFriends(_friendsNews, [this] { FillAddToFriendsBtn(); });
  // After a return from another window, shows the same player as before.
  const int user = std::exchange(_isRequested, false) ? _lastViewedUserID : UserOfThisStep();
  LoadAndFill(user == 0 ? LocalUser::UserID() : user);
}

void PlayerInfoWindowV2::OnDisable() {
  _friendsNews.End();
}

void PlayerInfoWindowV2::LoadAndFill(int userID) {
  _lastViewedUserID = userID;
  _isRequested = !Owner().IsActive();
  if (_isRequested) return;  // OnEnable loads the player when the window is shown
  UserOfThisStep() = userID;
  _content->SetActive(false);
  _waiting->SetActive(true);
  StatisticManager::Instance().View(userID, {this, [this, userID](const UserRatingAdvanced* player) {
                                               if (userID != _lastViewedUserID) return;
                                               if (!player) return OnLoadFailed();
                                               _content->SetActive(true);
                                               _waiting->SetActive(false);
                                               _clanId = IsOwn() ? Ratings::UserRatingShort::OfLocalUser().ClanID
                                                                 : player->ClanID;
                                               _profileInfoPanel->Fill(*player);
                                               _profileWpnInfPanel->FillWeapons(player->WeaponStat);
                                               FillAddToFriendsBtn();
                                             }});
}

void PlayerInfoWindowV2::OnLoadFailed() {
  WindowsManagerV2& windows = *WindowsManagerV2::Instance();
  if (windows.ComingWindow() != this) return;  // the player has left the window, or is leaving it
  ShowGameError(GameError::Of(ErrorInfo::CODE::TRY_AGAIN));
  windows.ShowPrevWindow();
}

void PlayerInfoWindowV2::FillAddToFriendsBtn() {
  const FriendsManager& friends = FriendsManager::Instance();
  const int user = _lastViewedUserID;
  const bool isOther = user != LocalUser::UserID(), isFriend = friends.IsFriend(user);
  const bool isAsked = friends.HaveOutboxRequest(user);
  _addToFriendsBtn->SetActive(isOther && !isFriend && !isAsked);
  _alreadyInFriends->SetActive(isOther && isFriend);
  _requestSent->SetActive(isOther && !isFriend && isAsked);
}

void PlayerInfoWindowV2::OnAddToFriendsBtnClicked() {
  ConnectionManager::SocialNetworkManager().SendOpAddFriendRequest(_lastViewedUserID);
}

void PlayerInfoWindowV2::OnShowLeagueClicked() {
  if (IsOwn()) ShowIfOpen(WindowType::RatingSelection, WindowType::Leadersboard);
}

void PlayerInfoWindowV2::OnShowClanClicked() {
  int neededLevel = 0;
  const bool isOpen = AccessLimiter::IsWindowAccessible(WindowType::ClanMenu, LocalUser::Level(), neededLevel);
  if (_clanId > 0 && isOpen) return OnClanWanted(_clanId);
  if (IsOwn() || _clanId > 0) ShowIfOpen(WindowType::ClanMenu, WindowType::ClanSearch);
}

// Opens `window` if the player has the level that `gate` needs. Otherwise shows that level.
void PlayerInfoWindowV2::ShowIfOpen(WindowType gate, WindowType window) {
  int neededLevel = 0;
  if (AccessLimiter::IsWindowAccessible(gate, LocalUser::Level(), neededLevel)) {
    WindowsManagerV2::Instance()->Show(window);
  } else {
    _lockedLevel->SetLevel(neededLevel);
    _lockedHover->ShowHover();
  }
}
