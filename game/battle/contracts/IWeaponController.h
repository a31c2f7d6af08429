#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Callback.h"

namespace engine {
class AudioSource;
class SceneObject;
}  // namespace engine
namespace battle {
struct WeaponAmmoData;
struct WeaponDC;
}  // namespace battle
class BattleWeapon;
class ColdWeapon;
class IBattle;
class IBattlePlayer;
enum class WeaponPartType : uint8_t;
enum class WeaponType : uint8_t;

// The weapons that a fighter carries, and which one is in hand. Slots count from 0, as in the protocol. Weapons of the
// kit are kept after a death; picked up ones last for one life.
class IWeaponController {
 public:
  using WeaponSlots = std::map<int, engine::Ref<BattleWeapon>>;
  using KitWeapons = std::vector<std::pair<uint8_t, battle::WeaponDC>>;

  virtual ~IWeaponController() = default;

  // --- Weapons; null if there is none
  virtual const WeaponSlots& Slots() const = 0;  // contains null for a borrowed weapon that has expired
  virtual BattleWeapon* Item(int slotIndex) const = 0;
  virtual uint8_t CurrentWeaponIndex() const = 0;
  virtual BattleWeapon* CurrentWeapon() const = 0;  // null from death to the next switch
  virtual BattleWeapon* PreviousWeapon() const = 0;
  virtual ColdWeapon* CurrentKnife() const = 0;  // the melee weapon that was last put into a slot
  virtual bool IsValid() const = 0;              // the fighter has spawned with a kit
  bool HasWeapon() const { return !Slots().empty(); }
  int SlotsCount() const { return static_cast<int>(Slots().size()); }
  bool HasSlot(int slotIndex) const { return Slots().contains(slotIndex); }
  virtual uint8_t GetFirstWeaponSlot() const = 0;
  virtual BattleWeapon* GetWeaponByType(WeaponType weaponType) const = 0;  // prefers the weapon in hand
  // How far away enemies see a shot on their radar: the square of the distance in metres.
  virtual float GetRadarDistance(WeaponType weaponType) const = 0;
  // Whether the slot's weapon has ammunition. Melee weapons count if `considerColdWeapon`.
  virtual bool CanSetWeapon(int slotIndex, bool considerColdWeapon) const = 0;
  virtual bool HasWeaponWithAmmo(bool considerColdWeapon) const = 0;
  // Whether the player may spawn with this slot's weapon in hand.
  virtual bool IsMainWpnSlotIndex(uint8_t slotIndex) const = 0;
  virtual engine::SceneObject* WeaponContainer() const = 0;  // parent object of the models
  virtual int GetWeaponLayer() const = 0;

  // --- Life cycle
  // Sets the kit for the next spawns. Null keeps the current one.
  virtual void InitWeaponInstances(IBattlePlayer& owner, const KitWeapons* weaponsDC, IBattle& battle) = 0;
  // Fills the slots with only the kit's weapons, fully loaded. None is in hand yet.
  virtual void Spawn(engine::AudioSource* audioSource) = 0;
  virtual void RestoreWeaponFromInstances() = 0;
  virtual void InitEffects(engine::AudioSource* audioSource) = 0;
  virtual void Kill() = 0;
  virtual void InstantKill() = 0;
  virtual void Hide() = 0;  // removes all models because the fighter leaves the battle

  // --- During a life
  virtual bool SwitchWeapon(uint8_t slotIndex) = 0;  // returns false and logs an error for an empty slot
  // Takes ownership of `weapon` until the next spawn. For weapons that nothing else owns.
  virtual BattleWeapon& Adopt(std::unique_ptr<BattleWeapon> weapon) = 0;
  // Creates the model and puts the weapon into the slot. Throws std::runtime_error if it has no model.
  virtual void InitWeapon(int slotIndex, BattleWeapon& newWeapon, bool cleanDroppedWeapons) = 0;
  virtual void PickupWeapon(BattleWeapon& weapon, engine::AudioSource* audioSource) = 0;
  // Puts `weapon` back into its slot, after a borrowed weapon had replaced it there. It still has its ammunition.
  virtual void RestoreWeapon(BattleWeapon* weapon, bool cleanDroppedWeapons) = 0;
  virtual bool RemoveSlot(int slotIndex) = 0;
  virtual void AttachWeaponPart(int weaponID, WeaponPartType weaponPartType) = 0;
  virtual void DetachWeaponPart(int weaponID, WeaponPartType weaponPartType) = 0;
};

// What can occupy the local player's hands instead of a weapon.
enum class HandsUser : uint8_t {
  Item,    // another IControllerProcessor: a booster or the bomb
  Device,  // a device that launches a killstreak or selects its target
  Throw,   // a grenade or a quick melee attack
};

// Additional functions of the local player's weapons.
class IFirstLookWeaponController {
 public:
  virtual ~IFirstLookWeaponController() = default;

  // Lowers the current weapon and raises the new one. `onSwitchFinishCallback` is only called if there was a weapon to
  // lower.
  virtual bool SwitchWeapon(uint8_t slotIndex, engine::Callback<> onSwitchFinishCallback) = 0;

  // --- The hands do one thing at a time, in the order of the requests. When the last user releases them, the weapon
  // that is current by then is raised.
  // Lowers the weapon. `onFree` is called when the hands are free for `who`, unless `who` has released them before.
  virtual void TakeHands(HandsUser who, engine::Callback<> onFree) = 0;
  // Takes the hands immediately, ahead of the queue and without an animation.
  virtual void TakeHandsAtOnce(HandsUser who) = 0;
  // Passes the hands on to the next user in the queue. If there is none, raises the current weapon within `seconds`
  // (empty: the weapon's own time), and then calls `onWeaponUp`.
  virtual void ReleaseHands(HandsUser who, engine::Callback<> onWeaponUp, std::optional<float> seconds) = 0;
  // Called once a frame. If the weapon cannot finish the animation that lowers it, treats it as lowered.
  virtual void UpdateHands() = 0;

  // Switches to the slot without an animation, because the server has corrected the client.
  virtual void HardSwitchWeapon(uint8_t slotIndex) = 0;
  // Applies the server's reply to a reload request. Returns the weapon that received the ammunition counts, or null.
  virtual BattleWeapon* ProcessReloadingData(int weaponID, int timeWhenReloadingWillBeFinished, int16_t loadedAmmo,
                                             int16_t reservedAmmo) = 0;
  // Ends a reload. Returns the weapon that received the server's ammunition counts, or null.
  virtual BattleWeapon* InterruptReloading(const battle::WeaponAmmoData* interruptedReloadingWpnData) = 0;
};
