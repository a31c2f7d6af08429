#pragma once

#include "game/battle/weapons/BattleWeapon.h"

class ColdWeaponCalculator;

// A blade. A strike is launched when the server allows it, and its Strike comes at the moment at which the animation
// hits: it then reaches every enemy in front of its owner.
class ColdWeapon : public BattleWeapon {
 public:
  using BattleWeapon::BattleWeapon;

  // The caller plays the animation.
  void LaunchLogic();
  void LaunchQuickShotLogic();
  std::optional<Shot> Strike();  // nothing when it reaches nobody
  void ResetState();
  bool IsInAction() const { return CurrentState() != WeaponState::ReadyToShooting; }
  float GetProgress() const;  // falls from 1 to 0 over a strike

  float ActualWeaponRangeForBots() const override { return ShortRange; }
  bool NeedToCheckSpread() const override { return false; }
  bool CanFire() override;
  void SetZoom(bool) override {}

 private:
  std::unique_ptr<WeaponCalculator> CreateCalculator(const Recipe& recipe) override;
  ColdWeaponCalculator& Strikes() const;
};
