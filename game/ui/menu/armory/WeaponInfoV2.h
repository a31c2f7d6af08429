#pragma once

#include "game/ui/menu/items/EquipmentBaseInfoViewV2.h"

class Weapon;

// Tells about a weapon, beside the one that the selected kit has in its place.
class WeaponInfoV2 : public EquipmentBaseInfoViewV2 {
 public:
  static void Describe(engine::ClassBuilder<WeaponInfoV2>& is);

 protected:
  std::vector<ItemCharacteristic> Characteristics(CCItem& item) const override;
  const CCItem* InUseInstead(const CCItem& item) const override;
};
