#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "game/assets/AssetManager.h"
#include "game/assets/pools/PoolWrapper.h"

// Fills the pools with models before a battle's map appears, so that no spawn or weapon change has to wait. Derived
// classes list the models.
class IPreloadingController : public engine::Object {
 public:
  ~IPreloadingController() override { CleanUp(); }

  bool IsWholeBodyShown = false;  // the coming battle shows the player's whole body, not only the arms

  // Calls `onLoadAll` when all models have been loaded. Models that cannot be loaded are skipped. If there are no
  // models to load, `onLoadAll` is called before this function returns.
  void DoLoad(engine::Callback<> onLoadAll);
  // Cancels pending loads without calling `onLoadAll`. Does not empty the pools.
  void CleanUp();
  bool IsAllNecessaryItemsIsLoaded() const { return _isAllNecessaryItemsIsLoaded; }

 protected:
  struct Model {
    AssetGroupType group;
    std::string name;
    GroupKey pool;
    int copies = 1;
  };
  // Calls Request for each model that is needed.
  virtual void PrepareDataToLoad() = 0;
  // Ignores a model that was requested already.
  void Request(Model model);
  void RequestFirstLookWeapon(const std::string& modelName);

 private:
  void OnLoad(const Model& model, const engine::SceneObject* source);
  void UpdateLoadedState();

  std::vector<Model> _models;
  std::vector<engine::LoadHandle> _loads;
  size_t _requestCounter = 0;  // pending loads
  engine::Callback<> _onLoadAll;
  bool _isAllNecessaryItemsIsLoaded = false;
};

// Adds an inactive copy of the model to a pool, under the model's own name.
void PoolCopyOf(const engine::SceneObject& model, GroupKey pool);
