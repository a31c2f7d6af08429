/*
 * Puts a fighter's weapon models into the hands of a body seen from outside. LoadWeapon gets a
 * model from the loader, and PutInHand moves it to the left or right hand as its view requires.
 * Removed models go back to the shared pool. Sounds and effects are left to the
 * WeaponEffectController, which InitEffects connects to this controller and its owner.
 */
#include "game/battle/hands/carried/ThirdLookWeaponController.h"

#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/hands/carried/WeaponEffectController.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/items/ThirdLookWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

ThirdLookWeaponController::ThirdLookWeaponController(SceneObject* rightHand, SceneObject* leftHand, SceneObject& root,
                                                     WeaponEffectController* wpnEffectCtrl)
    : _rightHand(rightHand), _leftHand(leftHand), _root(&root), _weaponEffectsCtrl(wpnEffectCtrl) {}

int ThirdLookWeaponController::GetWeaponLayer() const {
  return LayersHelper::IGNORE_PHYSICS;
}

BaseWeaponViewController* ThirdLookWeaponController::LoadWeapon(const BattleWeapon& weapon) {
  return PutInHand(PersonModelLoader::LoadWeapon(weapon.ModelName, weapon.Type, WeaponContainer(), GetWeaponLayer()),
                   *this);
}

BaseWeaponViewController* ThirdLookWeaponController::PutInHand(const LoadedWeaponInfo& loaded,
                                                               const ICharacterContainer& body) {
  auto* const view = dynamic_cast<ThirdLookWeaponViewController*>(loaded.view.Get());
  // A view of another class, or null, is returned as it is. Such a model stays under the container
  // it was loaded into, which for LoadWeapon is the right hand.
  if (!view) return loaded.view.Get();
  SceneObject* const hand = view->IsLeftHandedWeapon ? body.LeftHandContainer() : body.RightHandContainer();
  if (!hand)
    throw std::runtime_error(Format("You try to use container that NULL lefty? - {0}", view->IsLeftHandedWeapon));
  loaded.object->SetParent(hand, false);
  view->ApplyTransformVersion();
  view->OnAttachToCharacter(body);
  return view;
}

// The limit is ignored, so these models are pooled however many there are.
void ThirdLookWeaponController::AddToPool(BattleWeapon& weapon, BaseWeaponViewController& view, int) {
  if (!PoolWrapper::HasInstance()) return;  // the game is closing
  view.AddToPool();
  PoolWrapper::Instance().AddObjectToPool(GroupKey::ThirdLookWeapon, &view.Owner(), weapon.ModelName, true);
}

void ThirdLookWeaponController::InitEffects(AudioSource* audioSource) {
  // A body that never shoots has no effect controller, and Init needs the owner by reference, so
  // both are checked.
  if (_weaponEffectsCtrl && Fighter()) _weaponEffectsCtrl->Init(*this, audioSource, *Fighter());
}

void ThirdLookWeaponController::Kill() {
  for (const BattleWeapon* const weapon : {PreviousWeapon(), CurrentWeapon()}) {
    if (weapon && weapon->WeaponView()) weapon->WeaponView()->HideWeapon(nullptr);
  }
  BaseWeaponController::Kill();
}

void ThirdLookWeaponController::AttachWeaponPart(int, WeaponPartType) {
  throw std::logic_error("The parts of another fighter's weapon do not change");
}

void ThirdLookWeaponController::DetachWeaponPart(int, WeaponPartType) {
  throw std::logic_error("The parts of another fighter's weapon do not change");
}
