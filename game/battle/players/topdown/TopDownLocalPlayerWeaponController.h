#pragma once

#include "game/battle/contracts/ICharacterContainer.h"
#include "game/battle/hands/carried/FirstLookWeaponController.h"

class FigureHands;
class WeaponEffectController;

// The local player's weapons, when he is seen over his shoulder: they lie in the hands of his whole figure, which takes
// them up and puts them away.
class TopDownLocalPlayerWeaponController : public FirstLookWeaponController {
 public:
  // `customShotRaycastOrigin`: from where his shots fly to what he aims at.
  TopDownLocalPlayerWeaponController(const ICharacterContainer& body, IShotController& shotController,
                                     WeaponEffectController& wpnEffectCtrl,
                                     engine::SceneObject& customShotRaycastOrigin, FigureHands& figure);

  int GetWeaponLayer() const override;
  void InitEffects(engine::AudioSource* audioSource) override;
  bool SwitchWeapon(uint8_t slotIndex, engine::Callback<> onSwitchFinishCallback) override;
  void HardSwitchWeapon(uint8_t slotIndex) override;

 private:
  // Whatever takes his hands lowers the weapon itself, and gives it back.
  void PutDown(const BattleWeapon*, engine::Callback<> onDown) override { onDown(); }
  void Raise(engine::Callback<> onUp, std::optional<float>) override { onUp(); }
  void PutAside() override {}

  BaseWeaponViewController* LoadWeapon(const BattleWeapon& weapon) override;
  int SlotToReturnTo() const override;

  const ICharacterContainer& _body;  // of whose body this is a part
  const engine::Ref<WeaponEffectController> _weaponEffectsCtrl;
  const engine::Ref<engine::SceneObject> _customShotRaycastOrigin;
  const engine::Ref<FigureHands> _figure;
};
