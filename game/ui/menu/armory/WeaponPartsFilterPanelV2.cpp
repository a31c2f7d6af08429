#include "game/ui/menu/armory/WeaponPartsFilterPanelV2.h"

#include "game/profile/items/Weapon.h"
#include "game/ui/menu/armory/WeaponPartsPanelV2.h"
#include "game/ui/menu/items/WeaponCharacteristics.h"

using namespace engine;

ENGINE_DESCRIBE(WeaponPartFilterButtonV2) {
  is.Base<BaseFilterButtonV2>();
  is.Fields<&WeaponPartFilterButtonV2::_partType, &WeaponPartFilterButtonV2::_equippedIco>();
}

ENGINE_DESCRIBE(WeaponPartsFilterPanelV2) {
  is.Base<BaseFilterPanelV2>();
}

void WeaponPartsFilterPanelV2::UpdateButtonsGOStates(const Weapon& weapon) {
  for (WeaponPartFilterButtonV2* tab : AllTabs<WeaponPartFilterButtonV2>()) {
    tab->SetState(WeaponPartRules::HasParts(weapon, tab->PartType()));
    tab->SetEquipped(WeaponCharacteristics::PartsOf(weapon).IsSet(tab->PartType()));
    tab->SetNewItemNotificationsCount(WeaponPartRules::CountNew(weapon, tab->PartType()));
  }
}

WeaponPartFilterButtonV2* WeaponPartsFilterPanelV2::GetTabByPartType(WeaponPartType type) const {
  const auto tabs = AllTabs<WeaponPartFilterButtonV2>();
  const auto found = std::ranges::find(tabs, type, &WeaponPartFilterButtonV2::PartType);
  return found != tabs.end() ? *found : nullptr;
}
