#pragma once

#include "engine/animation/Animator.h"
#include "game/animation/rig/PlayerSceleton.h"

// On a body with legs: what all who drive its animator share.
class BasePlayerAnimator : public engine::Component {
 public:
  engine::Animator& animator() const { return *_animator; }

  // Null where he has none.
  virtual const PlayerBone* GetBodyPart(engine::HumanBone type) const = 0;
  const PlayerBone* GetBodyPart(PlayerHitZone zone) const {
    return GetBodyPart(PlayerSceleton::HitZoneToBoneType(zone));
  }

  // Turns the gait towards this direction, to his right and ahead, within about so many seconds.
  void Move(engine::Vec2 direction, float damping);

  static void Describe(engine::ClassBuilder<BasePlayerAnimator>& is);

 protected:
  engine::Ref<engine::Animator> _animator;

 private:
  engine::Vec2 _currentVelocity;
};
