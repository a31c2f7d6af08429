/*
 * Declares the records for switching, reloading, picking up and dropping equipment. They say which
 * fighter acted, mostly by ActorID, and carry either a slot, an id or a whole item. Items stay in
 * an engine::Dictionary, so a receiver still has to decode them after the record has been read.
 * Finish times are points in time, not durations.
 */
#pragma once

#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/Messages.h"

// Events about the fighters' weapons and other equipment. Each dictionary describes an item, whose class decodes it.
// Times are battle-server time in milliseconds.
namespace battle {

struct SwitchWeaponEvent {
  static constexpr EventCode Code = EventCode::SwitchWeapon;
  uint8_t ActorID = 0;
  uint8_t WpnSlotIndexToSelect = 0;
  // A point in time: a switch that ends at 12500 has 300 ms left when the battle-server time is
  // 12200.
  std::optional<int> WhenSwitchingWillFinish;
  std::optional<WeaponAmmoData> InterruptedReloadingWpnData;
  std::optional<uint8_t> WeaponSlotToRemove;
  static void Describe(engine::ClassBuilder<SwitchWeaponEvent>& is);
};

// Names the weapon by WeaponID, not by slot as SwitchWeaponEvent does, and carries no finish time.
struct ReloadWeaponEvent {
  static constexpr EventCode Code = EventCode::ReloadWeapon;
  uint8_t ActorID = 0;
  int WeaponID = 0;
  static void Describe(engine::ClassBuilder<ReloadWeaponEvent>& is);
};

struct LaunchColdWeaponEvent {
  static constexpr EventCode Code = EventCode::LaunchColdWeapon;
  uint8_t ActorID = 0;
  bool IsQuickShot = false;
  static void Describe(engine::ClassBuilder<LaunchColdWeaponEvent>& is);
};

// Picking up a weapon can also carry ammo data for an interrupted reload, as switching can; it is
// kept apart from LoadedAmmo and ReservedAmmo.
struct PickWeaponEvent {
  static constexpr EventCode Code = EventCode::PickWeapon;
  uint8_t ActorID = 0;
  engine::Dictionary WpnData;
  std::optional<int> WhenPickingWillFinish;
  std::optional<WeaponAmmoData> InterruptedReloadingWpnData;
  // Empty means that the message gave no count, which differs from a count of 0.
  std::optional<int16_t> LoadedAmmo, ReservedAmmo;
  static void Describe(engine::ClassBuilder<PickWeaponEvent>& is);
};

struct DropWeaponEvent {
  static constexpr EventCode Code = EventCode::DropWeapon;
  uint8_t ActorID = 0;
  engine::Dictionary DropData;
  bool IsDroppedDueToWeaponReplacing = false;
  static void Describe(engine::ClassBuilder<DropWeaponEvent>& is);
};

// DropID says which dropped weapon was taken, while WpnData describes the weapon itself.
struct PickDroppedWeaponEvent {
  static constexpr EventCode Code = EventCode::PickDroppedWeapon;
  uint8_t ActorID = 0;
  uint8_t DropID = 0;
  engine::Dictionary WpnData;
  static void Describe(engine::ClassBuilder<PickDroppedWeaponEvent>& is);
};

// Sent to players who join later: the weapons on the map, and those that have been picked up.
struct DroppedPickedWeaponsStateEvent {
  static constexpr EventCode Code = EventCode::DroppedPickedWeaponsStateEvent;
  engine::Dictionary DroppedWeaponsData;
  engine::Dictionary PickedWeaponsData, PickedGrenadesData;  // by actor number, then by slot
  static void Describe(engine::ClassBuilder<DroppedPickedWeaponsStateEvent>& is);
};

struct PickGrenadeEvent {
  static constexpr EventCode Code = EventCode::PickGrenade;
  uint8_t ActorID = 0;
  uint8_t SlotIndex = 0;
  engine::Dictionary GrenadeData;
  static void Describe(engine::ClassBuilder<PickGrenadeEvent>& is);
};

struct PickWearEvent {
  static constexpr EventCode Code = EventCode::PickWear;
  uint8_t ActorID = 0;
  engine::Dictionary WearData;
  static void Describe(engine::ClassBuilder<PickWearEvent>& is);
};

}  // namespace battle
