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

// The weapons that one fighter carries, and which of them is in hand. Slots count from 0, as the server numbers them.
// Those of his kit outlive his deaths; what he picks up lasts for one life.
class IWeaponController {
 public:
  using WeaponSlots = std::map<int, engine::Ref<BattleWeapon>>;
  using KitWeapons = std::vector<std::pair<uint8_t, battle::WeaponDC>>;

  virtual ~IWeaponController() = default;

  // --- what he has. Null where there is none.
  virtual const WeaponSlots& Slots() const = 0;  // a borrowed weapon that has ended reads as null
  virtual BattleWeapon* Item(int slotIndex) const = 0;
  virtual uint8_t CurrentWeaponIndex() const = 0;
  virtual BattleWeapon* CurrentWeapon() const = 0;  // none from his death to the next switch
  virtual BattleWeapon* PreviousWeapon() const = 0;
  virtual ColdWeapon* CurrentKnife() const = 0;  // the last blade that came into a slot
  virtual bool IsValid() const = 0;              // the fighter has spawned with a kit
  bool HasWeapon() const { return !Slots().empty(); }
  int SlotsCount() const { return static_cast<int>(Slots().size()); }
  bool HasSlot(int slotIndex) const { return Slots().contains(slotIndex); }
  virtual uint8_t GetFirstWeaponSlot() const = 0;
  virtual BattleWeapon* GetWeaponByType(WeaponType weaponType) const = 0;  // the one in hand first
  virtual float GetRadarDistance(WeaponType weaponType) const = 0;         // squared
  // Whether the slot's weapon has rounds, or is a blade where those count.
  virtual bool CanSetWeapon(int slotIndex, bool considerColdWeapon) const = 0;
  virtual bool HasWeaponWithAmmo(bool considerColdWeapon) const = 0;
  // Whether he may begin his next life with this slot in hand.
  virtual bool IsMainWpnSlotIndex(uint8_t slotIndex) const = 0;
  virtual engine::SceneObject* WeaponContainer() const = 0;  // the models hang below it
  virtual int GetWeaponLayer() const = 0;

  // --- his lives
  // The kit of his next spawns. Null keeps the one that he has.
  virtual void InitWeaponInstances(IBattlePlayer& owner, const KitWeapons* weaponsDC, IBattle& battle) = 0;
  // The kit's weapons, full, and nothing else. None is in hand yet.
  virtual void Spawn(engine::AudioSource* audioSource) = 0;
  virtual void RestoreWeaponFromInstances() = 0;
  virtual void InitEffects(engine::AudioSource* audioSource) = 0;
  virtual void Kill() = 0;
  virtual void InstantKill() = 0;
  virtual void Hide() = 0;  // the fighter leaves the battle, and all models go

  // --- during a life
  virtual bool SwitchWeapon(uint8_t slotIndex) = 0;  // false, with an error, for an empty slot
  // Keeps a weapon that has no other owner, until his next spawn.
  virtual BattleWeapon& Adopt(std::unique_ptr<BattleWeapon> weapon) = 0;
  // Gives it a model and puts it into the slot. std::runtime_error without a model.
  virtual void InitWeapon(int slotIndex, BattleWeapon& newWeapon, bool cleanDroppedWeapons) = 0;
  virtual void PickupWeapon(BattleWeapon& weapon, engine::AudioSource* audioSource) = 0;
  // Gives a borrowed slot back to its weapon, with the rounds that it had.
  virtual void RestoreWeapon(BattleWeapon* weapon, bool cleanDroppedWeapons) = 0;
  virtual bool RemoveSlot(int slotIndex) = 0;
  virtual void AttachWeaponPart(int weaponID, WeaponPartType weaponPartType) = 0;
  virtual void DetachWeaponPart(int weaponID, WeaponPartType weaponPartType) = 0;
};

// What needs the local player's hands in place of his weapon.
enum class HandsUser : uint8_t {
  Item,    // another IControllerProcessor: a booster, or the bomb
  Device,  // by which he launches a killstreak, or looks for its place
  Throw,   // a grenade, or a quick stroke of the blade
};

// What the local player's weapons can do besides.
class IFirstLookWeaponController {
 public:
  virtual ~IFirstLookWeaponController() = default;

  // Lowers the one and raises the other. The callback hears of that only where there was one to lower.
  virtual bool SwitchWeapon(uint8_t slotIndex, engine::Callback<> onSwitchFinishCallback) = 0;

  // --- His hands do one thing at a time, in the order in which they are asked for; and whatever weapon he has by then
  // comes up when the last one lets go.
  // Lowers the weapon. The callback comes when his hands are free for this one, unless it has let go before.
  virtual void TakeHands(HandsUser who, engine::Callback<> onFree) = 0;
  // Without waiting for anybody, or for the weapon's movement.
  virtual void TakeHandsAtOnce(HandsUser who) = 0;
  // The callback comes when the weapon is up. It takes so long, or its own time.
  virtual void LetGoOfHands(HandsUser who, engine::Callback<> onWeaponUp, std::optional<float> seconds) = 0;
  // Once a frame: whatever has kept a weapon from going down, nobody waits for ever.
  virtual void UpdateHands() = 0;

  // The server's correction, without any animation.
  virtual void HardSwitchWeapon(uint8_t slotIndex) = 0;
  // Both answer with the weapon that took the server's counts, or null.
  virtual BattleWeapon* ProcessReloadingData(int weaponID, int timeWhenReloadingWillBeFinished, int16_t loadedAmmo,
                                             int16_t reservedAmmo) = 0;
  virtual BattleWeapon* InterruptReloading(const battle::WeaponAmmoData* interruptedReloadingWpnData) = 0;
};
