/*
 * Turns weapon ids or system names into model requests, which the base class collects and loads in
 * DoLoad. Game modes look their ids up in the shop catalogue only when loading starts, so Init
 * must be called before DoLoad. The tutorial requests first-person models only.
 */
#include "game/battle/session/loading/GameModePreloadingController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"

using namespace engine;

void GameModePreloadingController::Init(const std::vector<int>& weaponsIDs, int maxPlayers) {
  _weaponsIDs.insert(_weaponsIDs.end(), weaponsIDs.begin(), weaponsIDs.end());
  // The local player needs no third-person model, so a room for 10 gives 9 copies. A later call
  // replaces this number, although its ids are appended.
  _thirdPlayerCount = maxPlayers - 1;
  std::string listed;
  for (const int id : weaponsIDs) listed += Format(listed.empty() ? "{0}" : ";{0}", id);
  Log::Info("[{0}.Init] _thirdPlayerCount={1}, wpnsIDs={2}", TypeName(), _thirdPlayerCount, listed);
}

void GameModePreloadingController::PrepareDataToLoad() {
  const auto& catalogue = ShopManager::Instance().Weapons;
  for (const int id : _weaponsIDs) {
    const auto weapon = std::ranges::find_if(catalogue, [id](const auto& each) { return each->ItemID == id; });
    if (weapon == catalogue.end()) {
      Log::Error("[{0}.PrepareDataToLoad] Can't find weapon with id {1} in shop!", TypeName(), id);
      // An unknown id loses only its own models.
      continue;
    }
    const std::string& model = (*weapon)->ModelName;
    RequestFirstLookWeapon(model);
    Request({AssetGroupType::WeaponPrefab, "thirdlook/" + model, GroupKey::ThirdLookWeapon, _thirdPlayerCount});
  }
}

void TutorialPreloadingController::PrepareDataToLoad() {
  for (const std::string& name : _weaponsSystemNames) RequestFirstLookWeapon(Weapon::GetModelNameBySystemName(name));
}
