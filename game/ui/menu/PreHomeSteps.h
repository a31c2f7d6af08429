#pragma once

#include <vector>

#include "engine/scene/Routine.h"

class PopupInfoV2;

// The popups and requests that come each time the menu opens, in this order, before the player can use the lobby.
enum class PreHomeStep {
  BattleReturn,  // first, because the server keeps the player's place in his last battle for only a minute
  DailyBonuses,
  NewLeague,
  LevelUpdate,  // also shows new equipment, and asks for a rating of the game
  AchievementsRewards,
  StuckChests,
  DoneSimpleAchievements,
  Squad,
  SpecialOffers,
};

// Each part of the game adds its own step, in any .cpp. A step ends when its popups are closed and its requests are
// complete, or immediately if it has nothing to do.
//
//   Routine ProcessNewLeaguePopup() {
//     if (HasReachedNewLeague()) co_await
//     PreHomeSteps::UntilClosed(PopupManagerV2::Instance().Show<NewLeaguePopupV2>());
//   }
//   const bool isListed = PreHomeSteps::Add(PreHomeStep::NewLeague, &ProcessNewLeaguePopup);
namespace PreHomeSteps {

struct Row {
  PreHomeStep step;
  engine::Routine (*process)();
};
bool Add(PreHomeStep step, engine::Routine (*process)());
std::vector<Row> All();  // in the order of PreHomeStep
// Does one step again, for example to open a chest that the player has just claimed.
engine::Routine Run(PreHomeStep step);

// Recurring steps run again every second while the menu is open, because a new level or chest may come at any time.
constexpr bool IsRecurring(PreHomeStep step) {
  return step == PreHomeStep::LevelUpdate || step == PreHomeStep::StuckChests;
}

// Waits until the popup is closed. Ends immediately if `popup` is null.
engine::Routine UntilClosed(engine::Ref<PopupInfoV2> popup);

}  // namespace PreHomeSteps
