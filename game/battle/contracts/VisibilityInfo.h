#pragma once

#include "game/battle/contracts/AngleComparableProjection.h"

// How the local player sees a unit, as it was last measured.
struct VisibilityInfo {
  float DistanceToLocalPlayer = 0;  // metres; while he is dead, to the battle's camera
  float AngleToCamera = 0;          // degrees off the middle of his view
  ::AngleComparableProjection AngleComparableProjection;
  bool IsVisible = false;
  bool IsClose = false;  // an enemy before him, within the reach of his blade

  void ResetVisibility() { IsVisible = IsClose = false; }
};
