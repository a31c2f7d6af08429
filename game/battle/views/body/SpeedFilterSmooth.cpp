#include "game/battle/views/body/SpeedFilterSmooth.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/utils/SmoothingFactor.h"

using namespace engine;

void SpeedFilterSmooth::Reset(const Vec3& position) {
  _lastPosition = position;
  _velocity = {};
  _speedMode = SpeedMode::Walk;
  _walkRunBlend = 0;
}

void SpeedFilterSmooth::Update(const Vec3& position, const Quat& rotation, float deltaSeconds) {
  if (deltaSeconds <= 0) return;
  const Vec3 sample = rotation.Inverse() * ((position - std::exchange(_lastPosition, position)) / deltaSeconds);
  _velocity = Lerp(_velocity, sample, SmoothingFactor(LerpSmooth, deltaSeconds));
  if (!std::isfinite(_velocity.SqrLength())) {
    Log::Error("Solving NAN smoothVector problem!");
    _velocity = {};
  }
  if (Speed() > RunAnimationSpeed) _speedMode = SpeedMode::Run;
  if (Speed() < WalkAnimationSpeed) _speedMode = SpeedMode::Walk;
  _walkRunBlend = Lerp(_walkRunBlend, _speedMode == SpeedMode::Run, SmoothingFactor(SpeedLerp, deltaSeconds));
}

// Above the top speed, both components are scaled down equally, so that the direction does not change.
Vec2 SpeedFilterSmooth::MoveVectorThreasholded() const {
  const float top = _speedMode == SpeedMode::Run ? MaxRunAnimationSpeed : RunAnimationSpeed;
  return Vec2{_velocity.x, _velocity.z} / std::max({top, std::abs(_velocity.x), std::abs(_velocity.z)});
}
