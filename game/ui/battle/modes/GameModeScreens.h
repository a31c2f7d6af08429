#pragma once

#include <string_view>

#include "game/core/types/GameModeType.h"
#include "game/uikit/PopupType.h"

// This folder has what each game mode shows in addition to the HUD: popups, banners and pointers.

// The popups, score panel and texts of one mode.
struct GameModeScreens {
  enum class Scores : uint8_t { Teams, Deathmatch, ControlPoints, Bomb, GunGame, Shop };

  // Null for an unknown mode.
  static const GameModeScreens* Of(GameModeType mode);

  GameModeType Mode;
  Scores ScoresPanel = Scores::Teams;
  PopupType TabScorePopup = PopupType::None;
  PopupType RespawnPopup = PopupType::None;  // None: the mode spawns the player by itself
  // The popup with the result of the battle. None: BattleUIManager creates no GameModeUIController for the mode.
  PopupType ShortResultPopup = PopupType::None;
  PopupPriority TabScorePriority = PopupPriority::Low;
  bool SpawnsWhileChoosing = false;       // players can spawn while they choose equipment before a round
  bool HasRounds = false;                 // each player has one life per round
  std::string_view Objective = {};        // localisation term of the player's task; may be empty
  std::string_view ObjectiveOfSwat = {};  // replaces Objective for the team Swat; may be empty
  // Localisation term of the line that says how many points a kill brings; empty: no such line.
  std::string_view Worth = {};
};
