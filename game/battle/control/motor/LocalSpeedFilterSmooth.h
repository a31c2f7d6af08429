#pragma once

#include <string>

#include "engine/base/Math.h"

struct SoldierControlSettings;

// Smooths the movement direction for the leg animation of a local player seen over the shoulder.
class LocalSpeedFilterSmooth {
 public:
  explicit LocalSpeedFilterSmooth(const SoldierControlSettings& settings) : _settings(settings) {}

  // Called once a frame. `moveVector` is the direction in the fighter's local space, `normalizedSpeed` the fraction of
  // the maximum speed.
  void Update(const engine::Vec3& moveVector, float normalizedSpeed);
  float Speed() const { return _speed; }
  engine::Vec2 targetMoveVectorThresholded() const { return _targetMoveVectorThresholded; }

  std::string GetSoldierControllerInfo() const;

 private:
  const SoldierControlSettings& _settings;
  float _speed = 0;
  engine::Vec2 _targetMoveVectorThresholded;
};
