#pragma once

#include <vector>

#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/flow/data/FlowAnimation.h"

// Bends the trunk for running, crouching and jumping. The offsets come from three blend trees, and are added to an
// upright trunk. The component that drives the legs sets the parameters.
class LCMLayer : public BaseAnimationFlowLayer {
 public:
  engine::Vec2 moveVector;  // right and forward, each -1 to 1
  float moveNormalizedTime = 0, jumpNormalizedTime = 0, crouchNormalizedTime = 0;
  // Whether the fighter aims, and whether his weapon has a sight. While he aims through a sight, the trunk does not
  // bend: crouching only lowers it.
  bool IsAim = false, IsOptic = false;

  void SetMoveVector(float x, float y) { moveVector = {x, y}; }
  void SetMoveNormalizedTime(float time) { moveNormalizedTime = time; }
  void SetJumpNormalizedTime(float time) { jumpNormalizedTime = time; }
  void SetCrouchNormalizedTime(float time) { crouchNormalizedTime = time; }

  // How far the fighter is crouched or in a jump, 0 to 1.
  void SetCrouchBlendWeight(float share) { _crouchBlendWeight = share; }
  void SetJumpBlendWeight(float share) { _jumpBlendWeight = share; }
  void SetCrouchState(bool isCrouch);  // ignored in the air
  void SetGroundedState(bool isGrounded);
  void SetReadyState(bool isReady) { _isReady = isReady; }  // whether the weapon is raised

  static void Describe(engine::ClassBuilder<LCMLayer>& is);

 private:
  enum class Reach { BonePositions, Arms, Legs };  // What a blend tree moves; each value includes those before it.
  struct Sample {
    engine::Vec2 position;
    float time, multiplier;
    Reach reach;
  };

  void OnInitialize(engine::Pose& pose, const FlowRigStreamData& rig) override;
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;
  void ApplyTree(engine::Pose& pose, const FlowRigStreamData& rig, const StreamBlendTree& tree, const Sample& sample);

  engine::Vec3 _opticsPelvisLocalPosition;
  bool _leansWhileCarrying = false;  // whether the trunk leans even if the weapon is not raised
  float _followSeconds = 0;          // delay of the trunk behind `moveVector`

  engine::Ref<CharacterAnimationFlowData> _data;
  std::vector<float> _childWeights;
  engine::Vec2 _blendPosition;
  float _crouchBlendWeight = 0, _jumpBlendWeight = 0;
  bool _isGrounded = true, _isCrouch = false, _isReady = false;
};
