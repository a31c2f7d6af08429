#pragma once

#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorController.h"

// Carries a controller from one object to another.
class FPSWeaponAnimatorLinkHolder : public engine::Component {
 public:
  engine::Ref<engine::AnimatorController> link;

  void PeekLink(engine::Animator* animator) const;  // which plays it from its beginning
  // Hands the link to that object's holder, which is added if need be. This one is gone when the call returns.
  FPSWeaponAnimatorLinkHolder& MoveLinker(engine::SceneObject& object);

  static void Describe(engine::ClassBuilder<FPSWeaponAnimatorLinkHolder>& is);
};
