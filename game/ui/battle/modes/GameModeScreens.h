#pragma once

#include <string_view>

#include "game/core/types/GameModeType.h"
#include "game/uikit/PopupType.h"

// This folder has what each game mode shows beside the display: its popups, and its banners.

// The screens of one mode.
struct GameModeScreens {
  enum class Scores : uint8_t { Teams, Deathmatch, ControlPoints, Bomb, GunGame, Shop };

  // Null for a mode that the game does not know.
  static const GameModeScreens* Of(GameModeType mode);

  GameModeType Mode;
  Scores ScoresPanel = Scores::Teams;
  PopupType TabScorePopup = PopupType::None;
  PopupType RespawnPopup = PopupType::None;      // without one, the mode begins his lives by itself
  PopupType ShortResultPopup = PopupType::None;  // without one, it has no GameModeUIController
  PopupPriority TabScorePriority = PopupPriority::Low;
  bool SpawnsWhileChoosing = false;  // the respawn popup's button works before the round, too
  bool HasRounds = false;            // with one life in each
  std::string_view Objective = {};   // the term that tells a newcomer what to do; none where it goes without saying
  std::string_view ObjectiveOfSwat = {};  // where Swat has another task
  std::string_view Worth = {};            // the term for a kill's points, where they decide
};
