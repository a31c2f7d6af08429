#pragma once

#include <vector>

#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/flow/data/FlowAnimation.h"

// Locomotion: the lean of a run, the stoop of a crouch and the tuck of a jump, added to an upright trunk from three
// blend trees. Whoever drives the legs says where these stand.
class LCMLayer : public BaseAnimationFlowLayer {
 public:
  engine::Vec2 moveVector;  // to his right and ahead, each within -1..1
  float moveNormalizedTime = 0, jumpNormalizedTime = 0, crouchNormalizedTime = 0;
  bool IsAim = false, IsOptic = false;  // with both, only the crouch counts, and only its shifts

  void SetMoveVector(float x, float y) { moveVector = {x, y}; }
  void SetMoveNormalizedTime(float time) { moveNormalizedTime = time; }
  void SetJumpNormalizedTime(float time) { jumpNormalizedTime = time; }
  void SetCrouchNormalizedTime(float time) { crouchNormalizedTime = time; }

  // How far he is into either; 0..1.
  void SetCrouchBlendWeight(float share) { _crouchBlendWeight = share; }
  void SetJumpBlendWeight(float share) { _jumpBlendWeight = share; }
  void SetCrouchState(bool isCrouch);  // counts only on the ground
  void SetGroundedState(bool isGrounded);
  void SetReadyState(bool isReady) { _isReady = isReady; }  // the weapon is up

  static void Describe(engine::ClassBuilder<LCMLayer>& is);

 private:
  enum class Reach { BonePositions, Arms, Legs };  // each value with those before it
  struct Sample {
    engine::Vec2 position;
    float time, multiplier;
    Reach reach;
  };

  void OnInitialize(engine::Pose& pose, const FlowRigStreamData& rig) override;
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;
  void ApplyTree(engine::Pose& pose, const FlowRigStreamData& rig, const StreamBlendTree& tree, const Sample& sample);

  engine::Vec3 _opticsPelvisLocalPosition;
  bool _leansWhileCarrying = false;  // also while his weapon is not up
  float _followSeconds = 0;          // the trunk's delay behind the move vector

  engine::Ref<CharacterAnimationFlowData> _data;
  std::vector<float> _childWeights;
  engine::Vec2 _blendPosition;
  float _crouchBlendWeight = 0, _jumpBlendWeight = 0;
  bool _isGrounded = true, _isCrouch = false, _isReady = false;
};
