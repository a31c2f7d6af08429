#pragma once

#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/core/types/BattleUnitType.h"

// This folder is for what fights in a battle and is no player.

// What takes part in a battle and is no player: grenades, turrets, vehicles, the bomb.
class BattleUnitBase : public engine::Object {
 public:
  explicit BattleUnitBase(BattleUnitType type) : _type(type) {}
  BattleUnitType Type() const { return _type; }
  virtual BattleUnitViewBase* BattleUnitView() const = 0;  // null: it has none now

 private:
  const BattleUnitType _type;
};
