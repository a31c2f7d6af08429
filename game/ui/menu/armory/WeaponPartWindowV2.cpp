#include "game/ui/menu/armory/WeaponPartWindowV2.h"

#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/kits/LocalWeaponPartSlot.h"
#include "game/profile/user/Inventory.h"
#include "game/ui/menu/armory/WeaponPartInfoPanelV2.h"
#include "game/ui/menu/armory/WeaponPartsFilterPanelV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/items/WeaponCharacteristics.h"
#include "game/ui/menu/viewer/ItemShowcase.h"
#include "game/ui/menu/viewer/WeaponView3DContainer.h"
#include "game/ui/menu/widgets/SmallWidgets.h"
#include "game/uikit/NewlyAddedItemsManager.h"

using namespace engine;
using WeaponPartWindow = WeaponPartWindowV2;

ENGINE_DESCRIBE(WeaponPartWindowV2) {
  is.Base<EquipmentSelectWindowV2>();
  is.Fields<&WeaponPartWindow::_filterPanel, &WeaponPartWindow::_emptyItem>();
}

void WeaponPartWindow::Open(Weapon& weapon, WeaponPartType type) {
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  auto* const window = dynamic_cast<WeaponPartWindow*>(windows ? windows->Show(WindowType::WeaponParts) : nullptr);
  if (window) window->Init(weapon, type);
}

void WeaponPartWindow::Init(Weapon& weapon, WeaponPartType type) {
  _currentWeapon = &weapon;
  _currentPartType = type;
  Remember(nullptr);
}

void WeaponPartWindow::OnCreate() {
  _emptyItem->InitCallbacks({this, &WeaponPartWindow::SelectEmptyItem});
  _filterPanel->OnFilterHasBeenChanged.Add(this, [this](BaseFilterButtonV2& tab) {
    FillWithFilterData(dynamic_cast<WeaponPartFilterButtonV2&>(tab).PartType());
  });
}

void WeaponPartWindow::OnEnable() {
  Inventory& inventory = Inventory::Instance();
  inventory.OnWeaponPartHasBeenSetEvent.Add(this, [this](auto&&...) { OnPartsChanged(); });
  inventory.OnWeaponPartHasBeenUnsetEvent.Add(this, [this](auto&&...) { OnPartsChanged(); });
  EquipmentSelectWindowV2::OnEnable();
}

void WeaponPartWindow::OnDisable() {
  Inventory& inventory = Inventory::Instance();
  inventory.OnWeaponPartHasBeenSetEvent.RemoveReceiver(*this);
  inventory.OnWeaponPartHasBeenUnsetEvent.RemoveReceiver(*this);
  EquipmentSelectWindowV2::OnDisable();
  MarkAsSeen();
  if (_currentWeapon && _currentWeapon->IsBuyed) _currentWeapon->PartSlot().SendChangesToAjax(false);
}

void WeaponPartWindow::MarkAsSeen() {
  for (const Ref<Card>& card : ViewItems()) {
    if (card && card->ItemModel()) NewlyAddedItemsManager::OnNewItemInspected(*card->ItemModel());
  }
}

// --- the list

void WeaponPartWindow::Fill() {
  if (!_currentWeapon) return;
  FillWithFilterData(_currentPartType);
}

void WeaponPartWindow::FillWithFilterData(WeaponPartType type) {
  if (std::exchange(_currentPartType, type) != type) MarkAsSeen();
  _filterPanel->UpdateButtonsGOStates(*_currentWeapon);
  _filterPanel->SelectTypeTab(_filterPanel->GetTabByPartType(type));
  dynamic_cast<WeaponPartInfoPanelV2&>(*_infoView).Init(*_currentWeapon);
  _emptyItem->Owner().SetActive(_currentWeapon->CanDetachWpnPart(type));
  _emptyItem->SetName(Format("Gui/txtWithoutItem_{0}", type));
  _emptyItem->SetEquippedState(!WeaponCharacteristics::PartsOf(*_currentWeapon).IsSet(type));
  _emptyItem->Deselect();
  const bool isEmpty = StartsWithoutItem();
  FillItemsList(Listed(), {});
  if (isEmpty) SelectEmptyItem();
  if (WeaponView3DContainer* const viewer = _showcase->ViewerOf<WeaponView3DContainer>()) viewer->LookAtPart(type);
  ScrollToSelectedItem();
}

