#include "game/ui/battle/modes/GameModeScreens.h"

#include <algorithm>

const GameModeScreens* GameModeScreens::Of(GameModeType mode) {
  using enum GameModeType;
  using P = PopupType;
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
      {DEATHMATCH_KNIVES, Scores::Deathmatch, P::DMTabScorePopup, P::RespawnPopup_DEATHMATCH_KNIVES,
       P::DMBattleShortResultPopup},
      {GUN_GAME, Scores::GunGame, P::GGTabScorePopup, P::RespawnPopup_GUN_GAME, P::GGBattleShortResultPopup,
       PopupPriority::Normal},
      {CAPTURE_THE_FLAG, Scores::Teams, P::TMTabScorePopup},
      {CONTROL_POINTS, Scores::ControlPoints, P::TMTabScorePopup},
      {.Mode = BOMB,
       .ScoresPanel = Scores::Bomb,
       .TabScorePopup = P::TMTabScorePopup,
       .RespawnPopup = P::RespawnPopup,
       .ShortResultPopup = P::TMBattleShortResultPopup,
       .HasRounds = true},
      {TUTORIAL},
  };
  const auto found = std::ranges::find(kAll, mode, &GameModeScreens::Mode);
  return found != std::end(kAll) ? found : nullptr;
}
