/*
 * Loads the first-person model of a single weapon on demand and puts a copy into the pool.
 * RequestPick records the request and starts the load, and OnCompleted pools the result and
 * notifies the listener. RequestPick does not look into the pool, so callers ask IsNeedRequest
 * first.
 */
#include "game/battle/session/loading/LocalPlayerPickWeaponRequestController.h"

#include "game/animation/weapon/Holds.h"
#include "game/battle/session/loading/IPreloadingController.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"

using namespace engine;

bool LocalPlayerPickWeaponRequestController::IsNeedRequest(const std::string& modelName) {
  return PoolWrapper::Instance().CountInPool(GroupKey::FirstLookWeapon, modelName) == 0;
}

void LocalPlayerPickWeaponRequestController::RequestPick(int dropID, const std::string& modelName,
                                                         bool isWholeBodyShown) {
  const PickWeaponModelRequest request{dropID, PersonModelLoader::PathOfOwnWeapon(modelName, isWholeBodyShown)};
  _currentRequest = request;
  // Holds its own copy of the request, because a later pick may replace _currentRequest before the
  // load ends.
  const auto load = [this, request] {
    AssetManager::Instance()
        .GetLoader(AssetGroupType::WeaponPrefab)
        ->LoadAsync<SceneObject>(request.Path,
                                 {this, [this, request](SceneObject* model) { OnCompleted(request, model); }});
  };
  // When only the arms are shown, they are loaded first and the model follows in their callback.
  isWholeBodyShown ? load() : Holds::PreloadArms(modelName, {this, load});
}

void LocalPlayerPickWeaponRequestController::OnCompleted(const PickWeaponModelRequest& request,
                                                         const SceneObject* model) {
  if (model) {
    PoolCopyOf(*model, GroupKey::FirstLookWeapon);
  } else {
    ExceptionAnalytic::Instance().AddException("[PickWeaponModelRequest.OnCompleted] Model is missing! Path={0}",
                                               request.Path);
  }
  // If drop 7 is requested and then drop 9, the model of 7 is pooled but does not complete the
  // request for 9.
  if (!IsRequested(request.DropID)) return;
  _currentRequest->IsDone = true;
  std::exchange(OnCompletePickRequest, nullptr)(request.DropID);
}
