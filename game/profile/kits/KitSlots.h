#pragma once

#include <vector>

#include "game/profile/items/Booster.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Medal.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/kits/BaseSlot.h"

// Containers for the items in the slots of a kit or profile. They do not notify the servers of changes. LocalKitSlots.h
// has the containers that do, for the local player.

// Item ids in the order of the slots. 0: empty.
using ItemIds = std::vector<int>;

// The result of putting an item into a slot, or of clearing one.
template <class T>
struct SlotChange {
  bool isFound = false;  // the slot exists and accepts the item
  T* previous = nullptr;
  bool isChanged = false;
};

// Slots that look up their items in the inventory: when they are created, and each time the inventory has been loaded.
template <class T>
class KitSlot : public BaseSlot<T> {
 public:
  KitSlot(const KitSlot&) = delete;

  ItemIds GetSlotIDs() const;  // the ids that are sent to the server

 protected:
  // Creates a slot for each id.
  explicit KitSlot(const ItemIds& ids);
  // Puts the items with these ids into the slots, beginning with the first slot.
  void Assign(const ItemIds& ids);
  SlotChange<T> Put(int slot, T* item);
  int IdAt(int slot) const;  // known even before the item is loaded; 0: empty

 private:
  void OnInventoryLoaded();
};

class WeaponSlot : public KitSlot<Weapon> {
 public:
  enum SlotType { None, Main, Sidearm, Third, Fourth, Fifth, Sixth, Seventh };
  static constexpr int MAX_SLOT_COUNT = 7;

  explicit WeaponSlot(const ItemIds& ids) : KitSlot(ids) {}

  bool IsSet(const Weapon* weapon) const;
  bool AreAllWeaponEquipped() const;  // whether the three slots that every fighter needs are filled

  // Puts the weapon into the slot for its type. If the player does not own the weapon, clears that slot.
  SlotChange<Weapon> SetSlot(Weapon* weapon);
  // Clears the slot to which `weapon` belongs, even if another weapon is in it.
  SlotChange<Weapon> ResetSlot(const Weapon* weapon);
};

// Base class of the slots for grenades and boosters. Each item has a fixed slot, and stays in it when it is used up.
template <class T>
class ConsumableSlot : public KitSlot<T> {
 public:
  bool IsSet(const T* item) const;
  bool IsSet(int slot) const { return IsSet((*this)[slot]); }

  SlotChange<T> SetSlot(T* item);
  // Clears the slot to which `item` belongs, even if another item is in it.
  SlotChange<T> ResetSlot(const T* item);

 protected:
  explicit ConsumableSlot(const ItemIds& ids) : KitSlot<T>(ids) {}
};

class GrenadeSlot : public ConsumableSlot<Grenade> {
 public:
  using Slot = GrenadeSlotType;

  explicit GrenadeSlot(const ItemIds& ids) : ConsumableSlot(ids) {}

  using ConsumableSlot::IsSet;
  using ConsumableSlot::operator[];
  bool IsSet(Slot slot) const { return IsSet(static_cast<int>(slot)); }
  Grenade* operator[](Slot slot) const { return (*this)[static_cast<int>(slot)]; }
  Grenade* GetEquippedGrenade(Slot slot) const { return GetSlotItemModel(static_cast<int>(slot)); }
};

class BoosterSlot : public ConsumableSlot<Booster> {
 public:
  enum Slot { None, First, Last };

  explicit BoosterSlot(const ItemIds& ids) : ConsumableSlot(ids) {}

  Booster* GetEquippedBooster(int slot) const { return GetSlotItemModel(slot); }
};

// A killstreak can be in any slot, but only in one at a time.
class KillStreakSlot : public KitSlot<KillStreak> {
 public:
  enum Slot { None, First, Second, Last };

  explicit KillStreakSlot(const ItemIds& ids) : KitSlot(ids) {}

  bool IsSet(const KillStreak* killStreak, int slot) const;
  bool IsSet(int slot) const { return IdAt(slot) != 0; }
  int IsSet(const KillStreak* killStreak) const;  // returns the killstreak's slot, or 0

  SlotChange<KillStreak> SetSlot(KillStreak* killStreak, int slot);
  SlotChange<KillStreak> ResetSlot(const KillStreak* killStreak, int slot);
};

// The two medals of a profile.
class MedalSlot : public KitSlot<Medal> {
 public:
  using Slot = MedalSlotType;

  MedalSlot() : KitSlot({}) {}
  virtual void Init(int mID1, int mID2) { Assign({mID1, mID2}); }

  // Returns the slot's default medal if it is empty.
  Medal* operator[](Slot slot) const;
  bool IsSetToAnySlot(const Medal* medal) const;
  int GetSlotID(int slot) const override;
};

extern template class KitSlot<Weapon>;
extern template class KitSlot<Grenade>;
extern template class KitSlot<Booster>;
extern template class KitSlot<KillStreak>;
extern template class KitSlot<Medal>;
extern template class ConsumableSlot<Grenade>;
extern template class ConsumableSlot<Booster>;
