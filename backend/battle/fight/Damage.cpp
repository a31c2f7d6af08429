/*
 * Turns one hit into the health and armour that the victim loses. DamageFactorsOf collects the
 * factors of weapon, distance, hit zone and protection, and DamageOf combines them with what the
 * victim has left. The only state between hits is `rest`, which the caller keeps.
 */
#include "backend/battle/fight/Damage.h"

#include <algorithm>

#include "engine/base/Math.h"

using namespace engine;

namespace backend {

namespace {

// Falls linearly between the ranges: with mediumDamage 0.8 at 20 m and a ShortRange of 10 m, 15 m
// gives 0.9. Equal ranges never reach their InverseLerp, because an earlier comparison returns
// first.
float ShareAtDistance(const WeaponStats& weapon, float distance) {
  const battle::WeaponDC& has = weapon.sent;
  const WeaponTuning& kind = weapon.kind;
  if (distance <= has.ShortRange) return 1;
  if (distance <= has.MediumRange) {
    return Lerp(1.f, kind.mediumDamage, InverseLerp(has.ShortRange, has.MediumRange, distance));
  }
  if (distance > has.LongRange) return kind.beyondDamage;
  return Lerp(kind.mediumDamage, kind.longDamage, InverseLerp(has.MediumRange, has.LongRange, distance));
}

float FactorOfZone(const WeaponTuning& kind, PlayerHitZone zone) {
  switch (zone) {
    case PlayerHitZone::HEAD:
      return kind.head;
    case PlayerHitZone::NUTS:
      return kind.nuts;
    case PlayerHitZone::LEFT_HAND:
    case PlayerHitZone::RIGHT_HAND:
    case PlayerHitZone::LEFT_LEG:
    case PlayerHitZone::RIGHT_LEG:
      return kind.limbs;
    default:
      return 1;
  }
}

}  // namespace

DamageFactors DamageFactorsOf(const WeaponStats& weapon, float distance, PlayerHitZone zone,
                              const Protection& protection) {
  const bool isHead = zone == PlayerHitZone::HEAD, isFar = distance > weapon.sent.ShortRange;
  const auto againstKind = protection.byWeapon.find(weapon.sent.Type);
  return {.base = weapon.damage * ShareAtDistance(weapon, distance) * FactorOfZone(weapon.kind, zone),
          .bonus = weapon.bonus + (isHead ? weapon.headBonus : 0) + (isFar ? weapon.farBonus : 0),
          .protection = protection.all + (isHead ? protection.head : 0) +
                        (againstKind != protection.byWeapon.end() ? againstKind->second : 0),
          .penetration = weapon.penetration};
}

Vitals DamageOf(const DamageFactors& factors, const Vitals& left, float& rest) {
  constexpr float kMaxProtection = 0.5f, kArmoursShare = 0.5f, kMaxRest = 0.5f;
  constexpr float kEpsilon = 1e-4f;  // corrects rounding errors, so that 10 x 0.5 x (1 - 0.8) is 1 and not 0
  // Returns before the minimum of 1 below applies, and leaves `rest` unchanged.
  if (factors.base <= 0) return {};
  const float exact = factors.base * (1 + factors.bonus) * (1 - std::min(factors.protection, kMaxProtection)) + rest;
  const int total = std::max(static_cast<int>(std::lround(exact)), 1);
  // The minimum can exceed the exact damage: 0.2 becomes 1 and leaves -0.8, which is cut to -0.5.
  rest = std::clamp(exact - static_cast<float>(total), -kMaxRest, kMaxRest);
  // Rounding down gives the odd point to health: 9 without penetration costs 4 armour and 5
  // health. With only 2 armour left, health loses 7.
  const int armour = std::min(left.armour, FloorToInt(total * kArmoursShare * (1 - factors.penetration) + kEpsilon));
  return {.health = std::min(left.health, total - armour), .armour = armour};
}

}  // namespace backend
