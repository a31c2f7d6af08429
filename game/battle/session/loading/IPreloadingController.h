#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "game/assets/AssetManager.h"
#include "game/assets/pools/PoolWrapper.h"

// Puts models into the pools before a battle's map appears, so that no spawn and no change of weapon waits for one. A
// preloader says which; the loading is the same for all.
class IPreloadingController : public engine::Object {
 public:
  ~IPreloadingController() override { CleanUp(); }

  bool IsPlayerWhole = false;  // in the coming battle his figure is seen, and not only his arms

  // Calls back once, when every model is pooled or has proved to be missing; at once where there is none.
  void DoLoad(engine::Callback<> onLoadAll);
  // Gives up what is still on its way, and calls nobody back. The pools are emptied by their owner.
  void CleanUp();
  bool IsAllNecessaryItemsIsLoaded() const { return _isAllNecessaryItemsIsLoaded; }

 protected:
  struct Model {
    AssetGroupType group;
    std::string name;
    GroupKey pool;
    int copies = 1;
  };
  // Says what is needed, with Request.
  virtual void PrepareDataToLoad() = 0;
  // A model that was asked for already is left out.
  void Request(Model model);
  void RequestFirstLookWeapon(const std::string& modelName);

 private:
  void OnLoad(const Model& model, const engine::SceneObject* source);
  void UpdateLoadedState();

  std::vector<Model> _models;
  std::vector<engine::LoadHandle> _loads;
  size_t _requestCounter = 0;  // on their way
  engine::Callback<> _onLoadAll;
  bool _isAllNecessaryItemsIsLoaded = false;
};

// A copy of a loaded model goes to sleep in a pool, under the model's own name.
void PoolCopyOf(const engine::SceneObject& model, GroupKey pool);
