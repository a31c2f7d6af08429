#pragma once

#include "engine/animation/Animator.h"
#include "game/animation/rig/PlayerSceleton.h"

// Base class of components that drive the animator of a body with legs.
class BasePlayerAnimator : public engine::Component {
 public:
  engine::Animator& animator() const { return *_animator; }

  // Null if the body has no such part.
  virtual const PlayerBone* GetBodyPart(engine::HumanBone type) const = 0;
  const PlayerBone* GetBodyPart(PlayerHitZone zone) const {
    return GetBodyPart(PlayerSceleton::HitZoneToBoneType(zone));
  }

  // Turns the movement animation towards `direction` (x: right, y: forward) within about `damping` seconds.
  void Move(engine::Vec2 direction, float damping);

  static void Describe(engine::ClassBuilder<BasePlayerAnimator>& is);

 protected:
  engine::Ref<engine::Animator> _animator;

 private:
  engine::Vec2 _currentVelocity;
};
