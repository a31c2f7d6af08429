#pragma once

#include <optional>

#include "engine/scene/HierarchyWatcher.h"
#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/rig/WeaponAnchors.h"

// Moves the left hand's target to the grip, magazine or bolt of the weapon that the fighter actually holds, and moves
// those parts with the hand. Inactive while the weapon is hidden.
class GripLayer : public BaseAnimationFlowLayer {
 public:
  // The object of the rig that the clips move like a magazine. The weapon's magazine follows it if the model supports
  // that.
  engine::Ref<engine::SceneObject> magazine;

  // `weapon` is a model whose origin is in the right fist, or null. Parts that are attached to the model later are
  // detected.
  void SetWeapon(engine::SceneObject* weapon);
  static void Describe(engine::ClassBuilder<GripLayer>& is);

 private:
  void OnInitialize(engine::Pose& pose, const FlowRigStreamData& rig) override;
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;
  void DisableLayer() override;
  WeaponAnchors::StandIn MagazineOf(const engine::SceneObject* weapon) const;

  engine::Ref<engine::SceneObject> _weapon;
  std::optional<WeaponAnchors> _anchors;
  std::optional<engine::HierarchyWatcher> _parts;  // watches the weapon for parts that are added or removed

  // The correction of the hand's pose in weapon space. When the weapon changes, the hand is blended from the previous
  // correction.
  engine::Placement _correction, _correctionBefore;
  engine::Ref<engine::SceneObject> _seenWeapon;
  bool _wasSeen = false;
  float _changeBlendRemaining = 0;  // remaining fraction of the blend from `_correctionBefore`, 1 to 0
};
