#pragma once

#include "backend/battle/kits/Gear.h"
#include "game/core/types/HitZones.h"

namespace backend {

// Health and armour: what a fighter has, or how much of it he loses.
struct Vitals {
  int health = 0, armour = 0;
  int Total() const { return health + armour; }
  bool operator==(const Vitals&) const = default;
};

// What determines the damage of a hit.
struct DamageFactors {
  float base = 0;                   // damage after the factors for distance and body zone
  float bonus = 0, protection = 0;  // fractions by which the damage rises and falls
  float penetration = 0;            // 1 ignores armour
};

// The factors for one bullet, pellet or stroke. `distance` is in metres. The base is 0 beyond the weapon's range.
DamageFactors DamageFactorsOf(const WeaponStats& weapon, float distance, PlayerHitZone zone,
                              const Protection& protection);

// The health and armour that a hit takes. Armour absorbs up to half. The result never exceeds what the victim has left,
// because clients subtract it unchecked.
Vitals DamageOf(const DamageFactors& factors, const Vitals& left);

}  // namespace backend
