#pragma once

#include "game/battle/contracts/ICharacterContainer.h"
#include "game/battle/hands/carried/FirstLookWeaponController.h"

class FigureHands;
class WeaponEffectController;

// The weapons of the local player seen over the shoulder. They are attached to the hands of the figure, which also
// animates them.
class TopDownLocalPlayerWeaponController : public FirstLookWeaponController {
 public:
  // `customShotRaycastOrigin` is the point at which shots start.
  TopDownLocalPlayerWeaponController(const ICharacterContainer& body, IShotController& shotController,
                                     WeaponEffectController& wpnEffectCtrl,
                                     engine::SceneObject& customShotRaycastOrigin, FigureHands& figure);

  int GetWeaponLayer() const override;
  void InitEffects(engine::AudioSource* audioSource) override;
  bool SwitchWeapon(uint8_t slotIndex, engine::Callback<> onSwitchFinishCallback) override;
  void HardSwitchWeapon(uint8_t slotIndex) override;

 private:
  // These do not animate the weapon, because FigureHands hides it for each action, and shows it again afterwards.
  void PutDown(const BattleWeapon*, engine::Callback<> onDown) override { onDown(); }
  void Raise(engine::Callback<> onUp, std::optional<float>) override { onUp(); }
  void PutAside() override {}

  BaseWeaponViewController* LoadWeapon(const BattleWeapon& weapon) override;
  int SlotToReturnTo() const override;

  const ICharacterContainer& _body;  // owns this object
  const engine::Ref<WeaponEffectController> _weaponEffectsCtrl;
  const engine::Ref<engine::SceneObject> _customShotRaycastOrigin;
  const engine::Ref<FigureHands> _figure;
};
