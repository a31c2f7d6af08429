#pragma once

#include <vector>

#include "engine/base/Object.h"

class IBattlePlayer;

class IBattlePlayersList {
 public:
  virtual ~IBattlePlayersList() = default;
  // All who take part in the battle, the local player included.
  virtual const std::vector<engine::Ref<IBattlePlayer>>& BattlePlayers() const = 0;
};
