#pragma once

#include "game/battle/weapons/BattleWeapon.h"

class ColdWeaponCalculator;

// A melee weapon. LaunchLogic runs when the server allows a strike. Strike follows at the moment when the animation
// hits, and reaches every enemy in front of the owner.
class ColdWeapon : public BattleWeapon {
 public:
  using BattleWeapon::BattleWeapon;

  // LaunchLogic and LaunchQuickShotLogic do not play the animation; the caller does.
  void LaunchLogic();
  void LaunchQuickShotLogic();
  std::optional<Shot> Strike();  // empty if the strike reaches nobody
  void ResetState();
  bool IsInAction() const { return CurrentState() != WeaponState::ReadyToShooting; }
  float GetProgress() const;  // falls from 1 to 0 during a strike

  float ActualWeaponRangeForBots() const override { return ShortRange; }
  bool NeedToCheckSpread() const override { return false; }
  bool CanFire() override;
  void SetZoom(bool) override {}

 private:
  std::unique_ptr<WeaponCalculator> CreateCalculator(const Recipe& recipe) override;
  ColdWeaponCalculator& StrikeCalculator() const;
};
