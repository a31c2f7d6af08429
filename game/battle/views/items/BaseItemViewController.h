#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "game/animation/states/BaseStateHandler.h"
#include "game/assets/AssetManager.h"
#include "game/core/types/BattleTeam.h"
#include "game/core/types/ItemTypes.h"

namespace engine {
class Animator;
class AudioSource;
}  // namespace engine
class FirstLookWearController;
class RenderController;
class MeshSetAsset;
class PaintsAsset;

// Shows an item that is held for one use: a booster, or the device that calls a killstreak. A component of the item's
// model.
class BaseItemViewController : public engine::Component {
 public:
  using Done = engine::Callback<>;

  std::string SystemName;
  bool IsUseRightHand = true;
  engine::Ref<RenderController> renderController;

  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }
  bool VisualState() const { return Owner().IsActiveSelf(); }
  // Shows the item. When its animation is over, calls `onComplete` and hides it.
  virtual void Launch(Done onComplete, float launchDurationSec);
  virtual void SetAudioSource(engine::AudioSource*) {}
  engine::Animator* animator() const;  // null if the fighter's body animates the item

  // --- The first-person arms that belong to the item
  void SetActiveSkin(BattleTeam enableSkinTeam, BattleTeam disableSkinTeam);
  void ApplyMaterial(SkinWearType slotType, PaintsAsset* material);
  void ApplyMesh(SkinWearType slotType, MeshSetAsset* meshSet);

  void OnCreate() override;
  void OnStart() override;
  static void Describe(engine::ClassBuilder<BaseItemViewController>& is);

 protected:
  virtual AssetGroupType MaterialGroup() const { return AssetGroupType::KillstreakMaterial; }
  // Name of the animator state that shows the item's use.
  virtual std::string_view StateHandleName() const { return {}; }
  virtual std::string GetLookFolder() const { return "thirdlook/"; }

 private:
  void OnLaunchState(StateEventType type);
  void OnLoadMaterialComplete(engine::Asset* material);
  FirstLookWearController* WearOrError() const;

  Done _onComplete;
};
