#pragma once

#include "engine/base/Math.h"

// This folder animates fighters that other players see: their legs, their hands, and their fall.

// Computes a body's speed from its position in each frame, and smooths it. Speeds are in metres per second.
class SpeedFilterSmooth {
 public:
  static constexpr float WalkAnimationSpeed = 2, RunAnimationSpeed = 3, MaxRunAnimationSpeed = 6;
  enum class SpeedMode { Walk, Run };

  // Fractions of the remaining difference per 1/60 second.
  float LerpSmooth = 0.27f, SpeedLerp = 0.1f;
  // Seconds of delay when the direction changes. With any delay, the feet slide over the ground.
  float AnimationDumping = 0;

  void Reset(const engine::Vec3& position);  // `position`: where the body stands now
  void Update(const engine::Vec3& position, const engine::Quat& rotation, float deltaSeconds);

  const engine::Vec3& Velocity() const { return _velocity; }  // relative to the body
  float Speed() const { return engine::Vec2{_velocity.x, _velocity.z}.Length(); }
  // Changes to Run above RunAnimationSpeed, and to Walk below WalkAnimationSpeed.
  SpeedMode Mode() const { return _speedMode; }
  float WalkRunBlend() const { return _walkRunBlend; }
  // Movement to the right and forward, relative to the current mode's top speed. Each is within -1 to 1.
  engine::Vec2 MoveVectorThreasholded() const;

 private:
  engine::Vec3 _lastPosition, _velocity;
  SpeedMode _speedMode = SpeedMode::Walk;
  float _walkRunBlend = 0;
};
