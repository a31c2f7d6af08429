#include "game/ui/menu/armory/WeaponsWindowV2.h"

#include "engine/text/Localisation.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/ui/menu/armory/WeaponsFilterPanelV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/items/UpgradePopupV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;
using WeaponsWindow = WeaponsWindowV2;

ENGINE_DESCRIBE(WeaponsWindowV2) {
  is.Base<EquipmentSelectWindowV2>();
  is.Fields<&WeaponsWindow::_filterPanel>();
}

void WeaponsWindow::Open(WeaponSlot::SlotType slot, Weapon* weapon) {
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  auto* const window = dynamic_cast<WeaponsWindow*>(windows ? windows->Show(WindowType::Weapons) : nullptr);
  if (window) window->Init(slot, weapon);
}

void WeaponsWindow::Init(WeaponSlot::SlotType slot, Weapon* weapon) {
  _slot = slot;
  Remember(weapon);
}

std::string WeaponsWindow::WindowTitle() const {
  constexpr const char* kSlots[] = {"None", "Main", "Sidearm", "Third"};
  return Localisation::Translate(Format("GuiWindows/txtWindowName_Weapons_{0}", kSlots[_slot]));
}

void WeaponsWindow::OnCreate() {
  _filterPanel->OnFilterHasBeenChanged.Add(this, [this](BaseFilterButtonV2& tab) {
    FillWithFilterData(dynamic_cast<WeaponsFilterButtonV2&>(tab).WpnType());
  });
}

void WeaponsWindow::OnEnable() {
  _kit.emplace(Callback<>{this, &WeaponsWindow::Refresh});
  EquipmentSelectWindowV2::OnEnable();
  ShopManager::Instance().CheckDefaultWeaponParts(dynamic_cast<Weapon*>(LastSelected()), true);
}

void WeaponsWindow::OnDisable() {
  EquipmentSelectWindowV2::OnDisable();
  _kit.reset();
}

void WeaponsWindow::Fill() {
  FillWithFilterData(TypeToShow());
}

// The type of the weapon that the window is going to select.
WeaponType WeaponsWindow::TypeToShow() const {
  const auto* const selected = dynamic_cast<const Weapon*>(LastSelected());
  if (selected) return selected->WeaponType;
  const UserKit* const kit = _kit ? _kit->Kit() : nullptr;
  const Weapon* const inUse = kit ? kit->WeaponSlot.GetSlotItemModel(_slot) : nullptr;
  return inUse ? inUse->WeaponType : WeaponType::MACHINE_GUN;
}

void WeaponsWindow::FillWithFilterData(WeaponType type) {
  _filterPanel->UpdateButtonsGOStates(_slot);
  _filterPanel->SelectTypeTab(_filterPanel->GetTabByWeaponType(type));
  std::vector<CCItem*> listed;
  for (const auto& weapon : ShopManager::Instance().Weapons) {
    if (weapon->Slot == _slot && (_slot != WeaponSlot::Main || weapon->WeaponType == type))
      listed.push_back(weapon.get());
  }
  FillItemsList(listed, {this, [](Card& clicked) {
                           ShopManager::Instance().CheckDefaultWeaponParts(dynamic_cast<Weapon*>(clicked.ItemModel()),
                                                                           false);
                         }});
  ScrollToSelectedItem();
}

void WeaponsWindow::OnBuyBtnClicked(CCItem& item) {
  ShopManager::Instance().BuyWeapon(dynamic_cast<Weapon&>(item));
}

void WeaponsWindow::OnUpgradeBtnClicked(CCItem& item) {
  auto& weapon = dynamic_cast<Weapon&>(item);
  if (!weapon.CanBeUpgradedToNextLevel()) return;
  if (auto* const popup = PopupManagerV2::Instance().Show<UpgradePopup_WeaponV2>()) popup->Fill(weapon.Upgrade.Get());
}
