#pragma once

#include <span>

#include "game/core/types/HitZones.h"

// The small values that go into a weapon's shots and come out of its scans.

// What lies under the crosshair.
struct ScanResult {
  bool HasTarget = false;
  float DistanceToTarget = 0;  // metres from the weapon's owner
  ShotTargetType TargetType = ShotTargetType::NONE;
  int TargetID = -1;  // of the actor or the unit
};

// How much worse than a player a bot holds his weapon.
struct WeaponSpreadModification {
  float SpreadIncreseMultiplier = 1, MinAngleMultiplier = 1, MaxAngleMultiplier = 1;
};

// An enemy whom a bot sees.
struct SeenTarget {
  float AngleToTarget = 0;  // degrees off his aim
  float DistanceToTarget = 0;
};
using BotSight = std::span<const SeenTarget>;
