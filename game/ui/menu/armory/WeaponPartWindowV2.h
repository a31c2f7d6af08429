#pragma once

#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/items/EquipmentSelectWindowV2.h"

class EmptyCCItemView;
class Weapon;
class WeaponPart;
class WeaponPartsFilterPanelV2;

// Lists the parts of one type that fit a weapon, and previews the selected part on the model. Changes are sent to the
// server when the window closes, whatever closes it.
class WeaponPartWindowV2 : public EquipmentSelectWindowV2 {
 public:
  static void Open(Weapon& weapon, WeaponPartType type);
  const Weapon* CurrentWeapon() const { return _currentWeapon.Get(); }
  void Init(Weapon& weapon, WeaponPartType type);

  bool IsItemEquipped(const CCItem& item) const override;
  void SelectItem(Card& itemToSelect, bool firstSelection) override;
  void SelectEmptyItem();  // selects the list entry "no part"

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<WeaponPartWindowV2>& is);

 protected:
  void Fill() override;
  bool StartsWithoutItem() const override;
  void ShowModel(CCItem& item) override;
  void OnBuyBtnClicked(CCItem& item) override;
  void OnEquipBtnClicked(CCItem& item) override;
  void OnTakeOffBtnClicked() override;

 private:
  std::vector<CCItem*> Listed() const;
  void FillWithFilterData(WeaponPartType type);
  void MarkAsSeen();
  void TryOn(WeaponPart* part);
  void OnPartsChanged();

  engine::Ref<WeaponPartsFilterPanelV2> _filterPanel;
  engine::Ref<EmptyCCItemView> _emptyItem;
  engine::Ref<Weapon> _currentWeapon;
  WeaponPartType _currentPartType = WeaponPartType::NONE;
};
