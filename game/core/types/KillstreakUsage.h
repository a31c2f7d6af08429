#pragma once

#include "game/core/types/ItemTypes.h"

// Whether a fighter can launch `launched` while `active` is in use. Killstreaks that occupy the fighter's hands prevent
// any other.
constexpr bool CanUseTogether(KillStreakType active, KillStreakType launched) {
  using enum KillStreakType;
  if (launched == None) return false;
  switch (active) {
    case Radar:
    case AntiRadar:
    case Turret:
    case RCBombCar:
    case HelicopterTurret:
    case Dog:
      return launched != active && launched != WeaponPursuer;
    case PlaneBombingLine:
    case RocketArtillery:
    case Spy:
      return launched != active;
    case Copter:
    case Wall:
    case WeaponPursuer:
      return true;
    default:
      return false;
  }
}
