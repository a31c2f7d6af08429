/*
 * Adds small curve-driven movements for moving, jumping and crouching to the incoming pose.
 * OnInitialize fetches the shared data and prepares the bones and the weight buffer, and without
 * data Process does nothing. Process eases the blend position towards `moveVector` and picks the
 * blend trees that suit the fighter's state. ApplyTree then weighs a tree's animations by that
 * position and adds their curves to bones and limb targets.
 */
#include "game/animation/flow/layers/LCMLayer.h"

#include "game/animation/flow/data/AnimationDataManager.h"

using namespace engine;

namespace {

void AddToTargets(Pose& pose, const FlowLimb& limb, const FlowLimbKeys& keys, float time, float weight) {
  if (!limb.IsWhole()) return;
  BonePose& effector = pose[limb.effector];
  effector.position += keys.effectorPosition.At(time) * weight;
  effector.rotation = effector.rotation * keys.effectorRotation.TurnAt(time, weight);
  pose[limb.hint].position += keys.hintPosition.At(time) * weight;
}

}  // namespace

void LCMLayer::SetCrouchState(bool isCrouch) {
  // A request in the air is dropped, not remembered, so it must be repeated after landing.
  if (_isGrounded) _isCrouch = isCrouch;
}

void LCMLayer::SetGroundedState(bool isGrounded) {
  _isGrounded = isGrounded;
  // Leaving the ground ends the crouch, and landing doesn't bring it back.
  _isCrouch &= isGrounded;
}

void LCMLayer::OnInitialize(Pose& pose, const FlowRigStreamData& rig) {
  _blendPosition = moveVector = {};
  _crouchBlendWeight = _jumpBlendWeight = 0;
  _data = AnimationDataManager::Instance().characterData();
  if (!_data) return;
  const auto drive = [&](SceletonBoneID id) {
    if (rig.Bone(id) >= 0) pose.Drive(rig.Bone(id), AnimatedProperty::Position);
  };
  // The hips are driven even if no animation moves them, because aiming through optics sets their
  // position.
  drive(SceletonBoneID::Hips);
  for (const StreamBlendTree* tree : {&_data->aimMoveBlendTree, &_data->jumpBlendTree, &_data->crouchMoveBlendTree}) {
    // Grows to the size of the largest tree, since ApplyTree uses this one buffer for each of
    // them: trees with 5, 9 and 7 positions need 9 entries.
    _childWeights.resize(std::max(_childWeights.size(), tree->positions().size()));
    for (const FlowAnimation& child : tree->Items()) {
      for (const FlowAnimationBoneKey& key : child.bonePositionKeys) drive(key.boneID);
    }
  }
}

void LCMLayer::Process(Pose& pose, FlowRigStreamData& rig, float deltaSeconds) {
  if (!_data) return;
  // After `_followSeconds`, about 37% of the distance to a constant `moveVector` remains, whatever
  // the frame rate. The check avoids a division by zero and makes the position follow at once.
  _blendPosition =
      _followSeconds > 0 ? Lerp(moveVector, _blendPosition, std::exp(-deltaSeconds / _followSeconds)) : moveVector;
  // The remaining weight keeps the tree running after the fighter stands up, so that the crouch
  // fades out.
  const bool crouches = _isCrouch || _crouchBlendWeight > 0;
  if (IsAim && IsOptic) {
    if (const int hips = rig.Bone(SceletonBoneID::Hips); hips >= 0) {
      // While a standing fighter aims through optics, the hips stay at a fixed position. The further the fighter
      // crouches, the more they follow the clips.
      Vec3& position = pose[hips].position;
      position = Lerp(_opticsPelvisLocalPosition, position, _crouchBlendWeight);
    }
    if (crouches) {
      // Uses the centre of the tree and bone positions only, so movement neither leans the body
      // nor shifts the hands' targets in the optics.
      ApplyTree(pose, rig, _data->crouchMoveBlendTree,
                {{}, crouchNormalizedTime, _crouchBlendWeight, Reach::BonePositions});
    }
    // Skips the aim and jump trees as well.
    return;
  }
  if (_isReady || _leansWhileCarrying) {
    ApplyTree(pose, rig, _data->aimMoveBlendTree, {_blendPosition, moveNormalizedTime, 1, Reach::Arms});
  }
  ApplyTree(pose, rig, _data->jumpBlendTree, {_blendPosition, jumpNormalizedTime, _jumpBlendWeight, Reach::Arms});
  if (crouches) {
    ApplyTree(pose, rig, _data->crouchMoveBlendTree,
              {_blendPosition, crouchNormalizedTime, _crouchBlendWeight, Reach::Legs});
  }
}

void LCMLayer::ApplyTree(Pose& pose, const FlowRigStreamData& rig, const StreamBlendTree& tree, const Sample& sample) {
  if (sample.multiplier <= 0) return;
  BlendingUtility::Cartesian2D(sample.position, tree.positions(), _childWeights);
  // If the counts differ, the surplus items or positions are ignored.
  for (size_t i = 0; i < std::min(tree.Items().size(), tree.positions().size()); ++i) {
    const FlowAnimation& child = tree.Items()[i];
    // Bone positions use the full product, rotations and limb targets the limited one. A weight of
    // 1 with a multiplier of 1.5 moves bones by 1.5 times the curve but turns them only by the
    // whole curve.
    const float whole = _childWeights[i] * sample.multiplier, share = Clamp01(whole);
    if (whole < 1e-4f) continue;
    for (const auto& [id, curve] : child.bonePositionKeys) {
      if (rig.Bone(id) >= 0) pose[rig.Bone(id)].position += curve.At(sample.time) * whole;
    }
    // Each reach includes the previous one: bone positions first, then rotations and arms, and
    // finally the legs.
    if (sample.reach == Reach::BonePositions) continue;
    for (const auto& [id, curve] : child.boneRotationKeys)
      rig.AddBoneLocalRotation(pose, id, curve.TurnAt(sample.time, share));
    AddToTargets(pose, rig.leftArm, child.leftArm, sample.time, share);
    AddToTargets(pose, rig.rightArm, child.rightArm, sample.time, share);
    if (sample.reach == Reach::Arms) continue;
    AddToTargets(pose, rig.leftLeg, child.leftLeg, sample.time, share);
    AddToTargets(pose, rig.rightLeg, child.rightLeg, sample.time, share);
  }
}

ENGINE_DESCRIBE(LCMLayer) {
  is.Base<BaseAnimationFlowLayer>();
  is.Fields<&LCMLayer::_opticsPelvisLocalPosition, &LCMLayer::_leansWhileCarrying, &LCMLayer::_followSeconds>();
}
