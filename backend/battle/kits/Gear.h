#pragma once

#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "backend/battle/kits/Tuning.h"
#include "game/net/battle/state/BattleConfig.h"
#include "game/net/battle/state/KitRecords.h"

namespace backend {

// A lasting effect of a hit, such as burning or bleeding.
struct ImpactStats {
  uint8_t type = 0;  // type of the effect (ImpactType)
  int durationMSec = 0;
  float damagePerSecond = 0;
  uint8_t strength = 0;  // only for blindness, in percent
};

// A weapon's stats, with the effects of its parts and of the fighter's clothes. Bonuses are fractions: 0.1 adds a
// tenth.
struct WeaponStats {
  battle::LooseWeaponDC sent;  // as sent to clients
  WeaponTuning kind;
  float damage = 0;                              // damage of one bullet or pellet
  float bonus = 0, headBonus = 0, farBonus = 0;  // `farBonus` applies beyond the short range
  float penetration = 0;
  float speedFactor = 1;  // factor for the fighter's speed while it is selected
  std::optional<ImpactStats> impact;
};

// The effect of an explosion, a fire or a cloud.
struct BlastStats {
  float damage = 0;  // damage at the centre; for fire and poison, damage per second
  float radius = 0;
  float bonus = 0;
  std::optional<ImpactStats> impact;
};

struct GrenadeStats {
  uint8_t slot = 0;
  battle::GrenadeDC sent;
  BlastStats blast;
  int delayMSec = 0;  // time from the throw to the explosion; for mines and remote charges, how long they stay
};

// A killstreak, and the weapon or unit that it provides.
struct KillstreakStats {
  uint8_t slot = 0;
  battle::KillstreakDC sent;
  // Hash of the system name. A team's limit counts all killstreaks with the same hash together.
  int nameHash = 0;
  KillstreakTuning kind;
  int health = 0, armour = 0;  // health and armour of its unit, or of the fighter who wears it
  BlastStats blast;
  int shots = 0;                   // number of special shots of its unit
  std::optional<WeaponStats> gun;  // the gun in the fighter's hands, or that of its unit
};

struct BoosterStats {
  int id = 0;
  int health = 0, armour = 0;  // health and armour that a use restores
  int cooldownMSec = 0;
  int charges = 0;  // number of uses in each life
};

// The fractions by which the fighter's clothes reduce different kinds of damage.
struct Protection {
  float all = 0, head = 0, blasts = 0;
  std::map<WeaponType, float> byWeapon;
};

// A fighter's equipment for one life.
struct Gear {
  battle::KitDC kit;  // as sent to clients
  battle::MotorSettingDataContract motor;
  int health = 0, armour = 0;
  int healthForKill = 0;             // health restored for each kill
  std::vector<WeaponStats> weapons;  // sorted by slot; never empty
  std::vector<BoosterStats> boosters;
  std::vector<GrenadeStats> grenades;
  std::vector<KillstreakStats> killstreaks;
  Protection protection;

  // --- For modes that hand out weapons
  // Adds the weapon, also to `kit`. It replaces the one in the same slot.
  void Take(WeaponStats weapon);
  void KeepWeapons(const std::function<bool(const WeaponStats&)>& isMeant);
  // Whether the next spawn event contains the kit. If not set, it contains the kit only after a change.
  std::optional<bool> isKitSent;
  std::optional<uint8_t> armourType;  // a CS_ArmorType
};

// How many grenades and boosters a fighter has used in this battle, by item id.
struct UsedItems {
  std::map<int, int> grenades, boosters;
};

}  // namespace backend
