#pragma once

#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/items/EquipmentBaseInfoViewV2.h"

class Weapon;

// The information panel of a weapon part. If the player does not own the weapon, the panel has no buttons, and only
// says whether the player owns the part.
class WeaponPartInfoPanelV2 : public EquipmentBaseInfoViewV2 {
 public:
  void Init(const Weapon& weapon);
  // Describes the list entry "no part". `isAnyFitted` returns whether the weapon has a part of this type.
  void FillWithoutPart(WeaponPartType type, const std::function<bool()>& isAnyFitted);
  static void Describe(engine::ClassBuilder<WeaponPartInfoPanelV2>& is);

 protected:
  std::vector<ItemCharacteristic> Characteristics(CCItem& item) const override;
  void ShowState(CCItem& item) override;

 private:
  engine::Ref<const Weapon> _currentWeapon;
  engine::Ref<engine::LocalisedText> _withoutWeapon;
  engine::Ref<engine::SceneObject> _sniperEmptyNotification;
};
