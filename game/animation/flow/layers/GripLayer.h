#pragma once

#include <optional>

#include "engine/scene/HierarchyWatcher.h"
#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/rig/WeaponAnchors.h"

// Brings the left hand's target to the grip, the magazine or the bolt of the weapon that he really holds, and moves
// those parts. It rests while that weapon is out of sight.
class GripLayer : public BaseAnimationFlowLayer {
 public:
  // The rig's own, which the weapon's follows where its model offers it.
  engine::Ref<engine::SceneObject> magazine;

  // A model whose origin lies in the right fist, or none. Parts that are fitted to it later are noticed.
  void SetWeapon(engine::SceneObject* weapon);
  static void Describe(engine::ClassBuilder<GripLayer>& is);

 private:
  void OnInitialize(engine::Pose& pose, const FlowRigStreamData& rig) override;
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;
  void DisableLayer() override;
  WeaponAnchors::StandIn MagazineOf(const engine::SceneObject* weapon) const;

  engine::Ref<engine::SceneObject> _weapon;
  std::optional<WeaponAnchors> _anchors;
  std::optional<engine::HierarchyWatcher> _parts;  // of the weapon as the anchors know it

  // What it does to the hand: a shift and a turn within the weapon. When the weapon changes, the hand goes over from
  // the correction before.
  engine::Placement _correction, _correctionBefore;
  engine::Ref<engine::SceneObject> _seenWeapon;
  bool _wasSeen = false;
  float _changeLeft = 0;  // 1..0
};
