#pragma once

#include <string>

#include "engine/base/Math.h"

struct SoldierControlSettings;

// Eases what the legs of a local body that is seen from outside are told of its walk.
class LocalSpeedFilterSmooth {
 public:
  explicit LocalSpeedFilterSmooth(const SoldierControlSettings& settings) : _settings(settings) {}

  // Once a frame, with his direction as he sees it himself and the share of his top speed.
  void Update(const engine::Vec3& moveVector, float normalizedSpeed);
  float Speed() const { return _speed; }
  engine::Vec2 targetMoveVectorThresholded() const { return _targetMoveVectorThresholded; }

  std::string GetSoldierControllerInfo() const;

 private:
  const SoldierControlSettings& _settings;
  float _speed = 0;
  engine::Vec2 _targetMoveVectorThresholded;
};
