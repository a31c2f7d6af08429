#include "game/profile/catalogue/ShopManagerUtils.h"

#include "engine/base/Log.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Grenade.h"

std::string ShopManagerUtils::GetGrenadeSystemName(int grenadeID) {
  for (const auto& grenade : ShopManager::Instance().Grenades) {
    const bool isRequested =
        grenadeID == kTutorialGrenadeID ? grenade->GrenadeType == GrenadeType::Explosive : grenade->ItemID == grenadeID;
    if (isRequested) return grenade->SystemName;
  }
  engine::Log::Error("[ShopManagerUtils.GetGrenadeSystemName] Can't find grenade with id '{0}' in shop!", grenadeID);
  return {};
}
