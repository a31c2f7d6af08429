#pragma once

#include "game/battle/contracts/AngleComparableProjection.h"

// How the local player sees a unit, measured once a frame.
struct VisibilityInfo {
  ::AngleComparableProjection AngleComparableProjection;
};
