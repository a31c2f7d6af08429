/*
 * Looks up a weapon's animator controller in the pool by the weapon's name, and returns null if no
 * holder with a controller is there.
 */
#include "game/battle/players/topdown/TopDownLocalPlayerAnimatorHelper.h"

#include "game/assets/pools/PoolWrapper.h"

using namespace engine;

AnimatorController* TopDownLocalPlayerAnimatorHelper::FindLoaded(const std::string& weaponSystemName) {
  PoolWrapper& pool = PoolWrapper::Instance();
  SceneObject* const holder = pool.GetFromPool(GroupKey::AnimatorAsset, weaponSystemName, true);
  if (!holder) return nullptr;
  // The holder is only borrowed to read its reference, and goes back at once so that later
  // searches find it too.
  pool.AddObjectToPool(GroupKey::AnimatorAsset, holder, weaponSystemName, true);
  const PoolAnimatorContainer* const container = holder->GetComponent<PoolAnimatorContainer>();
  return container ? container->RuntimeAnimatorController.Get() : nullptr;
}

ENGINE_DESCRIBE(PoolAnimatorContainer) {
  is.Fields<&PoolAnimatorContainer::RuntimeAnimatorController>();
}
