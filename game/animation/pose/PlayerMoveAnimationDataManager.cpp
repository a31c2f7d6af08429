/*
 * Loads the movement data of all weapons once, on construction, and looks it up by the hash of the
 * weapon's name.
 */
#include "game/animation/pose/PlayerMoveAnimationDataManager.h"

#include "engine/base/Log.h"
#include "engine/storage/Resources.h"

using namespace engine;

PlayerMoveAnimationDataManager::PlayerMoveAnimationDataManager() {
  for (PoseModifierData* data : Resources::LoadAll<PoseModifierData>("Weapons/Move/")) {
    // `emplace` keeps the first entry if two names give the same hash.
    _moveAnimationsData.emplace(StringHash(data->Name()), data);
  }
}

PoseModifierData* PlayerMoveAnimationDataManager::GetMoveAnimationData(std::string_view weaponSystemName) const {
  // Tries the weapon's own name first, so "Default" is looked up only when that fails.
  for (const std::string_view name : {weaponSystemName, std::string_view("Default")}) {
    const auto found = _moveAnimationsData.find(StringHash(name));
    if (found != _moveAnimationsData.end()) return found->second.Get();
  }
  Log::Error("[PlayerMoveAnimationDataManager] Weapons/Move/Default cannot be read");
  return nullptr;
}
