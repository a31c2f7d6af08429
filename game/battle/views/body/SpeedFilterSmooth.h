#pragma once

#include "engine/base/Math.h"

// This folder drives the animation of a fighter whom others see: his legs, his hands, and his fall.

// Tells how a body moves from where it is put, frame by frame. Speeds are metres a second.
class SpeedFilterSmooth {
 public:
  static constexpr float WalkAnimationSpeed = 2, RunAnimationSpeed = 3, MaxRunAnimationSpeed = 6;
  enum class SpeedMode { Walk, Run };

  // Shares of the remaining way in a sixtieth of a second.
  float LerpSmooth = 0.27f, SpeedLerp = 0.1f;
  float AnimationDumping = 0;  // seconds by which the gait's direction trails; any lets planted feet slide

  void Reset(const engine::Vec3& position);  // the body stands there
  void Update(const engine::Vec3& position, const engine::Quat& rotation, float deltaSeconds);

  const engine::Vec3& Velocity() const { return _velocity; }  // as he sees it himself
  float Speed() const { return engine::Vec2{_velocity.x, _velocity.z}.Length(); }
  SpeedMode Mode() const { return _speedMode; }  // between the two speeds it stays as it was
  float WalkRunBlend() const { return _walkRunBlend; }
  // To his right and ahead, as shares of the mode's top speed, each within -1..1.
  engine::Vec2 MoveVectorThreasholded() const;

 private:
  engine::Vec3 _lastPosition, _velocity;
  SpeedMode _speedMode = SpeedMode::Walk;
  float _walkRunBlend = 0;
};
