#pragma once

#include <array>

#include "engine/base/Event.h"
#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/flow/data/FlowAnimation.h"
#include "game/animation/flow/layers/BonesGroupSnapshot.h"

// Turning on the spot. Hips and feet stay as they stand while his trunk turns; when it has turned too far, they follow
// in two steps.
class LegsBodyDampLayer : public BaseAnimationFlowLayer {
 public:
  bool isProcessEqualizer = false;  // the fighter stands; whoever drives the legs says so in each frame
  engine::Event<bool> StepsEvent;   // a foot has come down; whether it is the second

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

  engine::Quat _spineRotorRotation;  // within the root
  float _hipsEqaulizerSpeed = 0.1f;  // pairs of steps a second
  float _angleDiffThreshold = 25;    // degrees

  engine::Ref<CharacterAnimationFlowData> _data;
  BonesTranslationGroup _activeBonesGroup;
  BonesGroupSnapshot _originSnapshotGroup;  // the targets, had he not turned
  float _originYaw = 0, _hipsYaw = 0;       // in the world: where the feet stand, and where the hips have come to
  bool _hasStance = false, _isStepping = false, _isLeftFirst = false, _firstLegEventShooted = false;
  float _equalizerProgress = 0;

  // What it does to the pose. When he sets off, that fades.
  struct Change {
    std::array<engine::Placement, kTargetCount> targets;  // a shift, and a turn around the target itself
    engine::Vec3 hipsShift;
    float hipsYaw = 0;
    float share = 0;
  } _change;
};
