#pragma once

#include "engine/base/Enum.h"

// The current action of the weapon in a fighter's hands.
ENGINE_ENUM(WeaponState, uint8_t, None, SwitchingToThis, ReadyToShooting, Shooting, ReloadingStarting, Reloading,
            PartiallyReloadedAndCanMadeShot, WaitingForPartialReloadingContinuing, TargetReady, Bolt, ReadyShotDelay,
            ColdWeaponIsInLaunching, ColdWeaponIsWaitingForShooting, ColdWeaponIsShooting, ColdWeaponIsStuck);
