#pragma once

#include "game/battle/contracts/IControllerProcessor.h"
#include "game/battle/contracts/IFirstLookSkinManager.h"
#include "game/battle/hands/carried/BaseWeaponController.h"

class IShotController;

// The local player's weapons, seen through his own eyes. They have his hands whenever nothing else has.
class FirstLookWeaponController : public BaseWeaponController,
                                  public IFirstLookWeaponController,
                                  public IControllerProcessor,
                                  public IFirstLookSkinManager {
 public:
  FirstLookWeaponController(engine::SceneObject& handsContainer, IShotController& shotController);

  engine::SceneObject* WeaponContainer() const override { return _handsContainer.Get(); }
  int GetWeaponLayer() const override;
  void InitEffects(engine::AudioSource* audioSource) override;
  void Kill() override;
  void InstantKill() override;

  bool SwitchWeapon(uint8_t slotIndex) override { return SwitchWeapon(slotIndex, nullptr); }
  bool SwitchWeapon(uint8_t slotIndex, engine::Callback<> onSwitchFinishCallback) override;
  void HardSwitchWeapon(uint8_t slotIndex) override;
  void InitWeapon(int slotIndex, BattleWeapon& newWeapon, bool cleanDroppedWeapons) override;
  // And draws the weapon that he had before, or else the first that is of use.
  void RestoreWeapon(BattleWeapon* weapon, bool cleanDroppedWeapons) override;
  void AttachWeaponPart(int weaponID, WeaponPartType weaponPartType) override;
  void DetachWeaponPart(int weaponID, WeaponPartType weaponPartType) override;
  BattleWeapon* ProcessReloadingData(int weaponID, int timeWhenReloadingWillBeFinished, int16_t loadedAmmo,
                                     int16_t reservedAmmo) override;
  BattleWeapon* InterruptReloading(const battle::WeaponAmmoData* interruptedReloadingWpnData) override;

  void OnSetProcessor() override { ShowCurrentWeapon(nullptr); }
  void OnChangeProcessor(engine::Callback<> completeChangeProcessor) override;
  void Abort() override {}
  bool Process() override { return false; }

  void AddWearSlots(std::vector<WearSlotsControler*>& arms) const override;

 protected:
  // In hand when a borrowed weapon has gone.
  virtual int SlotToReturnTo() const;
  int FirstUsefulSlot() const;

 private:
  BaseWeaponViewController* LoadWeapon(const BattleWeapon& weapon) override;
  void AddToPool(BattleWeapon& weapon, BaseWeaponViewController& view, int maxPoolCount) override;
  void ShowCurrentWeapon(engine::Callback<> onShown);
  BattleWeapon* WeaponForPart(const char* operation, int weaponID, WeaponPartType weaponPartType) const;

  const engine::Ref<engine::SceneObject> _handsContainer;
  const engine::Ref<IShotController> _shotController;
};
