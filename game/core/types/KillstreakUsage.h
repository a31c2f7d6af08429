#pragma once

#include "game/core/types/ItemTypes.h"

// Whether a fighter may launch this killstreak while he has that one. Whoever has his hands full can launch nothing.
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
