#pragma once

#include "game/battle/contracts/AngleComparableProjection.h"

// The latest result of the local player's visibility check for this unit.
struct VisibilityInfo {
  float DistanceToLocalPlayer = 0;  // metres; measured from the battle camera while the player is dead
  float AngleToCamera = 0;          // degrees from the centre of the view
  ::AngleComparableProjection AngleComparableProjection;
  bool IsVisible = false;
  bool IsClose = false;  // an enemy in front of the player, within reach of the player's melee weapon

  void ResetVisibility() { IsVisible = IsClose = false; }
};
