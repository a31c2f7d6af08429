/*
 * Declares the firearm classes among which the table in WeaponKinds.cpp chooses. Most differ only
 * in the calculator that CreateCalculator returns, and BattleWeapon::Finish calls that through the
 * base class once the weapon is constructed. A class without its own override gets the calculator
 * of BattleWeapon.
 */
#pragma once

#include "game/battle/weapons/BattleWeapon.h"

// Classes for the kinds of firearms. Each class has only the differences from BattleWeapon. Melee weapons are in
// ColdWeapon.h.

class MachineGunWeapon : public BattleWeapon {
 public:
  using BattleWeapon::BattleWeapon;
};

class HandGunWeapon : public BattleWeapon {
 public:
  using BattleWeapon::BattleWeapon;

 private:
  // Can be private although Finish calls it, because access is checked against the declaration in
  // BattleWeapon, not against the override.
  std::unique_ptr<WeaponCalculator> CreateCalculator(const Recipe& recipe) override;
};

class ShotGunWeapon : public BattleWeapon {
 public:
  // Not inherited like the constructors of the other classes, because it also corrects the
  // reloading settings.
  explicit ShotGunWeapon(const Recipe& recipe);
  // The midpoint of the two ranges: 10 and 20 give 15.
  float ActualWeaponRangeForBots() const override { return (ShortRange + MediumRange) / 2; }

 private:
  std::unique_ptr<WeaponCalculator> CreateCalculator(const Recipe& recipe) override;
};

class SniperGunWeapon : public BattleWeapon {
 public:
  using BattleWeapon::BattleWeapon;
  bool IsAutoshotForbidden() const override;

 private:
  std::unique_ptr<WeaponCalculator> CreateCalculator(const Recipe& recipe) override;
};

// Base class of weapons that spray a cone.
class SprayerWeapon : public BattleWeapon {
 public:
  using BattleWeapon::BattleWeapon;
  // Holds for the flamer, the acid thrower and the snow gun, as none of them overrides it again.
  bool NeedToCheckSpread() const override { return false; }
};

class FlamerWeapon : public SprayerWeapon {
 public:
  using SprayerWeapon::SprayerWeapon;

 private:
  std::unique_ptr<WeaponCalculator> CreateCalculator(const Recipe& recipe) override;
};

class AcidThrowerWeapon : public SprayerWeapon {
 public:
  using SprayerWeapon::SprayerWeapon;

 private:
  std::unique_ptr<WeaponCalculator> CreateCalculator(const Recipe& recipe) override;
};

class SnowStormWeapon : public SprayerWeapon {
 public:
  using SprayerWeapon::SprayerWeapon;

 private:
  std::unique_ptr<WeaponCalculator> CreateCalculator(const Recipe& recipe) override;
};

// JuggernautWeapon and HandShieldGunWeapon exist only in killstreaks.
class JuggernautWeapon : public BattleWeapon {
 public:
  using BattleWeapon::BattleWeapon;
};

// Doesn't derive from HandGunWeapon, so it never gets the bolt calculator.
class HandShieldGunWeapon : public BattleWeapon {
 public:
  using BattleWeapon::BattleWeapon;
};
