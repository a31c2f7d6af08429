#pragma once

#include <string>
#include <string_view>

#include "game/core/types/WeaponType.h"

// Properties of weapons from ItemRules.
namespace Utils {

// The kill feed's sprite for a weapon or grenade.
std::string GetFragSpriteName(std::string_view systemName);
bool IsWeaponImpliesSniperOverlay(std::string_view modelName, WeaponType weaponType);

}  // namespace Utils
