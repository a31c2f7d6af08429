#include "game/ui/menu/profile/LeadersboardWindowV2.h"

#include "engine/render/Sprite.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/core/diagnostics/GameError.h"
#include "game/core/services/BadWordFilter.h"
#include "game/core/utils/UtilsText.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/FriendsManager.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/RecentlyUnlockedFunctionalityManager.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/profile/LeagueUserActionPopupV2.h"
#include "game/ui/menu/profile/PlayerInfoWindowV2.h"
#include "game/ui/menu/progress/StepTrack.h"
#include "game/ui/menu/progress/WayToGloryWindow.h"
#include "game/ui/menu/widgets/SmallWidgets.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/ButtonWithLimitedAccessV2.h"
#include "game/uikit/views/PlayerRowView.h"

using namespace engine;

// --- LeaguesTabPlayerItemV2

ENGINE_DESCRIBE(LeaguesTabPlayerItemV2) {
  using Self = LeaguesTabPlayerItemV2;
  is.Fields<&Self::_placeLabel, &Self::_levelLabel, &Self::_row, &Self::_inLeagueColor, &Self::_gearBtn,
            &Self::_league>();
  is.Methods<&Self::OnInspectUserBtnCicked, &Self::OnGearBtnClicked>();
}

void LeaguesTabPlayerItemV2::Fill(const UserRating& user, const League* league) {
  _userRating = user;
  _placeLabel->SetText(ToText(user.Place));
  _levelLabel->SetParameter("LEVEL", ToText(user.Level));
  _row->Fill(user.Name, user.ClanTag, Utils::GetMoneyFormattedStr(user.Trophies));
  _row->SetPicture({SpriteAtlasCache::Sign(UIUtils::GetUserRankIconSpriteName(user.Level))});
  _row->SetHighlighted(user.UserID == LocalUser::UserID());
  const Color color = UIUtils::GetLeagueColor(league ? std::optional(league->Index) : std::nullopt);
  for (const Ref<Graphic>& part : _inLeagueColor) part->SetColor(color);
  _gearBtn->SetActive(user.UserID != LocalUser::UserID());
  if (_league) _league->Fill(league);
}

void LeaguesTabPlayerItemV2::OnInspectUserBtnCicked() {
  PlayerInfoWindowV2::Open(_userRating.UserID);
}

void LeaguesTabPlayerItemV2::OnGearBtnClicked() {
  auto* const popup = PopupManagerV2::Instance().Show<LeagueUserActionPopupV2>();
  if (!popup) return;
  popup->Fill(_userRating.Name, _userRating.UserID);
  popup->AddDestroyEventListener(popup, [user = _userRating.UserID](const std::string& result, const std::any&) {
    if (result == LeagueUserActionPopupV2::INSPECT_USER) PlayerInfoWindowV2::Open(user);
    if (result == LeagueUserActionPopupV2::ADD_TO_FRIENDS)
      ConnectionManager::SocialNetworkManager().SendOpAddFriendRequest(user);
  });
}

// --- LeagueUserActionPopupV2

ENGINE_DESCRIBE(LeagueUserActionPopupV2) {
  using Self = LeagueUserActionPopupV2;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_userNameLabel, &Self::_userIDLocParams, &Self::_addToFriendsBtn>();
  is.Methods<&Self::OnInspectUserBtnClicked, &Self::OnAddToFriendsBtnClicked>();
}

void LeagueUserActionPopupV2::Fill(const std::string& userName, int id) {
  _userNameLabel->SetText(Text::WithoutMarks(BadWordFilter::Check(userName, true)));
  _userIDLocParams->SetParameter("VALUE", ToText(id));
  _addToFriendsBtn->SetInteractable(FriendsManager::Instance().CanSendFriendRequest(id));
}

// --- LeadersboardWindowV2

ENGINE_DESCRIBE(LeadersboardWindowV2) {
  using Self = LeadersboardWindowV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_leagues, &Self::_selectedLeague, &Self::_playersCount, &Self::_playersGrid, &Self::_localPlayerItem,
            &Self::_waiting>();
}

// Shows the last known table until the new one is loaded.
void LeadersboardWindowV2::OnEnable() {
  FillLeagues();
  _waiting->SetActive(true);
  LeagueManager::Instance().RefreshLeaguesUsersInfo({this, [this](bool hasCome) {
                                                       _waiting->SetActive(false);
                                                       FillLeagues();
                                                       if (!hasCome && Owner().IsActive())
                                                         ShowGameError(GameError::Of(ErrorInfo::CODE::TRY_AGAIN));
                                                     }});
}

void LeadersboardWindowV2::FillLeagues() {
  const LeagueManager& leagues = LeagueManager::Instance();
  std::vector<TrackStep> steps;
  for (const League& league : leagues.LeaguesList()) {
    steps.push_back({.look = {.picture = SpriteAtlasCache::Sign(league.IconName())}, .state = StepState::Reached});
  }
  _leagues->Fill(steps, {this, &LeadersboardWindowV2::SelectLeague});
  const League* const own = leagues.CalculateLeague(LocalUser::Trophies());
  if (_selected < 0) _selected = own ? own->Index - 1 : 0;
  SelectLeague(_selected);
}

void LeadersboardWindowV2::SelectLeague(int index) {
  const LeagueManager& leagues = LeagueManager::Instance();
  const League* const league = leagues.GetLeagueByItsIndex(index + 1);
  if (!league) return;
  const bool isOther = std::exchange(_selected, index) != index;
  _leagues->Select(index);
  _selectedLeague->Fill(league);
  _playersCount->Owner().SetActive(league->TotalUsersCount > 0);
  _playersCount->SetParameter("VALUE", Utils::GetMoneyFormattedStr(league->TotalUsersCount));
  FillList(_playersGrid, static_cast<int>(league->Users.size()),
           [&](int place, LeaguesTabPlayerItemV2& row) { row.Fill(league->Users[place], league); });
  if (isOther) ScrollToTop(*_playersGrid);
  _localPlayerItem->Owner().SetActive(leagues.CurrentUser().UserID != 0);
  _localPlayerItem->Fill(leagues.CurrentUser(), leagues.CalculateLeague(leagues.CurrentUser().Trophies));
}

// --- RatingSelectionV2

ENGINE_DESCRIBE(RatingSelectionV2) {
  using Self = RatingSelectionV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_openTopClansBtn>();
  is.Methods<&Self::OnTopPlayersBtnClicked, &Self::OnTopClansBtnClicked>();
}

namespace {

bool AreClansOpen(int& neededLevel) {
  return AccessLimiter::IsWindowAccessible(WindowType::ClanTopList, LocalUser::Level(), neededLevel);
}

}  // namespace

void RatingSelectionV2::OnEnable() {
  int neededLevel = 0;
  _openTopClansBtn->SetLockState(!AreClansOpen(neededLevel));
  _openTopClansBtn->FillAccessMinLevel(neededLevel);
  RecentlyUnlockedFunctionalityManager::OnInspected(RecentlyUnlockedFunctionalityManager::Feature::Ratings);
}

void RatingSelectionV2::OnTopPlayersBtnClicked() {
  WindowsManagerV2::Instance()->Show(WindowType::Leadersboard);
}

void RatingSelectionV2::OnTopClansBtnClicked() {
  int neededLevel = 0;
  if (AreClansOpen(neededLevel)) WindowsManagerV2::Instance()->Show(WindowType::ClanTopList);
}
