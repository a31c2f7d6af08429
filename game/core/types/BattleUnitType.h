#pragma once

#include "engine/base/Enum.h"

// The types of battle units: objects in a battle that are not fighters.
ENGINE_ENUM(BattleUnitType, uint8_t, None = 0, Turret = 1, Helicopter = 2, Rocket = 3, Grenade = 4, RadioCar = 5,
            BombInBombGameMode = 6, MGPlane = 7, PlaneBombingLine = 8, PlaneBombingLineProjectile = 9,
            RocketArtilleryLauncher = 10, RocketArtilleryProjectile = 11, Dog = 12, SupplyCase = 13, Shield = 14,
            Provision = 15, CS_DefuseKit = 16, Copter = 17, CopterFlamer = 18, RocketHoming = 19, Wall = 20,
            EnergyShield = 21, WeaponPursuer = 22, ClusterExplosiveGrenadeChild = 23, TurretMovable = 24,
            DeathArea = 100);
