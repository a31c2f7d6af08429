#pragma once

#include <vector>

#include "engine/base/Object.h"
#include "game/battle/contracts/Ids.h"

class IBattlePlayer;

class IBattlePlayersList {
 public:
  virtual ~IBattlePlayersList() = default;

  // All participants of the battle, the local player first.
  virtual const std::vector<engine::Ref<IBattlePlayer>>& BattlePlayers() const = 0;
  // Null if no such player is in the battle.
  IBattlePlayer* GetPlayer(ActorId actorID) const;
  IBattlePlayer* GetPlayerByUserID(UserId userID) const;
};
