#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "game/core/types/WeaponType.h"

class BaseThirdLookCombatUnit;

// Strength of the aim assistance for targets near the centre of the view.
struct AutoAimConfiguration {
  // Degrees from the centre: full strength below `lowAngle`, none from `clampedAngle` on.
  float lowAngle = 0, clampedAngle = 0;
  float minSpeed = 0, maxSpeed = 0, maxSpeedInZoom = 0;
  // Returns whether aim assistance may target this unit.
  std::function<bool(const BaseThirdLookCombatUnit&)> exceptionPredicate;
  std::vector<WeaponType> weaponsWithoutAutoAim;
  // The height to aim at, between a target's highest (0) and lowest (1) visible point. If empty or exactly 0, aims at
  // the height of the centre of the view.
  std::optional<float> manualTopToBottomTargetLerp;

  bool zoom = false;
  float clampedSpeed = minSpeed;  // speed of the correction for the latest target

  float MaxSpeed() const { return zoom ? maxSpeedInZoom : maxSpeed; }
  float CorrectSpeedByAngle(float angle);
};
