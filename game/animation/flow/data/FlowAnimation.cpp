/*
 * Samples offset curves for bones and limb targets at one point in time, scales the result, and
 * merges several results into one. FlowAnimation::GetWeighted evaluates the curves at full
 * strength and passes the collected values to the output's own GetWeighted, which does the
 * scaling. Add then merges another output into an existing one, matching bones by ID.
 */
#include "game/animation/flow/data/FlowAnimation.h"

#include <algorithm>

using namespace engine;

namespace {

using FlowOutput = FlowAnimationRuntimeOutput;
// Lets loops treat the four limbs alike. Scaling and adding reach the limbs only through this
// list, so a limb left out would be neither scaled nor summed.
constexpr FlowOutput::Limb FlowOutput::*kOutputLimbs[] = {&FlowOutput::leftArm, &FlowOutput::rightArm,
                                                          &FlowOutput::leftLeg, &FlowOutput::rightLeg};

template <class Value>
void MergeByBone(std::vector<std::pair<SceletonBoneID, Value>>& into,
                 const std::vector<std::pair<SceletonBoneID, Value>>& from, auto combine) {
  for (const auto& [bone, value] : from) {
    // A bone that occurs twice in `from` is combined with itself, because its first entry is
    // already part of `into` when the second is looked up.
    const auto known = std::ranges::find(into, bone, &std::pair<SceletonBoneID, Value>::first);
    if (known == into.end()) {
      into.emplace_back(bone, value);
    } else {
      // The known value is the left operand. This matters for rotations, whose product depends on
      // the order.
      known->second = combine(known->second, value);
    }
  }
}

}  // namespace

Quat FlowCurve::TurnAt(float time, float weight) const {
  // With a weight of 0.5, a turn of 40 degrees around one axis becomes 20.
  return IsEmpty() ? Quat() : Slerp(Quat(), Quat::Euler(At(time)), weight);
}

FlowOutput FlowAnimation::GetWeighted(float weight, float time) const {
  const auto limbAt = [time](const FlowLimbKeys& keys) {
    return FlowOutput::Limb{{keys.effectorPosition.At(time), keys.effectorRotation.TurnAt(time, 1)},
                            keys.hintPosition.At(time)};
  };
  FlowOutput whole{{}, {}, limbAt(leftArm), limbAt(rightArm), limbAt(leftLeg), limbAt(rightLeg)};
  // Sampled with weight 1, because the call at the end scales everything. Passing `weight` here as
  // well would apply it twice: 0.5 would act like 0.25.
  for (const auto& [bone, curve] : boneRotationKeys) whole.rotationOutputData.emplace_back(bone, curve.TurnAt(time, 1));
  for (const auto& [bone, curve] : bonePositionKeys) whole.positionOutputData.emplace_back(bone, curve.At(time));
  return whole.GetWeighted(weight);
}

FlowOutput FlowOutput::GetWeighted(float weight) const {
  // A weight of 1.5 counts as 1 and -0.2 as 0, so offsets are neither exaggerated nor reversed.
  weight = Clamp01(weight);
  FlowOutput part = *this;
  for (auto& [bone, rotation] : part.rotationOutputData) rotation = Slerp(Quat(), rotation, weight);
  for (auto& [bone, position] : part.positionOutputData) position *= weight;
  for (const auto member : kOutputLimbs) {
    Limb& limb = part.*member;
    limb = {{limb.effector.position * weight, Slerp(Quat(), limb.effector.rotation, weight)}, limb.hint * weight};
  }
  return part;
}

void FlowOutput::Add(const FlowOutput& other) {
  MergeByBone(rotationOutputData, other.rotationOutputData, std::multiplies());
  MergeByBone(positionOutputData, other.positionOutputData, std::plus());
  for (const auto member : kOutputLimbs) {
    Limb& limb = this->*member;
    const Limb& added = other.*member;
    // Positions add up, while the added rotation is applied in the frame of the existing one.
    limb = {{limb.effector.position + added.effector.position, limb.effector.rotation * added.effector.rotation},
            limb.hint + added.hint};
  }
}

ENGINE_DESCRIBE(FlowCurve) {
  is.Fields<&FlowCurve::x, &FlowCurve::y, &FlowCurve::z>();
}
ENGINE_DESCRIBE(FlowAnimationBoneKey) {
  is.Fields<&FlowAnimationBoneKey::boneID, &FlowAnimationBoneKey::animationCurve>();
}
ENGINE_DESCRIBE(FlowLimbKeys) {
  is.Fields<&FlowLimbKeys::effectorPosition, &FlowLimbKeys::effectorRotation, &FlowLimbKeys::hintPosition>();
}
ENGINE_DESCRIBE(FlowAnimation) {
  using Self = FlowAnimation;
  is.Fields<&Self::boneRotationKeys, &Self::bonePositionKeys, &Self::leftArm, &Self::rightArm, &Self::leftLeg,
            &Self::rightLeg>();
}
ENGINE_DESCRIBE(TurnSettings) {
  is.Fields<&TurnSettings::hipsCurve, &TurnSettings::kneeAltCurve, &TurnSettings::footAltCurve>();
}
ENGINE_DESCRIBE(StandTurnSettings) {
  is.Fields<&StandTurnSettings::leftTurn, &StandTurnSettings::rightTurn>();
}
ENGINE_DESCRIBE(CharacterAnimationFlowData) {
  using Self = CharacterAnimationFlowData;
  is.Fields<&Self::crouchMoveBlendTree, &Self::aimMoveBlendTree, &Self::jumpBlendTree, &Self::standTurnSettings>();
}
