/*
 * Passes an animator controller to an animator, or hands it over from one holder component to
 * another.
 */
#include "game/toolbox/weapons/FPSWeaponAnimatorLinkHolder.h"

using namespace engine;

void FPSWeaponAnimatorLinkHolder::PeekLink(Animator* animator) const {
  if (animator) animator->SetController(link.Get());
}

FPSWeaponAnimatorLinkHolder& FPSWeaponAnimatorLinkHolder::MoveLinker(SceneObject& object) {
  auto* const known = object.GetComponent<FPSWeaponAnimatorLinkHolder>();
  auto& other = known ? *known : object.AddComponent<FPSWeaponAnimatorLinkHolder>();
  other.link = link;
  // Destruction comes last, after the link is copied. If `object` already carries this very
  // component, it must survive, because it is returned.
  if (&other != this) SceneObject::DestroyNow(this);
  return other;
}

ENGINE_DESCRIBE(FPSWeaponAnimatorLinkHolder) {
  is.Fields<&FPSWeaponAnimatorLinkHolder::link>();
}
