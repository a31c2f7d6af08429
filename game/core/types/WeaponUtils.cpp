#include "game/core/types/WeaponUtils.h"

#include "game/core/types/ItemRules.h"

namespace Utils {

std::string GetFragSpriteName(std::string_view systemName) {
  const std::string& shared = ItemRules::Of(systemName).fragSprite;
  return "kill_" + (shared.empty() ? std::string(systemName) : shared);
}

bool IsWeaponImpliesSniperOverlay(std::string_view modelName, WeaponType weaponType) {
  return weaponType == WeaponType::SNIPER_RIFLE || ItemRules::Of(modelName).hasSniperOverlay;
}

}  // namespace Utils
