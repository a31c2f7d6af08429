#include "game/ui/menu/armory/WeaponPartsPanelV2.h"

#include "game/profile/items/Weapon.h"
#include "game/profile/user/Inventory.h"
#include "game/ui/menu/armory/WeaponPartWindowV2.h"
#include "game/ui/menu/items/WeaponCharacteristics.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "game/uikit/views/SmallNotificationViewV2.h"

using namespace engine;

bool WeaponPartRules::HasParts(const Weapon& weapon, WeaponPartType type) {
  return std::ranges::any_of(weapon.PossibleParts,
                             [type](const auto& part) { return part->PartType == type && part->IsEnabled; });
}

int WeaponPartRules::CountNew(const Weapon& weapon) {
  return NewlyAddedItemsManager::GetCount(
      NewlyAddedItemsManager::ItemsOf(CCItemType::WEAPON_PART),
      [&](const CCItem& item) { return weapon.IsWeaponPartSuitable(&dynamic_cast<const WeaponPart&>(item)); });
}

int WeaponPartRules::CountNew(const Weapon& weapon, WeaponPartType type) {
  return NewlyAddedItemsManager::GetCount(NewlyAddedItemsManager::ItemsOf(CCItemType::WEAPON_PART),
                                          [&](const CCItem& item) {
                                            const auto& part = dynamic_cast<const WeaponPart&>(item);
                                            return part.PartType == type && weapon.IsWeaponPartSuitable(&part);
                                          });
}

int WeaponPartRules::CountNew(WeaponType type) {
  const std::vector<Weapon*> owned = Inventory::Instance().Weapons();
  return NewlyAddedItemsManager::GetCount(
      NewlyAddedItemsManager::ItemsOf(CCItemType::WEAPON_PART), [&](const CCItem& item) {
        return std::ranges::any_of(owned, [&](const Weapon* weapon) {
          return weapon->WeaponType == type && weapon->IsWeaponPartSuitable(&dynamic_cast<const WeaponPart&>(item));
        });
      });
}

// --- OpenWeaponPartWinBtnV2

ENGINE_DESCRIBE(OpenWeaponPartWinBtnV2) {
  is.Base<CurrentWeaponPart>();
  is.Fields<&OpenWeaponPartWinBtnV2::_newItemNotificationView>();
}

void OpenWeaponPartWinBtnV2::SetNewItemNotificationCount(int count) {
  if (_newItemNotificationView) _newItemNotificationView->SetCount(count);
}

// --- OpenWeaponPartsPanelV2

ENGINE_DESCRIBE(OpenWeaponPartsPanelV2) {
  is.Methods<&OpenWeaponPartsPanelV2::OnWeaponPartBtnClicked>();
}

void OpenWeaponPartsPanelV2::Fill(Weapon& weapon) {
  _weapon = &weapon;
  const WeaponPartSlot& fitted = WeaponCharacteristics::PartsOf(weapon);
  bool hasAny = false;
  for (OpenWeaponPartWinBtnV2* button : Owner().GetComponentsInChildren<OpenWeaponPartWinBtnV2>(true)) {
    const WeaponPartType type = button->PartType;
    const bool isShown = WeaponPartRules::HasParts(weapon, type);
    hasAny |= isShown;
    button->SetActiveState(isShown);
    if (!isShown) continue;
    button->SetCurrentWeaponPartState(CurrentWeaponPartState::NotEmpty, fitted[type]);
    button->SetNewItemNotificationCount(WeaponPartRules::CountNew(weapon, type));
  }
  Owner().SetActive(hasAny);
}

void OpenWeaponPartsPanelV2::OnWeaponPartBtnClicked(WeaponPartType type) {
  if (_weapon) WeaponPartWindowV2::Open(*_weapon, type);
}
