#pragma once

#include <map>
#include <optional>
#include <vector>

#include "backend/battle/kits/Tuning.h"
#include "game/net/battle/state/BattleConfig.h"
#include "game/net/battle/state/KitRecords.h"

namespace backend {

// What a hit leaves behind: burning, bleeding.
struct ImpactFigures {
  uint8_t type = 0;  // an ImpactType
  int durationMSec = 0;
  float damagePerSecond = 0;
};

// A weapon as its bearer's parts and wears make it. Bonuses are shares: 0.1 is a tenth more.
struct WeaponFigures {
  battle::LooseWeaponDC sent;  // what the clients know of it
  WeaponTuning kind;
  float damage = 0;                              // of one bullet or pellet
  float bonus = 0, headBonus = 0, farBonus = 0;  // the last counts beyond the short range
  float penetration = 0;
  float pace = 1;  // times his speed while it is in hand
  std::optional<ImpactFigures> impact;
};

struct BoosterFigures {
  int id = 0;
  int health = 0, armour = 0;  // that it gives
  int cooldownMSec = 0;
  int charges = 0;  // for this life
};

// The shares of damage that his wears keep off.
struct Protection {
  float all = 0, head = 0;
  std::map<WeaponType, float> against;
};

// What a fighter has for one life.
struct Gear {
  battle::KitDC kit;  // what the clients are told
  battle::MotorSettingDataContract motor;
  int health = 0, armour = 0;
  std::vector<WeaponFigures> weapons;  // by rising slot; never none
  std::vector<BoosterFigures> boosters;
  Protection protection;
};

// How many of each grenade and booster a fighter has used in this battle, by id.
struct UsedItems {
  std::map<int, int> grenades, boosters;
};

}  // namespace backend
