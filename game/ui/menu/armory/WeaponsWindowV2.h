#pragma once

#include <optional>

#include "game/profile/kits/KitSlots.h"
#include "game/ui/menu/armory/KitWatch.h"
#include "game/ui/menu/items/EquipmentSelectWindowV2.h"

// This folder has the windows in which the player compares, buys, upgrades and equips items.

class WeaponsFilterPanelV2;

// Lists the weapons for one slot of the selected kit.
class WeaponsWindowV2 : public EquipmentSelectWindowV2 {
 public:
  // Shows the weapons for `slot` and selects `weapon`; if it is null, the weapon in the kit.
  static void Open(WeaponSlot::SlotType slot, Weapon* weapon = nullptr);
  void Init(WeaponSlot::SlotType slot, Weapon* weapon = nullptr);
  std::string WindowTitle() const override;

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<WeaponsWindowV2>& is);

 protected:
  void Fill() override;
  void OnBuyBtnClicked(CCItem& item) override;
  void OnUpgradeBtnClicked(CCItem& item) override;

 private:
  void FillWithFilterData(WeaponType type);
  WeaponType TypeToShow() const;

  engine::Ref<WeaponsFilterPanelV2> _filterPanel;
  WeaponSlot::SlotType _slot = WeaponSlot::Main;
  std::optional<KitWatch> _kit;
};
