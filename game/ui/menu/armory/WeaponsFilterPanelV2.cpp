#include "game/ui/menu/armory/WeaponsFilterPanelV2.h"

#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/armory/WeaponPartsPanelV2.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "game/uikit/UpgradesNotificationsManager.h"

using namespace engine;

ENGINE_DESCRIBE(WeaponsFilterButtonV2) {
  is.Base<BaseFilterButtonV2>();
  is.Fields<&WeaponsFilterButtonV2::_wpnType>();
}

ENGINE_DESCRIBE(WeaponsFilterPanelV2) {
  is.Base<BaseFilterPanelV2>();
}

void WeaponsFilterPanelV2::UpdateButtonsGOStates(WeaponSlot::SlotType slot) {
  Owner().SetActive(slot == WeaponSlot::Main);
  for (WeaponsFilterButtonV2* tab : AllTabs<WeaponsFilterButtonV2>()) {
    const WeaponType type = tab->WpnType();
    tab->SetState(type != WeaponType::GRENADE_LAUNCHER || LocalUser::Permission().Admin);
    tab->SetNewItemNotificationsCount(
        NewlyAddedItemsManager::GetCount(
            NewlyAddedItemsManager::ItemsOf(CCItemType::WEAPON),
            [type](const CCItem& item) { return dynamic_cast<const Weapon&>(item).WeaponType == type; }) +
        WeaponPartRules::CountNew(type));
    tab->SetNewUpgradeItemNotification(UpgradesNotificationsManager::GetCountUpgrade(
        CCItemType::WEAPON,
        [type](const CCItem& item) { return dynamic_cast<const Weapon&>(item).WeaponType == type; }));
  }
}

WeaponsFilterButtonV2* WeaponsFilterPanelV2::GetTabByWeaponType(WeaponType type) const {
  const auto tabs = AllTabs<WeaponsFilterButtonV2>();
  const auto found = std::ranges::find(tabs, type, &WeaponsFilterButtonV2::WpnType);
  return found != tabs.end() ? *found : nullptr;
}
