/*
 * Keeps one constant table that ties a game mode to its popups, score panel and objective term,
 * and looks a row up by its mode. GameModeUIController holds a reference to a row and reads it
 * when it opens the respawn and result popups or shows the objective. A field that a row leaves
 * out takes the default from the struct: MONEY_BAG names no score panel and so gets Scores::Teams.
 */
#include "game/ui/battle/modes/GameModeScreens.h"

#include <algorithm>

const GameModeScreens* GameModeScreens::Of(GameModeType mode) {
  using enum GameModeType;
  using P = PopupType;
  // Static, because callers keep pointers and references to the rows after Of returns. The
  // CAPTURE_THE_FLAG and TUTORIAL rows are filled by position, so they depend on the order of the
  // struct's first fields.
  static constexpr GameModeScreens kAll[] = {
      {.Mode = TEAM_DEATHMATCH,
       .TabScorePopup = P::TMTabScorePopup,
       .RespawnPopup = P::RespawnPopup,
       .ShortResultPopup = P::TMBattleShortResultPopup,
       .SpawnsWhileChoosing = true},
      {.Mode = SHORT_TEAM_DEATHMATCH,
       .TabScorePopup = P::TMTabScorePopup,
       .RespawnPopup = P::RespawnPopup,
       .ShortResultPopup = P::TMBattleShortResultPopup,
       .SpawnsWhileChoosing = true},
      {.Mode = DEATHMATCH,
       .ScoresPanel = Scores::Deathmatch,
       .TabScorePopup = P::DMTabScorePopup,
       .RespawnPopup = P::RespawnPopup,
       .ShortResultPopup = P::DMBattleShortResultPopup},
      {.Mode = DEATHMATCH_KNIVES,
       .ScoresPanel = Scores::Deathmatch,
       .TabScorePopup = P::DMTabScorePopup,
       .RespawnPopup = P::RespawnPopup_DEATHMATCH_KNIVES,
       .ShortResultPopup = P::DMBattleShortResultPopup,
       .Objective = "HUD/txtObjectiveKnives"},
      {.Mode = GUN_GAME,
       .ScoresPanel = Scores::GunGame,
       .TabScorePopup = P::GGTabScorePopup,
       .RespawnPopup = P::RespawnPopup_GUN_GAME,
       .ShortResultPopup = P::GGBattleShortResultPopup,
       .TabScorePriority = PopupPriority::Normal,
       .Objective = "HUD/txtObjectiveGunGame"},
      {CAPTURE_THE_FLAG, Scores::Teams, P::TMTabScorePopup},
      {.Mode = CONTROL_POINTS,
       .ScoresPanel = Scores::ControlPoints,
       .TabScorePopup = P::TMTabScorePopup,
       .RespawnPopup = P::RespawnPopup,
       .ShortResultPopup = P::TMBattleShortResultPopup,
       .Objective = "HUD/txtObjectiveControlPoints"},
      {.Mode = DEADLINE_RUSH,
       .TabScorePopup = P::TMTabScorePopup,
       .RespawnPopup = P::RespawnPopup,
       .ShortResultPopup = P::TMBattleShortResultPopup,
       .Objective = "HUD/txtObjectiveDeadlineRush"},
      {.Mode = MONEY_BAG,
       .TabScorePopup = P::TMTabScorePopup,
       .RespawnPopup = P::RespawnPopup,
       .ShortResultPopup = P::TMBattleShortResultPopup,
       .Objective = "HUD/txtObjectiveMoneyBag"},
      {.Mode = BOMB,
       .ScoresPanel = Scores::Bomb,
       .TabScorePopup = P::TMTabScorePopup,
       .RespawnPopup = P::RespawnPopup,
       .ShortResultPopup = P::TMBattleShortResultPopup,
       .HasRounds = true},
      {TUTORIAL},
  };
  // Compares only the Mode field of each row and stops at the first match, so a second row for the
  // same mode would have no effect.
  const auto found = std::ranges::find(kAll, mode, &GameModeScreens::Mode);
  return found != std::end(kAll) ? found : nullptr;
}
