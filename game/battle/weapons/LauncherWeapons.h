#pragma once

#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/types/ItemTypes.h"

namespace battle {
struct SpecialShotRequest;
}

// Weapons that launch a battle unit in place of a ray: whoever fires one asks the server for it with its special shot.
// A launcher without a model fires from the eye.
class LauncherWeapon : public BattleWeapon {
 public:
  using BattleWeapon::BattleWeapon;
  bool NeedToCheckSpread() const override { return false; }

  // One pull of the trigger, which begins the shot's time. Ask CanFire first.
  battle::SpecialShotRequest MakeSpecialShot(const engine::SceneObject& shotOrigin);

 protected:
  virtual void FillShot(battle::SpecialShotRequest& shot, const engine::SceneObject& shotOrigin,
                        const engine::Vec3& muzzle) const = 0;

 private:
  std::unique_ptr<WeaponCalculator> CreateCalculator(const Recipe& recipe) override;
};

// Throws a grenade along the look.
class GrenadeLauncherWeapon : public LauncherWeapon {
 public:
  explicit GrenadeLauncherWeapon(const Recipe& recipe);  // std::runtime_error without a grenade
  bool IsAutoAimingAllowed() const override { return false; }
  int16_t GrenadeID = 0;
  GrenadeType GType{};

 private:
  void FillShot(battle::SpecialShotRequest& shot, const engine::SceneObject& shotOrigin,
                const engine::Vec3& muzzle) const override;
};

// The rocket flies straight to what the look meets.
class RocketLauncherWeapon : public LauncherWeapon {
 public:
  using LauncherWeapon::LauncherWeapon;

 private:
  void FillShot(battle::SpecialShotRequest& shot, const engine::SceneObject& shotOrigin,
                const engine::Vec3& muzzle) const override;
};

// The rocket finds its own way.
class RocketHomingLauncherWeapon : public LauncherWeapon {
 public:
  using LauncherWeapon::LauncherWeapon;

 private:
  void FillShot(battle::SpecialShotRequest& shot, const engine::SceneObject& shotOrigin,
                const engine::Vec3& muzzle) const override;
};
