#pragma once

#include <string>

#include "game/battle/contracts/IWeaponController.h"

// This folder has the weapons that a fighter carries, their models in the fighter's hands, and their effects for other
// players.

class BaseWeaponViewController;

// The weapon slots of a fighter with a kit. The kit's weapons are created once, and keep their models across deaths.
// All other weapons are removed at the next spawn. In modes with a shop, a kit lasts for one life only: a player who
// survives a round keeps the current weapons. Subclasses load the models and return them to their pools.
class BaseWeaponController : public engine::Object, public IWeaponController {
 public:
  BaseWeaponController();
  ~BaseWeaponController() override;

  const WeaponSlots& Slots() const override { return _wpnsSlots; }
  BattleWeapon* Item(int slotIndex) const override;
  uint8_t CurrentWeaponIndex() const override { return _currentWeaponIndex; }
  BattleWeapon* CurrentWeapon() const override { return _currentWeapon.Get(); }
  BattleWeapon* PreviousWeapon() const override { return _previousWeapon.Get(); }
  ColdWeapon* CurrentKnife() const override;
  bool IsValid() const override { return _hasSpawned; }
  uint8_t GetFirstWeaponSlot() const override;
  BattleWeapon* GetWeaponByType(WeaponType weaponType) const override;
  BattleWeapon* GetWeaponByID(int weaponID) const;  // searches the current weapons first, then the kit
  float GetRadarDistance(WeaponType weaponType) const override;
  bool CanSetWeapon(int slotIndex, bool considerColdWeapon) const override;
  bool HasWeaponWithAmmo(bool considerColdWeapon) const override;
  bool IsMainWpnSlotIndex(uint8_t slotIndex) const override;

  void InitWeaponInstances(IBattlePlayer& owner, const KitWeapons* weaponsDC, IBattle& battle) override;
  void Spawn(engine::AudioSource* audioSource) override;
  void RestoreWeaponFromInstances() override;
  void Kill() override;
  void InstantKill() override;
  void Hide() override;

  bool SwitchWeapon(uint8_t slotIndex) override;
  BattleWeapon& Adopt(std::unique_ptr<BattleWeapon> weapon) override;
  void InitWeapon(int slotIndex, BattleWeapon& newWeapon, bool cleanDroppedWeapons) override;
  void PickupWeapon(BattleWeapon& weapon, engine::AudioSource* audioSource) override;
  void RestoreWeapon(BattleWeapon* weapon, bool cleanDroppedWeapons) override;
  bool RemoveSlot(int slotIndex) override { return _wpnsSlots.erase(slotIndex) > 0; }

 protected:
  // Loads the model and attaches it to the fighter's hand. Null if there is no such model.
  virtual BaseWeaponViewController* LoadWeapon(const BattleWeapon& weapon) = 0;
  // Returns the model to its pool, or destroys it if the pool has more than `maxPoolCount` of them.
  virtual void AddToPool(BattleWeapon& weapon, BaseWeaponViewController& view, int maxPoolCount) = 0;

  IBattlePlayer* Fighter() const { return _owner.Get(); }
  void ForgetPreviousWeapon() { _previousWeapon = nullptr; }
  std::string SlotsText() const;
  // Hides the model; does nothing if there is no weapon or no model.
  static void Deactivate(const BattleWeapon* weapon);

 private:
  static constexpr int kPickedModelsKept = 4;

  bool IsOfKit(int slotIndex, const BattleWeapon* weapon) const;
  void RemoveAllButKit();
  void RestoreRemainingWeapons();
  void RemoveReplacedWeapons();
  void CreateModel(BattleWeapon& weapon);
  void CleanAndAddToPool(BattleWeapon* weapon, int maxPoolCount);
  void CleanWeapons();
  void CleanWeaponInstances();
  void DeactivateModels();

  engine::Ref<IBattlePlayer> _owner;
  std::map<int, std::unique_ptr<BattleWeapon>> _wpnsSlotsSourceInstances;  // the kit's weapons
  std::vector<std::unique_ptr<BattleWeapon>> _adopted;
  WeaponSlots _wpnsSlots;
  std::vector<engine::Ref<BattleWeapon>> _pickedWpns;
  std::vector<engine::Ref<BattleWeapon>> _wpnsToClean;  // weapons that are no longer in a slot, but still have a model
  engine::Ref<BattleWeapon> _currentWeapon, _previousWeapon;
  engine::Ref<ColdWeapon> _currentKnife;
  uint8_t _currentWeaponIndex = 0;
  bool _hasSpawned = false;
  bool _buysWeapons = false, _hasNewKit = false;
};
