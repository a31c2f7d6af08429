#pragma once

#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/items/EquipmentBaseInfoViewV2.h"

class Weapon;

// Tells about a weapon's part. Of a weapon that the player does not have, he can only see whether he has the part.
class WeaponPartInfoPanelV2 : public EquipmentBaseInfoViewV2 {
 public:
  void Init(const Weapon& weapon);
  // Says that the weapon has no part of this type.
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
