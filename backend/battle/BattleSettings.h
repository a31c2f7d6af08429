#pragma once

#include <functional>
#include <optional>
#include <string>

#include "backend/battle/kits/Tuning.h"
#include "game/core/types/GameModeType.h"
#include "game/net/battle/state/PlayerRecords.h"

namespace backend {

// How one battle server behaves. Whoever runs it may change this at any moment.
struct BattleSettings {
  bool isOpen = true;        // a closed server takes nobody new; its battles go on
  int maxPlayers = 2000;     // in rooms and searching
  bool checksLevels = true;  // that modes and maps ask for
  bool checksRights = true;  // else everybody may list, join and watch rooms; see Dossier

  // Who runs the bots that fill the rooms of the matchmaker. None: the places stay empty.
  BattleAIMode bots = BattleAIMode::None;
  std::optional<BotSkill> botSkill;  // none: by the level of a room's players

  // For short battles, in the rooms that are opened from now on. 0: as the mode or the room's maker has it.
  int battleSeconds = 0;
  int battleKills = 0;  // of one fighter, or of one team
  // Where a test wants this user to spawn; nothing leaves it to the mode. A bot's id is its negated actor number.
  std::function<std::optional<battle::SpawnTransform>(int userID)> spawnPlace;
  bool checksGround = true;  // below each fighter

  std::string map;  // where a search names none, if it has the mode; empty: any

  bool choosesEquipment = true;  // a battle of one round gives its players a moment before it

  // Milliseconds.
  int searchMSec = 500;        // a player may think better of it
  int squadWaitMSec = 20'000;  // for a squad's members; then the others go on without
  int roomWaitMSec = 2000;     // for more players; then a room starts with those it has
  int warmupMSec = 20'000;     // for those who still load when the first is there; 0: there is no warm-up
  int returnMSec = 75'000;     // a lost player's place is kept; his client offers the way back for a minute
  int resultMSec = 30'000;     // a finished battle's room stays; its result and podium take a client 15 s
};

}  // namespace backend
