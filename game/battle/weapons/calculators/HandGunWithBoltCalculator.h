#pragma once

#include "game/battle/weapons/BattleWeapon.h"
#include "game/battle/weapons/calculators/WeaponCalculator.h"

// Calculator for hand guns that are cocked after each shot.
class HandGunWithBoltCalculator : public WeaponCalculator {
 public:
  using WeaponCalculator::WeaponCalculator;

  void UpdateWeapon() override {
    CurrentState() == WeaponState::Shooting ? UpdateShooting(_weapon.IsNeededToBoltAfterShot)
                                            : WeaponCalculator::UpdateWeapon();
  }
};
