#pragma once

#include "game/ui/menu/items/EquipmentBaseInfoViewV2.h"

class OpenWeaponPartsPanelV2;
class SellBlueprintsBtnV2;

// The information panel of a weapon. Compares it with the weapon in the same slot of the selected kit.
class WeaponInfoV2 : public EquipmentBaseInfoViewV2 {
 public:
  void Fill(CCItem& item) override;
  static void Describe(engine::ClassBuilder<WeaponInfoV2>& is);

 protected:
  std::vector<ItemCharacteristic> Characteristics(CCItem& item) const override;
  const CCItem* EquippedInPlaceOf(const CCItem& item) const override;

 private:
  engine::Ref<OpenWeaponPartsPanelV2> _wpnPartsPanel;
  engine::Ref<SellBlueprintsBtnV2> _sellBlueprintBtn;
};
