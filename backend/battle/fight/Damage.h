#pragma once

#include "backend/battle/kits/Gear.h"
#include "game/core/types/HitZones.h"

namespace backend {

// What a fighter has, or what he loses of it.
struct Vitals {
  int health = 0, armour = 0;
  int Total() const { return health + armour; }
  bool operator==(const Vitals&) const = default;
};

// Whatever hurts, as the factors of its damage.
struct DamageFactors {
  float base = 0;                   // with distance and zone
  float bonus = 0, protection = 0;  // shares
  float penetration = 0;            // 1 passes all armour
};

// Of one bullet, pellet or stroke, over so many metres. Its base is 0 beyond the weapon's reach.
DamageFactors DamageFactorsOf(const WeaponStats& weapon, float distance, PlayerHitZone zone,
                              const Protection& protection);

// Armour takes up to half. Nobody loses more than he has: the clients subtract it as it comes.
Vitals DamageOf(const DamageFactors& factors, const Vitals& left);

}  // namespace backend
