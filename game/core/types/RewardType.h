#pragma once

#include "engine/base/Enum.h"

// Reasons for a reward or a penalty from the battle server. "Cabine" means the head.
ENGINE_ENUM(RewardType, uint8_t, KoefPremium, Dead, Kill, KillAssist, KillCabine, KillEngine, KillFirstBlood,
            KillRevenge, KillDomination, KillGrenade, KillWithKnife, DeathByKnife = 17, Suicide, KillX2 = 20, KillX3,
            KillX4, KillX5, KillX10, KillX15, KillX20, KillX25, KillX25More, KillX2Cabine = 30, KillX3Cabine,
            KillX4Cabine, KillX5Cabine, KillX10Cabine, KillX15Cabine, KillX20Cabine, KillX25Cabine, KillX25MoreCabine,
            KillX2Engine = 40, KillX3Engine, KillX4Engine, KillX5Engine, KillX10Engine, KillX15Engine, KillX20Engine,
            KillX25Engine, KillX25MoreEngine, EndRoundDM = 50, End1stDM = 61, End2stDM, End3stDM, End4stDM, End5stDM,
            End6stDM, End7stDM, End8stDM, EndRoundTeam = 70, EndRoundWinTeam, End1stTeamWin = 80, End2stTeamWin,
            End3stTeamWin, End4stTeamWin, End5stTeamWin, End1stTeamLose, End2stTeamLose, End3stTeamLose, End4stTeamLose,
            End5stTeamLose, End1stTeamDraw, End2stTeamDraw, End3stTeamDraw, End4stTeamDraw, End5stTeamDraw,
            LeaveBattle = 100, UseKillstrike = 110, ControlPointCapture, ControlPointRelease, BombDeployed, BombDefused,
            GunGameLvlUp = 117, GunGameLvlDown, KillWith_HAND_GUN = 121, KillWith_MACHINE_GUN, KillWith_FLAMER,
            KillWith_GATLING_GUN, KillWith_SHOT_GUN, KillWith_ROCKET_LAUNCHER, KillWith_GRENADE_LAUNCHER,
            KillWith_SNIPER_RIFLE, KillWith_SUB_MACHINE_GUN, KillWith_HAND_GUN_SHIELD, KillWith_TURRET_MACHINE_GUN,
            WinRoundByKillingAllEnemies = 140, WinRoundByTime, LosePistolRound, Lose0RoundInRow, Lose1RoundInRow,
            Lose2RoundInRow, Lose3RoundInRow, WinRoundByBombExplosion, WinRoundByBombDefusing, KillTeammate = 150);
