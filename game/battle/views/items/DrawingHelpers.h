#pragma once

#include <string>
#include <vector>

#include "engine/render/LodGroup.h"
#include "engine/storage/Resources.h"
#include "game/assets/RenderController.h"

// Access to the material in slot `materialIndex` of all levels of detail.
namespace LODGroupHelper {

void SetMaterial(const engine::LodGroup& group, engine::Material* material, int materialIndex);
// Calls `change` for each visual's own copy of the material.
void ChangeMaterials(const engine::LodGroup& group, int materialIndex,
                     const std::function<void(engine::Material&)>& change);
// Returns the first visual's own copy of the material. Null if there is no visual.
engine::Material* GetMaterial(const engine::LodGroup& group, int materialIndex);

}  // namespace LODGroupHelper

// Shows or hides a model, with or without levels of detail.
class LODGroupInfo {
 public:
  LODGroupInfo(engine::SceneObject& root, engine::LodGroup* group) : _root(&root), _lg(group) {}

  bool ForceMode() const { return _lg && _lg->forcedLevel == 0; }
  void SetForceMode(bool isForced) const;  // shows the finest level at any distance
  void GroupState(bool visible) const;

 private:
  engine::Ref<engine::SceneObject> _root;
  engine::Ref<engine::LodGroup> _lg;
};

// Visuals that are switched together, in the frame after `isVisible` has changed.
class RenderVisibleGroup : public engine::Component {
 public:
  bool isVisible = true;
  RenderController::Renderers renderers;

  void OnStart() override { _previousState = isVisible; }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<RenderVisibleGroup>& is);

 private:
  bool _previousState = true;
};

// Loads and applies the material that has the same name as the model.
class ModelMaterialController : public engine::Component {
 public:
  engine::Ref<RenderController> renderController;

  void Initialize(std::string modelSystemName, std::string relatedPath);  // `relatedPath` must end with a slash
  void LoadAndApplyDefaultMaterial();

  void OnDestroy() override { _request.Cancel(); }
  static void Describe(engine::ClassBuilder<ModelMaterialController>& is);

 private:
  void OnDefaultMaterialLoadingDone(engine::Material* material);

  std::string _systemName, _relatedPath;
  engine::LoadHandle _request;
};

// Loads and applies the shield's material in OnStart.
class ShieldTextureController : public engine::Component {
 public:
  engine::Ref<RenderController> renderController;

  void OnStart() override;
  void OnDestroy() override { _request.Cancel(); }
  static void Describe(engine::ClassBuilder<ShieldTextureController>& is);

 private:
  engine::LoadHandle _request;
};

namespace TextureLoadManager {

// Returns whether the user is in a battle. The connection to the battle server sets this function.
inline bool (*isUserNowInBattle)() = nullptr;
// Returns true for the textures of other fighters' models during a battle.
inline bool GetTextureLoadMode(bool isThirdLook) {
  return isThirdLook && isUserNowInBattle && isUserNowInBattle();
}

}  // namespace TextureLoadManager
