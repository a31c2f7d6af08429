#pragma once

#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "backend/battle/kits/Tuning.h"
#include "game/net/battle/state/BattleConfig.h"
#include "game/net/battle/state/KitRecords.h"

namespace backend {

// What a hit leaves behind: burning, bleeding.
struct ImpactStats {
  uint8_t type = 0;  // an ImpactType
  int durationMSec = 0;
  float damagePerSecond = 0;
  uint8_t strength = 0;  // of blindness: 100 is whole
};

// A weapon as its bearer's parts and wears make it. Bonuses are shares: 0.1 is a tenth more.
struct WeaponStats {
  battle::LooseWeaponDC sent;  // what the clients know of it
  WeaponTuning kind;
  float damage = 0;                              // of one bullet or pellet
  float bonus = 0, headBonus = 0, farBonus = 0;  // the last counts beyond the short range
  float penetration = 0;
  float speedFactor = 1;  // times his speed while it is in hand
  std::optional<ImpactStats> impact;
};

// What something does that blows.
struct BlastStats {
  float damage = 0;  // in its middle; of flames and poison, a second
  float radius = 0;
  float bonus = 0;
  std::optional<ImpactStats> impact;
};

struct GrenadeStats {
  uint8_t slot = 0;
  battle::GrenadeDC sent;
  BlastStats blast;
  int delayMSec = 0;  // from the throw, or for how long it lies and waits
};

// A killstreak, and the weapon or the unit that comes of it.
struct KillstreakStats {
  uint8_t slot = 0;
  battle::KillstreakDC sent;
  int nameHash = 0;  // by which the teams' limits go
  KillstreakTuning kind;
  int health = 0, armour = 0;  // of its unit, or of whoever wears it
  BlastStats blast;
  int shots = 0;                   // of a unit that drops or launches something
  std::optional<WeaponStats> gun;  // in his hands, or its unit's
};

struct BoosterStats {
  int id = 0;
  int health = 0, armour = 0;  // that it gives
  int cooldownMSec = 0;
  int charges = 0;  // for this life
};

// The shares of damage that his wears keep off.
struct Protection {
  float all = 0, head = 0, blasts = 0;
  std::map<WeaponType, float> against;
};

// What a fighter has for one life.
struct Gear {
  battle::KitDC kit;  // what the clients are told
  battle::MotorSettingDataContract motor;
  int health = 0, armour = 0;
  int healthForKill = 0;             // that he gets back
  std::vector<WeaponStats> weapons;  // by rising slot; never none
  std::vector<BoosterStats> boosters;
  std::vector<GrenadeStats> grenades;
  std::vector<KillstreakStats> killstreaks;
  Protection protection;

  // --- In the modes that hand out what is fought with
  // In place of what its slot holds. The kit names it, too.
  void Take(WeaponStats weapon);
  void KeepWeapons(const std::function<bool(const WeaponStats&)>& isMeant);
  // Whether the next spawn carries the kit; nothing: when it has changed since the last.
  std::optional<bool> isKitSent;
  std::optional<uint8_t> armourType;  // a CS_ArmorType
};

// How many of each grenade and booster a fighter has used in this battle, by id.
struct UsedItems {
  std::map<int, int> grenades, boosters;
};

}  // namespace backend
