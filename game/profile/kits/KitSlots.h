#pragma once

#include "game/profile/items/Booster.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/kits/BaseSlot.h"

// The slots of a loadout kit for one kind of item.
template <class T, int kSlots>
class KitSlot : public BaseSlot<T> {
 public:
  KitSlot() { this->InitSlotsDict(kSlots); }

  // Puts the item there, or empties the slot without one; answers whether that changed anything.
  bool SetSlot(int slot, T* item) {
    bool haveChanges = false;
    this->Set(slot, item, haveChanges);
    return haveChanges;
  }
  bool IsSet(const T* item) const {
    for (int slot = 1; slot <= kSlots; ++slot) {
      if (this->GetSlotItemModel(slot) == item) return true;
    }
    return false;
  }
};

using WeaponSlot = KitSlot<Weapon, 7>;
using KillStreakSlot = KitSlot<KillStreak, 3>;

class LocalGrenadeSlot : public KitSlot<Grenade, 3> {
 public:
  // Each slot whose grenades are used up takes others of the inventory.
  void EquipNotEmptyGrenades();
};

class LocalBoosterSlot : public KitSlot<Booster, 2> {
 public:
  void EquipNotEmptyBooster();
};
