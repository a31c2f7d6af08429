#pragma once

#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/items/FilterTabs.h"

class Weapon;

class WeaponPartFilterButtonV2 : public BaseFilterButtonV2 {
 public:
  WeaponPartType PartType() const { return _partType; }
  void SetEquipped(bool isEquipped) { _equippedIco->SetActive(isEquipped); }
  static void Describe(engine::ClassBuilder<WeaponPartFilterButtonV2>& is);

 private:
  WeaponPartType _partType = WeaponPartType::NONE;
  engine::Ref<engine::SceneObject> _equippedIco;
};

// The tabs with the types of parts that fit a weapon.
class WeaponPartsFilterPanelV2 : public BaseFilterPanelV2 {
 public:
  void UpdateButtonsGOStates(const Weapon& weapon);
  WeaponPartFilterButtonV2* GetTabByPartType(WeaponPartType type) const;  // null if there is no such tab
  static void Describe(engine::ClassBuilder<WeaponPartsFilterPanelV2>& is);
};
