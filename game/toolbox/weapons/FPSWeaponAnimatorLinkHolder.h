#pragma once

#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorController.h"

// Stores an animator controller, and can pass it on to another object.
class FPSWeaponAnimatorLinkHolder : public engine::Component {
 public:
  engine::Ref<engine::AnimatorController> link;

  void PeekLink(engine::Animator* animator) const;  // makes the animator play the controller from its start
  // Moves the link to the holder of `object`, which is created if necessary. This component is destroyed by the call.
  FPSWeaponAnimatorLinkHolder& MoveLinker(engine::SceneObject& object);

  static void Describe(engine::ClassBuilder<FPSWeaponAnimatorLinkHolder>& is);
};
