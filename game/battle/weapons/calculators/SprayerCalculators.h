#pragma once

#include "game/battle/weapons/calculators/WeaponCalculator.h"

// Calculator for weapons that spray a cone. It casts an ordinary shot. If the crosshair is on an enemy, the shot also
// hits all other enemies within the cone. The cone's half-angle is the weapon's maximum spread, read as radians.
class SprayerCalculator : public WeaponCalculator {
 public:
  std::optional<Shot> Fire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
                           const engine::SceneObject* customOrigin, engine::Ray& originalRay) override;

 protected:
  // `apexHeight`: the height of the cone's apex above the fighter's feet, in metres. Enemies are tested at the same
  // height.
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
