#pragma once

#include <vector>

#include "engine/scene/Routine.h"

class PopupInfoV2;

// What a player meets each time the menu opens, one after the other, before the lobby is his.
enum class PreHomeStep {
  BattleReturn,  // first: the server keeps his place for a minute only
  DailyBonuses,
  NewLeague,
  LevelUpdate,  // with the new equipment and the question for a rating
  AchievementsRewards,
  StuckChests,
  DoneSimpleAchievements,
  Squad,
  SpecialOffers,
};

// Each step is a row that its own part of the game adds, in any .cpp. It ends when its popups are closed and its
// requests answered; where it has nothing to do, at once.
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
std::vector<Row> All();  // in the order of the steps

// Recurring steps are asked again every second while the menu lives: a level and a chest may arrive at any time.
constexpr bool IsRecurring(PreHomeStep step) {
  return step == PreHomeStep::LevelUpdate || step == PreHomeStep::StuckChests;
}

// Ends at once for a popup that could not be shown.
engine::Routine UntilClosed(engine::Ref<PopupInfoV2> popup);

}  // namespace PreHomeSteps
