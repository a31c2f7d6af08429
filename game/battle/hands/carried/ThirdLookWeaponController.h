#pragma once

#include "game/battle/contracts/ICharacterContainer.h"
#include "game/battle/hands/carried/BaseWeaponController.h"

class WeaponEffectController;
template <class View>
struct LoadedModel;

// The weapons of a fighter whom the player sees. A switch only changes the slot: his body's animator shows and hides
// the models.
class ThirdLookWeaponController : public BaseWeaponController, public ICharacterContainer {
 public:
  // The effects may be null, for a body that never shoots.
  ThirdLookWeaponController(engine::SceneObject* rightHand, engine::SceneObject* leftHand, engine::SceneObject& root,
                            WeaponEffectController* wpnEffectCtrl);

  engine::SceneObject* LeftHandContainer() const override { return _leftHand.Get(); }
  engine::SceneObject* RightHandContainer() const override { return _rightHand.Get(); }
  engine::SceneObject* Root() const override { return _root.Get(); }
  engine::SceneObject* WeaponContainer() const override { return _rightHand.Get(); }
  int GetWeaponLayer() const override;

  void InitEffects(engine::AudioSource* audioSource) override;
  void Kill() override;
  // The fighter takes something else in hand, after which only the current weapon has to be hidden.
  void LaunchAddition() { ForgetPreviousWeapon(); }
  // The server tells only a weapon's owner of its parts: std::logic_error.
  void AttachWeaponPart(int weaponID, WeaponPartType weaponPartType) override;
  void DetachWeaponPart(int weaponID, WeaponPartType weaponPartType) override;

  // Puts a loaded model into the hand that it is for. std::runtime_error for a body that lacks it.
  static BaseWeaponViewController* PutInHand(const LoadedModel<BaseWeaponViewController>& loaded,
                                             const ICharacterContainer& body);

 private:
  BaseWeaponViewController* LoadWeapon(const BattleWeapon& weapon) override;
  void AddToPool(BattleWeapon& weapon, BaseWeaponViewController& view, int maxPoolCount) override;

  const engine::Ref<engine::SceneObject> _rightHand, _leftHand, _root;
  const engine::Ref<WeaponEffectController> _weaponEffectsCtrl;
};
