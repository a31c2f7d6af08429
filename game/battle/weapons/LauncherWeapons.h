#pragma once

#include "game/battle/weapons/BattleWeapon.h"

namespace battle {
struct SpecialShotRequest;
}

// Weapons that launch a battle unit instead of casting a ray. The shooter sends the special shot as a request, and the
// server creates the unit. A launcher without a model fires from the eye.
class LauncherWeapon : public BattleWeapon {
 public:
  using BattleWeapon::BattleWeapon;
  bool NeedToCheckSpread() const override { return false; }

  // Fires once, and starts the interval until the next shot. Call CanFire first.
  battle::SpecialShotRequest MakeSpecialShot(const engine::SceneObject& shotOrigin);

 protected:
  virtual void FillShot(battle::SpecialShotRequest& shot, const engine::SceneObject& shotOrigin,
                        const engine::Vec3& muzzle) const = 0;

 private:
  std::unique_ptr<WeaponCalculator> CreateCalculator(const Recipe& recipe) override;
};

// Throws a grenade in the look direction.
class GrenadeLauncherWeapon : public LauncherWeapon {
 public:
  explicit GrenadeLauncherWeapon(const Recipe& recipe);  // throws std::runtime_error if the record has no grenade
  bool IsAutoAimingAllowed() const override { return false; }

 private:
  void FillShot(battle::SpecialShotRequest& shot, const engine::SceneObject& shotOrigin,
                const engine::Vec3& muzzle) const override;
};

// Launches a rocket that flies straight to the point under the crosshair.
class RocketLauncherWeapon : public LauncherWeapon {
 public:
  using LauncherWeapon::LauncherWeapon;

 private:
  void FillShot(battle::SpecialShotRequest& shot, const engine::SceneObject& shotOrigin,
                const engine::Vec3& muzzle) const override;
};

// Launches a homing rocket.
class RocketHomingLauncherWeapon : public LauncherWeapon {
 public:
  using LauncherWeapon::LauncherWeapon;

 private:
  void FillShot(battle::SpecialShotRequest& shot, const engine::SceneObject& shotOrigin,
                const engine::Vec3& muzzle) const override;
};
