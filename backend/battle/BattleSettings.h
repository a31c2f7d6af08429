#pragma once

#include <functional>
#include <optional>
#include <string>

#include "backend/battle/kits/Tuning.h"
#include "game/core/types/GameModeType.h"
#include "game/net/battle/state/PlayerRecords.h"

namespace backend {

// Settings of one battle server. They may change at any time.
struct BattleSettings {
  bool isOpen = true;        // a closed server accepts no new players; its battles continue
  int maxPlayers = 2000;     // limit for all players in rooms and searches together
  bool checksLevels = true;  // whether players need the level that a mode or map requires
  bool checksRights = true;  // false: every player may list, join and watch rooms, not only testers

  // Which clients simulate the bots in the matchmaker's rooms. `None`: no bots.
  BattleAIMode bots = BattleAIMode::None;
  std::optional<BotSkill> botSkill;  // skill of the bots; empty: depends on the players' level

  // Duration of battles in rooms that open from now on. 0: the usual duration.
  int battleSeconds = 0;
  int battleKills = 0;  // number of kills by one fighter or team that ends the battle; 0: the usual limit
  // For tests: returns where this user spawns, or nothing for the usual place. A bot's id is its negated actor number.
  std::function<std::optional<battle::SpawnTransform>(int userID)> spawnPlace;
  bool checksGround = true;  // whether fighters who float in the air are taken out of the battle

  std::string map;  // map for searches that name none; ignored if it does not support their mode; empty: any map

  bool choosesEquipment = true;  // whether players choose their equipment before a battle of one round

  // Milliseconds.
  int searchMSec = 500;        // delay before a searching player enters a room, so that he can still cancel
  int squadWaitMSec = 20'000;  // how long a squad waits for its members; then it plays without the missing ones
  int roomWaitMSec = 2000;     // how long a room waits for more players; then it starts with those present
  int warmupMSec = 20'000;     // how long players wait for those who are still loading; 0: no warm-up
  int returnMSec = 75'000;  // how long a disconnected player's place is kept; his client offers the return for a minute
  // How long a room stays open after its battle. Clients show the result and the podium for 15 seconds.
  int resultMSec = 30'000;
};

}  // namespace backend
