#pragma once

#include "game/net/battle/state/KitRecords.h"

// The weapons of the tutorial. Their identity and appearance come from the catalogue, but their stats are defined here.
// The functions throw std::runtime_error if the catalogue lacks an item.

struct TutorialFirstLookWeaponsConfig {
  static battle::LooseWeaponDC FirstWeapon();   // an automatic weapon
  static battle::LooseWeaponDC SecondWeapon();  // the sidearm
  static battle::LooseWeaponDC ThirdWeapon();   // a melee weapon, which the player does not carry
  static battle::KillstreakDC RocketLauncherKillstreakWeapon();
  static constexpr float ROCKET_BLOW_RADIUS = 8;  // metres

  // The system names of the three weapons and the rocket launcher, for preloading their models.
  static std::vector<std::string> SystemNames();
};

struct TutorialFirstLookGrenadesConfig {
  static constexpr uint8_t GrenadeSlotIndex = 0;
  static battle::GrenadeDC ExplosiveTutorialGrenade();
};

struct TutorialUtils {
  static battle::KitDC GenerateCurrentKitDataContract();
};
