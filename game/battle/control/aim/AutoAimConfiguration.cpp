/*
 * Derives the correction speed from the angle to the target.
 */
#include "game/battle/control/aim/AutoAimConfiguration.h"

#include "engine/base/Math.h"

float AutoAimConfiguration::CorrectSpeedByAngle(float angle) {
  // With lowAngle 2, clampedAngle 10, minSpeed 1 and MaxSpeed() 5, an angle of 4 gives toEdge 0.25
  // and a speed of 4.
  const float toEdge = angle < lowAngle ? 0 : (angle - lowAngle) / (clampedAngle - lowAngle);
  return clampedSpeed = engine::Lerp(minSpeed, MaxSpeed(), 1 - toEdge);
}
