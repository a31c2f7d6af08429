#pragma once

#include <string>
#include <vector>

#include "engine/render/LodGroup.h"
#include "engine/storage/Resources.h"
#include "game/assets/RenderController.h"

// One slot's material, on all levels of detail at once.
namespace LODGroupHelper {

void SetMaterial(const engine::LodGroup& group, engine::Material* material, int materialIndex);
// Changes a copy that each visual has for itself: its shader, a number, a picture.
void ChangeMaterials(const engine::LodGroup& group, int materialIndex,
                     const std::function<void(engine::Material&)>& change);
engine::Material* GetMaterial(const engine::LodGroup& group, int materialIndex);  // the first visual's own, or null

}  // namespace LODGroupHelper

// Shows or hides a model, with or without levels of detail.
class LODGroupInfo {
 public:
  LODGroupInfo(engine::SceneObject& root, engine::LodGroup* group) : _root(&root), _lg(group) {}

  bool ForceMode() const { return _lg && _lg->forcedLevel == 0; }
  void SetForceMode(bool isForced) const;  // the finest level, whatever the distance
  void GroupState(bool visible) const;

 private:
  engine::Ref<engine::SceneObject> _root;
  engine::Ref<engine::LodGroup> _lg;
};

// Visuals that are switched as one, in the frame after `isVisible` has changed.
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

// Fetches the material that is named as the model is.
class ModelMaterialController : public engine::Component {
 public:
  engine::Ref<RenderController> renderController;

  void Initialize(std::string modelSystemName, std::string relatedPath);  // the path ends in a slash
  void LoadAndApplyDefaultMaterial();

  void OnDestroy() override { _request.Cancel(); }
  static void Describe(engine::ClassBuilder<ModelMaterialController>& is);

 private:
  void OnDefaultMaterialLoadingDone(engine::Material* material);

  std::string _systemName, _relatedPath;
  engine::LoadHandle _request;
};

// Fetches the shield's material when it starts.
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

// The connection to the battle server gives this answer.
inline bool (*isUserNowInBattle)() = nullptr;
// Whether a picture is for a model that is seen on another fighter in a battle.
inline bool GetTextureLoadMode(bool isThirdLook) {
  return isThirdLook && isUserNowInBattle && isUserNowInBattle();
}

}  // namespace TextureLoadManager
