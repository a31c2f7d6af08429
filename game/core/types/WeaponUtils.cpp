/*
 * Combines ItemRules rows with general rules for weapons: an item's own entry can replace its kill
 * sprite or add the sniper overlay.
 */
#include "game/core/types/WeaponUtils.h"

#include "game/core/types/ItemRules.h"

namespace Utils {

std::string GetFragSpriteName(std::string_view systemName) {
  const std::string& ownSprite = ItemRules::Of(systemName).fragSprite;
  return "kill_" + (ownSprite.empty() ? std::string(systemName) : ownSprite);
}

bool IsWeaponImpliesSniperOverlay(std::string_view modelName, WeaponType weaponType) {
  return weaponType == WeaponType::SNIPER_RIFLE || ItemRules::Of(modelName).hasSniperOverlay;
}

}  // namespace Utils
