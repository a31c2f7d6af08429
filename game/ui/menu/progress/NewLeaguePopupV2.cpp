/*
 * Announces a league above the best one stored for this user on this device. The step before the
 * lobby compares the current league with the stored index, raises the index, and only then opens
 * the popup, which works out the league again from the trophies when it is enabled.
 */
#include "game/ui/menu/progress/NewLeaguePopupV2.h"

#include "engine/storage/Preferences.h"
#include "game/core/AccountKey.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/ladders/LeagueManager.h"
#include "game/ui/menu/PreHomeSteps.h"
#include "game/ui/menu/progress/WayToGloryWindow.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

ENGINE_DESCRIBE(NewLeaguePopupV2) {
  is.Base<PopupInfoV2>();
  is.Fields<&NewLeaguePopupV2::_league>();
  is.Methods<&NewLeaguePopupV2::OnConfirmBtnClicked>();
}

void NewLeaguePopupV2::OnEnable() {
  PopupInfoV2::OnEnable();
  _league->Fill(LeagueManager::Instance().CalculateLeague(LocalUser::Trophies()));
}

namespace {

// Whether the player is in a higher league than ever before. False on the first call on this device.
bool HasReachedNewLeague() {
  const League* const league = LeagueManager::Instance().CalculateLeague(LocalUser::Trophies());
  const std::string key = AccountKey::Of(Format("MaxUserLeague{0}", LocalUser::UserID()));
  // A player without a league counts as index 0.
  const int index = league ? league->Index : 0;
  const bool isFirstCheck = !Preferences::Has(key);
  // With 3 stored, an index of 2 or 3 ends here and the 3 remains, so falling back and climbing
  // again isn't announced. An index of 4 is stored and announced.
  if (!isFirstCheck && Preferences::GetInt(key, 0) >= index) return false;
  // The first check also stores the index, silently, to give later checks something to compare
  // with.
  Preferences::SetInt(key, index);
  return !isFirstCheck;
}

Routine ProcessNewLeaguePopup() {
  if (HasReachedNewLeague()) co_await PreHomeSteps::UntilClosed(PopupManagerV2::Instance().Show<NewLeaguePopupV2>());
}
[[maybe_unused]] const bool announcesLeagues = PreHomeSteps::Add(PreHomeStep::NewLeague, &ProcessNewLeaguePopup);

}  // namespace
