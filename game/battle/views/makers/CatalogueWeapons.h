#pragma once

#include <algorithm>
#include <string_view>

#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"

// Whether this is a weapon of the catalogue. Such weapons must always be usable, even if their model is missing.
inline bool IsCatalogueWeapon(std::string_view systemName) {
  return std::ranges::any_of(ShopManager::Instance().Weapons,
                             [&](const auto& weapon) { return weapon->SystemName == systemName; });
}
