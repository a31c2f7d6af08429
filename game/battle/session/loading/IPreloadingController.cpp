/*
 * Loads the requested models asynchronously and puts inactive copies of them into the pools.
 * DoLoad lets the derived class fill the list of requests, then starts one load for each. Finished
 * loads arrive in OnLoad, which lowers the shared counter, and UpdateLoadedState reports
 * completion when nothing is pending.
 */
#include "game/battle/session/loading/IPreloadingController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/views/PersonModelLoader.h"

using namespace engine;

void PoolCopyOf(const SceneObject& model, GroupKey pool) {
  SceneObject& copy = SceneObject::Clone(model);
  copy.SetName(model.Name());
  copy.SetActive(false);
  PoolWrapper::Instance().AddObjectToPool(pool, &copy, true);
}

void IPreloadingController::DoLoad(Callback<> onLoadAll) {
  // Must come before the new callback is stored, because it clears the callback along with the
  // loads of an earlier run.
  CleanUp();
  _isAllNecessaryItemsIsLoaded = false;
  _onLoadAll = std::move(onLoadAll);
  PoolWrapper::Instance().Init();
  PrepareDataToLoad();
  for (const Model& model : _models) {
    const IAssetLoader* const loader = AssetManager::Instance().GetLoader(model.group);
    // A group without a loader is not counted, so completion does not wait for it.
    if (!loader) continue;
    ++_requestCounter;
    _loads.push_back(loader->LoadAsync<SceneObject>(
        model.name, {this, [this, model](SceneObject* source) { OnLoad(model, source); }}));
  }
  UpdateLoadedState();
}

void IPreloadingController::CleanUp() {
  for (LoadHandle& load : _loads) load.Cancel();
  _loads.clear();
  _models.clear();
  _requestCounter = 0;
  _onLoadAll = nullptr;
}

void IPreloadingController::Request(Model model) {
  // Pool and copies are not compared, so the first request for a model decides both.
  const auto isSame = [&](const Model& other) { return other.group == model.group && other.name == model.name; };
  if (std::ranges::none_of(_models, isSame)) _models.push_back(std::move(model));
}

void IPreloadingController::RequestFirstLookWeapon(const std::string& modelName) {
  const std::string path = PersonModelLoader::PathOfOwnWeapon(modelName, IsWholeBodyShown);
  Request({AssetGroupType::WeaponPrefab, path, GroupKey::FirstLookWeapon});
}

void IPreloadingController::OnLoad(const Model& model, const SceneObject* source) {
  // A missing or faulty model counts as done, because it must not keep the player out of the battle.
  --_requestCounter;
  if (source) {
    Log::Guard(TypeName(), [&] {
      for (int i = 0; i < model.copies; ++i) PoolCopyOf(*source, model.pool);
    });
  } else {
    Log::Error("[{0}] Cannot get GetObjectInstance asset.name:{1}", TypeName(), model.name);
  }
  UpdateLoadedState();
}

void IPreloadingController::UpdateLoadedState() {
  if (_requestCounter > 0) return;
  _isAllNecessaryItemsIsLoaded = true;
  // The member is emptied before the call, so the callback may itself start a new DoLoad.
  std::exchange(_onLoadAll, nullptr)();
}
