#pragma once

#include "game/battle/contracts/ICharacterContainer.h"
#include "game/battle/hands/carried/BaseWeaponController.h"

class WeaponEffectController;
template <class View>
struct LoadedModel;

// The weapons of a fighter seen from outside. Switching only changes the slot; the body's animator shows and hides the
// models.
class ThirdLookWeaponController : public BaseWeaponController, public ICharacterContainer {
 public:
  // `wpnEffectCtrl` may be null for a body that never shoots.
  ThirdLookWeaponController(engine::SceneObject* rightHand, engine::SceneObject* leftHand, engine::SceneObject& root,
                            WeaponEffectController* wpnEffectCtrl);

  engine::SceneObject* LeftHandContainer() const override { return _leftHand.Get(); }
  engine::SceneObject* RightHandContainer() const override { return _rightHand.Get(); }
  engine::SceneObject* Root() const override { return _root.Get(); }
  engine::SceneObject* WeaponContainer() const override { return _rightHand.Get(); }
  int GetWeaponLayer() const override;

  void InitEffects(engine::AudioSource* audioSource) override;
  void Kill() override;
  // Forgets the previous weapon, so that only the current one is hidden when another item is taken in hand.
  void LaunchAddition() { ForgetPreviousWeapon(); }
  // The next two functions throw std::logic_error, because the server sends changes of weapon parts only to the owner.
  void AttachWeaponPart(int weaponID, WeaponPartType weaponPartType) override;
  void DetachWeaponPart(int weaponID, WeaponPartType weaponPartType) override;

  // Attaches a loaded model to the hand for which it is made. Throws std::runtime_error if the body does not have that
  // hand.
  static BaseWeaponViewController* PutInHand(const LoadedModel<BaseWeaponViewController>& loaded,
                                             const ICharacterContainer& body);

 private:
  BaseWeaponViewController* LoadWeapon(const BattleWeapon& weapon) override;
  void AddToPool(BattleWeapon& weapon, BaseWeaponViewController& view, int maxPoolCount) override;

  const engine::Ref<engine::SceneObject> _rightHand, _leftHand, _root;
  const engine::Ref<WeaponEffectController> _weaponEffectsCtrl;
};
