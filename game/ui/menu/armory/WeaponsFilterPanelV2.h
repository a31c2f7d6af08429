#pragma once

#include "game/core/types/WeaponType.h"
#include "game/profile/kits/KitSlots.h"
#include "game/ui/menu/items/FilterTabs.h"

class WeaponsFilterButtonV2 : public BaseFilterButtonV2 {
 public:
  WeaponType WpnType() const { return _wpnType; }
  static void Describe(engine::ClassBuilder<WeaponsFilterButtonV2>& is);

 private:
  WeaponType _wpnType = WeaponType::NONE;
};

// The tabs with the types of main weapons. Hidden for the other slots, which have few weapons.
class WeaponsFilterPanelV2 : public BaseFilterPanelV2 {
 public:
  void UpdateButtonsGOStates(WeaponSlot::SlotType slot);
  WeaponsFilterButtonV2* GetTabByWeaponType(WeaponType type) const;  // null if there is no such tab
  static void Describe(engine::ClassBuilder<WeaponsFilterPanelV2>& is);
};
