#pragma once

#include <array>

#include "engine/base/Event.h"
#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/flow/data/FlowAnimation.h"
#include "game/animation/flow/layers/BonesGroupSnapshot.h"

// Animates turning on the spot: hips and feet stay in place while the trunk turns. When the trunk has turned too far,
// they follow in two steps.
class LegsBodyDampLayer : public BaseAnimationFlowLayer {
 public:
  // Whether the fighter stands still; set in every frame by the component that drives the legs.
  bool isProcessEqualizer = false;
  engine::Event<bool> StepsEvent;  // raised when a foot touches the ground; true: the second step

  bool IsStepping() const { return _isStepping; }
  static void Describe(engine::ClassBuilder<LegsBodyDampLayer>& is);

 private:
  enum Target { kLeftFoot, kLeftKnee, kRightFoot, kRightKnee, kTargetCount };

  void OnInitialize(engine::Pose& pose, const FlowRigStreamData& rig) override;
  void UpdateLayerQueued() override;
  void Advance(float deltaSeconds) override;
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;

  void Stand(const engine::Pose& pose);
  void Equalize(float facing, float deltaSeconds);
  void PlaceLegs(const engine::Pose& pose);
  const TurnSettings& Turn() const;

  engine::Quat _spineRotorRotation;  // relative to the root
  float _hipsEqaulizerSpeed = 0.1f;  // pairs of steps per second
  float _angleDiffThreshold = 25;    // degrees that the trunk can turn before the feet follow

  engine::Ref<CharacterAnimationFlowData> _data;
  BonesTranslationGroup _activeBonesGroup;
  BonesGroupSnapshot _originSnapshotGroup;  // the targets of feet and knees as if the fighter had not turned
  float _originYaw = 0, _hipsYaw = 0;       // world yaw of the feet, and current yaw of the hips
  bool _isStanding = false, _isStepping = false, _isLeftFirst = false, _firstLegEventShooted = false;
  float _equalizerProgress = 0;

  // The layer's changes to the pose. `share` fades them out when the fighter starts to move.
  struct Change {
    // For each target: its translation, and its rotation about itself.
    std::array<engine::Placement, kTargetCount> targets;
    engine::Vec3 hipsShift;
    float hipsYaw = 0;
    float share = 0;
  } _change;
};
