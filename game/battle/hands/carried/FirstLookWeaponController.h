#pragma once

#include "game/battle/contracts/IControllerProcessor.h"
#include "game/battle/contracts/IFirstLookSkinManager.h"
#include "game/battle/hands/carried/BaseWeaponController.h"

class IShotController;

// The local player's weapons in first person. They occupy the hands whenever nothing else does.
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
  void TakeHands(HandsUser who, engine::Callback<> onFree) override;
  void TakeHandsAtOnce(HandsUser who) override;
  void ReleaseHands(HandsUser who, engine::Callback<> onWeaponUp, std::optional<float> seconds) override;
  void UpdateHands() override;
  void InitWeapon(int slotIndex, BattleWeapon& newWeapon, bool cleanDroppedWeapons) override;
  // Restores `weapon` in its slot. Then switches to the previous weapon, or else to the first usable one.
  void RestoreWeapon(BattleWeapon* weapon, bool cleanDroppedWeapons) override;
  void AttachWeaponPart(int weaponID, WeaponPartType weaponPartType) override;
  void DetachWeaponPart(int weaponID, WeaponPartType weaponPartType) override;
  BattleWeapon* ProcessReloadingData(int weaponID, int timeWhenReloadingWillBeFinished, int16_t loadedAmmo,
                                     int16_t reservedAmmo) override;
  BattleWeapon* InterruptReloading(const battle::WeaponAmmoData* interruptedReloadingWpnData) override;

  void OnSetProcessor() override { ReleaseHands(HandsUser::Item, {}, {}); }
  void OnChangeProcessor(engine::Callback<> completeChangeProcessor) override {
    TakeHands(HandsUser::Item, std::move(completeChangeProcessor));
  }
  void Abort() override {}
  bool Process() override { return false; }

  void AddWearSlots(std::vector<WearSlotsControler*>& arms) const override;

 protected:
  // The slot to select when a borrowed weapon is gone.
  virtual int SlotToReturnTo() const;
  int FirstUsableSlot() const;

  bool AreHandsTaken() const { return !_handsQueue.empty(); }
  // --- Weapon animations
  virtual void PutDown(const BattleWeapon* weapon, engine::Callback<> onDown);  // `weapon` may be null
  virtual void Raise(engine::Callback<> onUp, std::optional<float> seconds);    // raises the current weapon
  virtual void PutAside();                                                      // hides the weapons at once

 private:
  struct HandsRequest {
    HandsUser who;
    engine::Callback<> onFree;  // empty after it was called
  };
  BaseWeaponViewController* LoadWeapon(const BattleWeapon& weapon) override;
  void AddToPool(BattleWeapon& weapon, BaseWeaponViewController& view, int maxPoolCount) override;
  void Lower(const BattleWeapon* weapon);
  void OnLowered();
  void ClearHandsQueue();
  BattleWeapon* WeaponForPart(const char* operation, int weaponID, WeaponPartType weaponPartType) const;

  const engine::Ref<engine::SceneObject> _handsContainer;
  const engine::Ref<IShotController> _shotController;
  // Queue for the player's hands; the first entry has them, or waits until the weapon is lowered.
  std::vector<HandsRequest> _handsQueue;
  bool _isLowering = false;
  engine::Callback<> _onSwitched;
};
