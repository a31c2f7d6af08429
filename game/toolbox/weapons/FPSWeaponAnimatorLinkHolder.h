#pragma once

#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorController.h"

// Stores an animator controller, and can pass it on to another object.
class FPSWeaponAnimatorLinkHolder : public engine::Component {
 public:
  engine::Ref<engine::AnimatorController> link;

  void PeekLink(engine::Animator* animator) const;  // makes the animator play the controller from its start
  // Moves the controller to the FPSWeaponAnimatorLinkHolder of `object`, which is created if necessary. Then destroys
  // this component.
  FPSWeaponAnimatorLinkHolder& MoveLinker(engine::SceneObject& object);

  static void Describe(engine::ClassBuilder<FPSWeaponAnimatorLinkHolder>& is);
};
