/*
 * Lets code that expects a weapon controller run for a spectator without special cases. Queries
 * return null, zero, false or an empty slot container, and nearly all commands do nothing. The
 * exceptions are IsValid, which reports true, and Adopt, which throws. The object has no changing
 * state, so its methods can be called in any order.
 */
#pragma once

#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/weapons/BattleWeapon.h"

// The weapon controller of a spectator, who has no weapons.
class FirstLookWeaponsControllerForSpectating : public engine::Object, public IWeaponController {
 public:
  const WeaponSlots& Slots() const override { return _none; }
  BattleWeapon* Item(int) const override { return nullptr; }
  uint8_t CurrentWeaponIndex() const override { return 0; }
  BattleWeapon* CurrentWeapon() const override { return nullptr; }
  BattleWeapon* PreviousWeapon() const override { return nullptr; }
  ColdWeapon* CurrentKnife() const override { return nullptr; }
  bool IsValid() const override { return true; }
  // Zero is only a placeholder and does not mean that slot 0 is filled: Item(0) is null as well.
  uint8_t GetFirstWeaponSlot() const override { return 0; }
  BattleWeapon* GetWeaponByType(WeaponType) const override { return nullptr; }
  float GetRadarDistance(WeaponType) const override { return 0; }
  bool CanSetWeapon(int, bool) const override { return false; }
  bool HasWeaponWithAmmo(bool) const override { return false; }
  bool IsMainWpnSlotIndex(uint8_t) const override { return false; }
  engine::SceneObject* WeaponContainer() const override { return nullptr; }
  int GetWeaponLayer() const override { return 0; }

  void InitWeaponInstances(IBattlePlayer&, const KitWeapons*, IBattle&) override {}
  void Spawn(engine::AudioSource*) override {}
  void RestoreWeaponFromInstances() override {}
  void InitEffects(engine::AudioSource*) override {}
  void Kill() override {}
  void InstantKill() override {}
  void Hide() override {}

  bool SwitchWeapon(uint8_t) override { return false; }
  // The result is a reference, so there is no empty value to return. The weapon passed in is
  // destroyed with its unique_ptr.
  BattleWeapon& Adopt(std::unique_ptr<BattleWeapon>) override { throw std::logic_error("A spectator has no weapons"); }
  void InitWeapon(int, BattleWeapon&, bool) override {}
  void PickupWeapon(BattleWeapon&, engine::AudioSource*) override {}
  void RestoreWeapon(BattleWeapon*, bool) override {}
  bool RemoveSlot(int) override { return false; }
  void AttachWeaponPart(int, WeaponPartType) override {}
  void DetachWeaponPart(int, WeaponPartType) override {}

 private:
  // Slots returns a reference, so the empty container has to live as long as the controller.
  const WeaponSlots _none;
};
