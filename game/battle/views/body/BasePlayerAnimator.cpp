#include "game/battle/views/body/BasePlayerAnimator.h"

#include <limits>

#include "engine/base/Time.h"
#include "game/animation/states/PlayerAnimatorKey.h"

using namespace engine;

void BasePlayerAnimator::Move(Vec2 direction, float damping) {
  if (!Owner().IsActive()) return;
  const auto follow = [&](AnimatorName parameter, float target, float& velocity) {
    constexpr float kNoLimit = std::numeric_limits<float>::infinity();
    const float now = _animator->GetFloat(parameter);
    _animator->SetFloat(parameter,
                        damping > 0 ? SmoothDamp(now, target, velocity, damping, kNoLimit, Time::Delta()) : target);
  };
  follow(PlayerAnimatorKey::DeltaX, direction.x, _currentVelocity.x);
  follow(PlayerAnimatorKey::DeltaZ, direction.y, _currentVelocity.y);
}

ENGINE_DESCRIBE(BasePlayerAnimator) {
  is.Fields<&BasePlayerAnimator::_animator>();
}
