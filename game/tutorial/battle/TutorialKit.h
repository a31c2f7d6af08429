#pragma once

#include "game/net/battle/state/KitRecords.h"

// What a pupil fights with. The catalogue says what each thing is and how it looks; the numbers are the training's own.
// std::runtime_error for an item that the catalogue lacks.

struct TutorialFirstLookWeaponsConfig {
  static battle::LooseWeaponDC FirstWeapon();   // one that fires by itself
  static battle::LooseWeaponDC SecondWeapon();  // the side arm
  static battle::LooseWeaponDC ThirdWeapon();   // a blade, which he does not carry
  static battle::KillstreakDC RocketLauncherKillstreakWeapon();
  static constexpr float ROCKET_BLOW_RADIUS = 8;  // metres

  // Of all four, in this order: their models are loaded ahead.
  static std::vector<std::string> SystemNames();
};

struct TutorialFirstLookGrenadesConfig {
  static constexpr uint8_t GrenadeSlotIndex = 0;
  static battle::GrenadeDC ExplosiveTutorialGrenade();
};

struct TutorialUtils {
  static battle::KitDC GenerateCurrentKitDataContract();
};