bool WeaponPartWindow::StartsWithoutItem() const {
  const bool isChosen = LastSelected() && dynamic_cast<WeaponPart&>(*LastSelected()).PartType == _currentPartType;
  return _currentWeapon->CanDetachWpnPart(_currentPartType) && !isChosen &&
         !WeaponCharacteristics::PartsOf(*_currentWeapon).IsSet(_currentPartType);
}

// Returns the parts of the current type, including those that come with the weapon and are not for sale.
std::vector<CCItem*> WeaponPartWindow::Listed() const {
  std::vector<CCItem*> listed;
  for (const Ref<WeaponPart>& part : _currentWeapon->PossibleParts) {
    if (part->PartType == _currentPartType && (part->IsEnabled || IsItemEquipped(*part))) listed.push_back(part.Get());
  }
  return listed;
}

bool WeaponPartWindow::IsItemEquipped(const CCItem& item) const {
  return _currentWeapon && WeaponCharacteristics::PartsOf(*_currentWeapon).IsSet(dynamic_cast<const WeaponPart&>(item));
}

void WeaponPartWindow::SelectItem(Card& itemToSelect, bool firstSelection) {
  _emptyItem->Deselect();
  EquipmentSelectWindowV2::SelectItem(itemToSelect, firstSelection);
}

void WeaponPartWindow::SelectEmptyItem() {
  DeselectItem();
  Remember(nullptr);
  _emptyItem->Select();
  dynamic_cast<WeaponPartInfoPanelV2&>(*_infoView).FillWithoutPart(_currentPartType, [this] {
    return WeaponCharacteristics::PartsOf(*_currentWeapon).IsSet(_currentPartType);
  });
  const bool isAmmo = _currentPartType == WeaponPartType::AMMO;
  if (!isAmmo || !_showcase->ShowStandardRounds(*_currentWeapon)) TryOn(nullptr);
}

// --- the model

// Shows ammunition as a model of its own, and all other parts on the weapon.
void WeaponPartWindow::ShowModel(CCItem& item) {
  auto& part = dynamic_cast<WeaponPart&>(item);
  part.PartType == WeaponPartType::AMMO ? void(_showcase->Show(part)) : TryOn(&part);
}

void WeaponPartWindow::TryOn(WeaponPart* part) {
  _showcase->Show(*_currentWeapon, part ? part->RarityType : _currentWeapon->RarityType);
  if (auto* const viewer = _showcase->ViewerOf<WeaponView3DContainer>()) viewer->TryPart(_currentPartType, part);
}

// --- the panel's buttons

void WeaponPartWindow::OnBuyBtnClicked(CCItem& item) {
  ShopManager::Instance().BuyWeaponPart(dynamic_cast<WeaponPart&>(item), *_currentWeapon);
}

void WeaponPartWindow::OnEquipBtnClicked(CCItem& item) {
  Inventory::Instance().SetWeaponPart(_currentWeapon.Get(), &dynamic_cast<WeaponPart&>(item));
}

void WeaponPartWindow::OnTakeOffBtnClicked() {
  WeaponPart* const fitted = _currentWeapon->PartSlot()[_currentPartType];
  if (fitted) Inventory::Instance().UnsetWeaponPart(_currentWeapon.Get(), fitted);
}

void WeaponPartWindow::OnPartsChanged() {
  _filterPanel->UpdateButtonsGOStates(*_currentWeapon);
  _emptyItem->SetEquippedState(!WeaponCharacteristics::PartsOf(*_currentWeapon).IsSet(_currentPartType));
  Refresh();
}
