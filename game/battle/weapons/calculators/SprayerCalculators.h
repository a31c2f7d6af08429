#pragma once

#include "game/battle/weapons/calculators/WeaponCalculator.h"

// A spray is an ordinary shot that, while the crosshair is on an enemy, also takes every other one in its cone. The
// cone's half-angle is the weapon's widest spread, read as radians.
class SprayerCalculator : public WeaponCalculator {
 public:
  std::optional<Shot> Fire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
                           const engine::SceneObject* customOrigin, engine::Ray& originalRay) override;

 protected:
  // `apexHeight`: metres above a fighter's feet at which the cone begins, and at which it looks for the others.
  SprayerCalculator(BattleWeapon& weapon, IBattlePlayer& owner, IBattle& battle, float apexHeight)
      : WeaponCalculator(weapon, owner, battle), _apex{0, apexHeight, 0} {}

 private:
  void SegmentShot(Shot& shot) const;

  const engine::Vec3 _apex;
};

class FlamerCalculator : public SprayerCalculator {
 public:
  FlamerCalculator(BattleWeapon& weapon, IBattlePlayer& owner, IBattle& battle)
      : SprayerCalculator(weapon, owner, battle, 3.5f) {}
  bool CheckIfCanHitTargetForBot(BotSight sight) override;
};

class AcidThrowerCalculator : public SprayerCalculator {
 public:
  AcidThrowerCalculator(BattleWeapon& weapon, IBattlePlayer& owner, IBattle& battle)
      : SprayerCalculator(weapon, owner, battle, 1.7f) {}
};

class SnowStormCalculator : public SprayerCalculator {
 public:
  SnowStormCalculator(BattleWeapon& weapon, IBattlePlayer& owner, IBattle& battle)
      : SprayerCalculator(weapon, owner, battle, 1.7f) {}
};
