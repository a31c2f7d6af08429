#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "game/core/types/WeaponType.h"

class BaseThirdLookCombatUnit;

// How strongly the aim is helped onto targets near the middle of the view.
struct AutoAimConfiguration {
  // Degrees off the middle: at full strength below the first, not at all from the second on.
  float lowAngle = 0, clampedAngle = 0;
  float minSpeed = 0, maxSpeed = 0, maxSpeedInZoom = 0;
  // Accepts whom the aim may be helped onto.
  std::function<bool(const BaseThirdLookCombatUnit&)> exceptionPredicate;
  std::vector<WeaponType> weaponsWithoutAutoAim;
  // Where on a target to aim, from its highest visible point (0) to its lowest (1). Without it, or at 0, at the height
  // of the view's middle.
  std::optional<float> manualTopToBottomTargetLerp;

  bool zoom = false;
  float clampedSpeed = minSpeed;  // for the target that was picked last

  float MaxSpeed() const { return zoom ? maxSpeedInZoom : maxSpeed; }
  float CorrectSpeedByAngle(float angle);
};
