#pragma once

#include <algorithm>
#include <string_view>

#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"

// Such a weapon gets all that it needs, also without its model.
inline bool IsCatalogueWeapon(std::string_view systemName) {
  return std::ranges::any_of(ShopManager::Instance().Weapons,
                             [&](const auto& weapon) { return weapon->SystemName == systemName; });
}
