#pragma once

#include "engine/base/Enum.h"

// What a weapon in a fighter's hands is doing.
ENGINE_ENUM(WeaponState, uint8_t, None, SwitchingToThis, ReadyToShooting, Shooting, ReloadingStarting, Reloading,
            PartiallyReloadedAndCanMadeShot, WaitingForPartialReloadingContinuing, TargetReady, Bolt, ReadyShotDelay,
            ColdWeaponIsInLaunching, ColdWeaponIsWaitingForShooting, ColdWeaponIsShooting, ColdWeaponIsStuck);
