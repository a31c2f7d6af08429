#include "game/battle/control/motor/LocalSpeedFilterSmooth.h"

#include "engine/base/Format.h"
#include "game/battle/control/motor/SoldierControlSettings.h"
#include "game/core/utils/SmoothingFactor.h"

using namespace engine;

void LocalSpeedFilterSmooth::Update(const Vec3& moveVector, float normalizedSpeed) {
  constexpr float kFollowShare = 0.1f;
  const Vec2 target = Vec2{moveVector.x, moveVector.z} * normalizedSpeed;
  _targetMoveVectorThresholded = Lerp(_targetMoveVectorThresholded, target, SmoothingFactor(kFollowShare));
  _speed = normalizedSpeed;
}

std::string LocalSpeedFilterSmooth::GetSoldierControllerInfo() const {
  return Format(
      "[SoldierController] Speed={0}(baseSpeed:{1}), RunSpeed={2}(baseRunSpeed:{3}), SprintSpeed "
      "={4}(baseSprintSpeed:{5}, strafeCoeficient:{6})",
      _settings.Speed(), _settings.BaseSpeed, _settings.RunSpeed(), _settings.BaseRunSpeed(), _settings.SprintSpeed(),
      _settings.SprintSpeed(), _settings.StrafeCoefficient);
}
