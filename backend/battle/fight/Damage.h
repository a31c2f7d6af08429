#pragma once

#include "backend/battle/kits/Gear.h"
#include "game/core/types/HitZones.h"

namespace backend {

// An amount of health and armour, for example what a fighter has or what he loses by a hit.
struct Vitals {
  int health = 0, armour = 0;
  int Total() const { return health + armour; }
  bool operator==(const Vitals&) const = default;
};

// What determines the damage of a hit.
struct DamageFactors {
  float base = 0;                   // damage for this distance and hit zone, before the factors below
  float bonus = 0, protection = 0;  // fractions that the attacker's items add and the victim's items absorb
  float penetration = 0;            // how much of the armour's effect is ignored: 0 nothing, 1 all
};

// The factors for one bullet, pellet or stroke. `distance` is in metres. Beyond the weapon's range, the base is 0 for
// blades, pellets and sprays.
DamageFactors DamageFactorsOf(const WeaponStats& weapon, float distance, PlayerHitZone zone,
                              const Protection& protection);

// Returns how much health and armour the victim loses. Armour absorbs up to half of the damage. The result never
// exceeds what he has left, because clients subtract it unchecked. Damage is a whole number. `rest` is the
// fraction that rounding has left out of the victim's previous damage (negative: added to it). It is included in this
// damage, and then updated.
Vitals DamageOf(const DamageFactors& factors, const Vitals& left, float& rest);

}  // namespace backend
