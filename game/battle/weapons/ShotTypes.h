#pragma once

#include <span>

#include "game/core/types/HitZones.h"

// Small structs for weapons' shots and target scans.

// The target under the crosshair.
struct ScanResult {
  bool HasTarget = false;
  float DistanceToTarget = 0;  // metres from the weapon's owner
  ShotTargetType TargetType = ShotTargetType::NONE;
  int TargetID = -1;  // actor id or unit id
};

// Multipliers for the spread of a bot's weapon, relative to a player's.
struct WeaponSpreadModification {
  float SpreadIncreseMultiplier = 1, MinAngleMultiplier = 1, MaxAngleMultiplier = 1;
};

// An enemy that a bot sees.
struct SeenTarget {
  float AngleToTarget = 0;  // degrees between the bot's aim and the enemy
  float DistanceToTarget = 0;
};
using BotSight = std::span<const SeenTarget>;
