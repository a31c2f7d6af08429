/*
 * Combines poses: scales them by a weight, blends two of them, adds animated modifiers, and
 * computes the offset between two. Functions for whole poses are built from those for arms and
 * transforms, down to Between and WeightQuaternion for single rotations. They return new values
 * and leave their arguments unchanged. An optional mask limits the result to certain parts: masked
 * targets and item transforms become neutral, while masked finger and spine lists are removed.
 */
#include "game/animation/pose/PoseDataUtil.h"

#include <algorithm>

using namespace engine;

namespace PoseDataUtil {

namespace {

// Interpolates between two rotations. Skips the slow slerp if they are equal, as most of them are.
Quat Between(const Quat& from, const Quat& to, float factor) {
  return from == to ? from : Slerp(from, to, factor);
}

PositionAndRotationData Between(const PositionAndRotationData& from, const PositionAndRotationData& to, float factor) {
  return {Lerp(from.position, to.position, factor), Between(from.rotation, to.rotation, factor)};
}

void Weigh(PositionAndRotationData& transform, float weight) {
  transform = {transform.position * weight, WeightQuaternion(transform.rotation, weight)};
}

// `UseConstrainSettings` is left alone, so a constraint stays in use even when its offset is
// scaled to nothing.
void Weigh(PoseConstraintSettings& constraint, float weight) {
  constraint.positionOffset *= weight;
  constraint.rotationOffset = WeightQuaternion(constraint.rotationOffset, weight);
}

template <class Rotations>
void Weigh(std::optional<Rotations>& rotations, float weight) {
  // A missing list stays missing. It must not become a neutral one, because a sum treats the two
  // differently.
  if (!rotations) return;
  for (Quat& rotation : *rotations) rotation = WeightQuaternion(rotation, weight);
}

void Mask(PositionAndRotationData& transform, const PositionAndRotationUpdateMask& mask) {
  if (!mask.UpdatePosition) transform.position = {};
  if (!mask.UpdateRotation) transform.rotation = {};
}

void Mask(RuntimePoseData& pose, const PoseUpdateMask* mask) {
  // A null mask lets everything through. Collarbones and constraints have no entry here, so they
  // pass under every mask.
  if (!mask) return;
  pose.leftIKSettings = MaskIKSettings(pose.leftIKSettings, mask->leftUpdateMask);
  pose.rightIKSettings = MaskIKSettings(pose.rightIKSettings, mask->rightUpdateMask);
  Mask(pose.rightItemTransform, mask->rightItemTransformUpdateMask);
  Mask(pose.leftItemTransform, mask->leftItemTransformUpdateMask);
  // Removing the list differs from making it neutral: a blend with this pose then has no such
  // list, and a sum takes the list of the other operand.
  if (!mask->UpdateLeftHandFingersData) pose.leftHandFingersData.reset();
  if (!mask->UpdateRightHandFingersData) pose.rightHandFingersData.reset();
  if (!mask->UpdateSpineRotations) pose.spineRotations.reset();
}

// Combines fingers and spine with `join`, if both poses have them, and adds them to `result`.
template <class Join>
RuntimePoseData WithLists(const StreamPoseData& result, const RuntimePoseData& a, const RuntimePoseData& b,
                          const Join& join) {
  const auto joined = [&]<class Rotations>(const std::optional<Rotations>& x, const std::optional<Rotations>& y) {
    std::optional<Rotations> both;
    // Both lists have the same type and thus the same length, so the new array is filled
    // completely. If either is missing, the result has none, unlike a sum, which keeps the one
    // that exists.
    if (x && y) std::ranges::transform(*x, *y, both.emplace().begin(), join);
    return both;
  };
  return {result, joined(a.leftHandFingersData, b.leftHandFingersData),
          joined(a.rightHandFingersData, b.rightHandFingersData), joined(a.spineRotations, b.spineRotations)};
}

int SpineIndexOf(ModificationItemID id) {
  // Relies on the enum listing the spine parts in a row in the order of SpineRotations, from the
  // head down: Head gives 0 and Spine1 gives 4.
  return static_cast<int>(id) - static_cast<int>(ModificationItemID::Head);
}

// Pointers to a part's position and rotation in a pose. Null if the part has none.
struct PosePart {
  Vec3* position = nullptr;
  Quat* rotation = nullptr;
};
// The pointers lead into `pose` itself, so they are valid only while it exists and its spine list
// is not removed or replaced.
PosePart PartOf(RuntimePoseData& pose, ModificationItemID id) {
  using enum ModificationItemID;
  switch (id) {
    case LeftCollarbone:
      return {nullptr, &pose.leftCollarboneRotation};
    case RightCollarbone:
      return {nullptr, &pose.rightCollarboneRotation};
    case LeftEffector:
      return {&pose.leftIKSettings.effectorPosition, &pose.leftIKSettings.effectorRotation};
    case RightEffector:
      return {&pose.rightIKSettings.effectorPosition, &pose.rightIKSettings.effectorRotation};
    case LeftHint:
      // A hint is only a point, so the rotation stays null and callers have to check for that.
      return {&pose.leftIKSettings.hintPosition};
    case RightHint:
      return {&pose.rightIKSettings.hintPosition};
    case Head:
    case Neck:
    case Ribcage:
    case Spine2:
    case Spine1:
      // Creates a neutral spine if there is none, so that there is something to point to. Even a
      // caller that only reads changes the pose this way.
      if (!pose.spineRotations) pose.spineRotations.emplace();
      return {nullptr, &(*pose.spineRotations)[SpineIndexOf(id)]};
    case ItemTransform:
      return {&pose.rightItemTransform.position, &pose.rightItemTransform.rotation};
  }
  return {};
}

}  // namespace

// --- weights and blends

Quat WeightQuaternion(const Quat& rotation, float weight) {
  // Slerps from the identity, which is the neutral rotation. For a unit quaternion, w = 1 means no
  // turn, so there is nothing to scale. A weight above 1 returns the rotation unchanged, whereas
  // positions are scaled by the full factor.
  return weight >= 1 || rotation.w == 1 ? rotation : Slerp(Quat(), rotation, weight);
}

IKSettings CreateWeightIKSettings(const IKSettings& settings, float weight) {
  IKSettings weighted = settings;
  weighted.effectorPosition *= weight;
  weighted.hintPosition *= weight;
  // Must bind by reference: the loop below writes through the addresses of these names, and with a
  // copy the offsets in `weighted` would stay unscaled.
  auto& [upper, lower, end] = weighted.offsetSettings;
  for (Quat* turn : {&weighted.effectorRotation, &upper, &lower, &end}) *turn = WeightQuaternion(*turn, weight);
  Weigh(weighted.effectorConstraintSettings, weight);
  Weigh(weighted.hintConstraintSettings, weight);
  return weighted;
}

// Only the targets can be masked. The solver's offsets and the constraints pass through unchanged.
IKSettings MaskIKSettings(IKSettings settings, const IKUpdateMask& mask) {
  if (!mask.UpdateEffectorPosition) settings.effectorPosition = {};
  if (!mask.UpdateEffectorRotation) settings.effectorRotation = {};
  if (!mask.UpdateHintPosition) settings.hintPosition = {};
  return settings;
}

RuntimePoseData CreateRuntimeData(const RuntimePoseData& data, const PoseUpdateMask* mask, float weight) {
  RuntimePoseData pose = data;
  Mask(pose, mask);
  // At full weight the masked copy is already the result, which saves the work on every rotation.
  // Otherwise all parts are scaled except `rightItemConstraintSettings`, which keeps its full
  // value.
  if (weight == 1) return pose;
  pose.leftIKSettings = CreateWeightIKSettings(pose.leftIKSettings, weight);
  pose.rightIKSettings = CreateWeightIKSettings(pose.rightIKSettings, weight);
  Weigh(pose.rightItemTransform, weight);
  Weigh(pose.leftItemTransform, weight);
  pose.leftCollarboneRotation = WeightQuaternion(pose.leftCollarboneRotation, weight);
  pose.rightCollarboneRotation = WeightQuaternion(pose.rightCollarboneRotation, weight);
  Weigh(pose.leftHandFingersData, weight);
  Weigh(pose.rightHandFingersData, weight);
  Weigh(pose.spineRotations, weight);
  return pose;
}

PoseConstraintSettings BlendConstraintSettings(const PoseConstraintSettings& from, const PoseConstraintSettings& to,
                                               float factor) {
  // If only one side uses its constraint, that side is taken in full, whatever the factor: with
  // `from` unused, even a factor of 0.1 gives all of `to`. Only two constraints in use are
  // interpolated.
  if (!to.UseConstrainSettings) return from.UseConstrainSettings ? from : PoseConstraintSettings();
  if (!from.UseConstrainSettings) return to;
  const auto [position, rotation] = Between(from.Offset(), to.Offset(), factor);
  return {position, rotation, true};
}

IKSettings BlendIKSettings(const IKSettings& from, const IKSettings& to, float factor) {
  const IKOffsetSettings &a = from.offsetSettings, &b = to.offsetSettings;
  return {Lerp(from.effectorPosition, to.effectorPosition, factor),
          Lerp(from.hintPosition, to.hintPosition, factor),
          Between(from.effectorRotation, to.effectorRotation, factor),
          {Between(a.upperRotationOffset, b.upperRotationOffset, factor),
           Between(a.lowwerRotationOffset, b.lowwerRotationOffset, factor),
           Between(a.endRotationOffset, b.endRotationOffset, factor)},
          BlendConstraintSettings(from.effectorConstraintSettings, to.effectorConstraintSettings, factor),
          BlendConstraintSettings(from.hintConstraintSettings, to.hintConstraintSettings, factor)};
}

// The item constraint is not blended but comes from `to`, even at factor 0. The order of the
// operands therefore matters beyond the direction of the factor.
StreamPoseData Blend(const StreamPoseData& from, const StreamPoseData& to, float factor) {
  return {Between(from.rightItemTransform, to.rightItemTransform, factor),
          Between(from.leftItemTransform, to.leftItemTransform, factor),
          to.rightItemConstraintSettings,
          BlendIKSettings(from.leftIKSettings, to.leftIKSettings, factor),
          BlendIKSettings(from.rightIKSettings, to.rightIKSettings, factor),
          Between(from.leftCollarboneRotation, to.leftCollarboneRotation, factor),
          Between(from.rightCollarboneRotation, to.rightCollarboneRotation, factor)};
}

RuntimePoseData ProcessRuntimeBlend(const RuntimePoseData& from, const RuntimePoseData& to, float factor,
                                    const PoseUpdateMask* mask, float weight) {
  // Blend handles the part without lists; WithLists then adds fingers and spine where both poses
  // have them. The unweighted result is kept, because the loop below copies the arms' constraints
  // back from it.
  const RuntimePoseData blend =
      WithLists(Blend(from, to, factor), from, to, [=](const Quat& a, const Quat& b) { return Between(a, b, factor); });
  RuntimePoseData pose = CreateRuntimeData(blend, mask, weight);
  // `weight` does not apply to the constraints of the arms.
  for (const auto arm : {&RuntimePoseData::leftIKSettings, &RuntimePoseData::rightIKSettings}) {
    (pose.*arm).effectorConstraintSettings = (blend.*arm).effectorConstraintSettings;
    (pose.*arm).hintConstraintSettings = (blend.*arm).hintConstraintSettings;
  }
  return pose;
}

// --- modifiers

RuntimePoseData ModificationToPoseDataKey(const PoseModifierData& modifier, float time) {
  // Applied to the neutral pose, the modifier yields just its own offsets at this time.
  return AddModification({}, modifier, time);
}

RuntimePoseData AddModification(const RuntimePoseData& origin, const PoseModifierData& modifier, float time) {
  RuntimePoseData pose = origin;
  for (const ModifikationKey& key : modifier.Keys()) {
    // Keeps only the key that FindModKey returns for this part, so a second key for the same part
    // is not added on top.
    if (modifier.FindModKey(key.itemBindID) != &key) continue;
    // For a key of the head, neck or back, this gives the result a spine list even if `origin` has
    // none.
    const auto [position, rotation] = PartOf(pose, key.itemBindID);
    if (position) *position += key.positionBindCurve.GetValue(time);
    // Multiplied from the right, so the curve's angles turn the part about its own axes, after the
    // rotation it already has.
    if (rotation) *rotation = *rotation * Quat::Euler(key.rotationBindCurve.GetValue(time));
  }
  return pose;
}

ModificationItemID GetCurrentModificationID(std::string_view transformName) {
  // The index of a name is used as the enum's value, so the table must keep the enum's order:
  // "IK_LeftHint" is found at index 4 and becomes the id with value 4. A name that is not listed
  // gives Head.
  constexpr std::string_view kNames[] = {"CATRigLArmCollarbone", "CATRigRArmCollarbone", "IK_LeftEffector",
                                         "IK_RightEffector",     "IK_LeftHint",          "IK_RightHint",
                                         "CATRigHead",           "CATRigNeck",           "CATRigRibcage",
                                         "CATRigSpine2",         "CATRigSpine1"};
  const auto found = std::ranges::find(kNames, transformName);
  return found == std::end(kNames) ? ModificationItemID::Head : static_cast<ModificationItemID>(found - kNames);
}

PositionAndRotationData GetPositionAndRotationByModificatorID(ModificationItemID id, const RuntimePoseData& pose) {
  if (id == ModificationItemID::ItemTransform) return {};
  // PartOf needs a pose that it may change, since it can add a spine. The copy keeps the caller's
  // pose as it is.
  RuntimePoseData copy = pose;
  const auto [position, rotation] = PartOf(copy, id);
  return {position ? *position : Vec3(), rotation ? *rotation : Quat()};
}

// --- offsets

Quat GetRotationOffset(const Quat& target, const Quat& reference, float weight) {
  // At full weight, the result multiplied from the left onto `target` gives `reference`. About one
  // shared axis, 30 degrees for the target and 50 for the reference give 20, or 10 at weight 0.5.
  return WeightQuaternion(reference * target.Inverse(), weight);
}

PositionAndRotationData CalculateTransformOffset(const PositionAndRotationData& target,
                                                 const PositionAndRotationData& reference, float weight) {
  // The position leads from `reference` to `target`, but the rotation from `target` to
  // `reference`. Positions 3 and 1 with weight 0.5 give 1.
  return {(target.position - reference.position) * weight,
          GetRotationOffset(target.rotation, reference.rotation, weight)};
}

IKSettings CalculateIKOffset(const IKSettings& target, const IKSettings& reference, float weight) {
  // Starts as a copy of `target`, so the solver's offsets and the constraints are the target's own
  // values, neither subtracted nor weighted.
  IKSettings offset = target;
  offset.effectorPosition = (target.effectorPosition - reference.effectorPosition) * weight;
  offset.hintPosition = (target.hintPosition - reference.hintPosition) * weight;
  offset.effectorRotation = GetRotationOffset(target.effectorRotation, reference.effectorRotation, weight);
  return offset;
}

StreamPoseData CalculateInitialOffsetStreamData(const StreamPoseData& target, const StreamPoseData& reference,
                                                float weight) {
  return {CalculateTransformOffset(target.rightItemTransform, reference.rightItemTransform, weight),
          CalculateTransformOffset(target.leftItemTransform, reference.leftItemTransform, weight),
          target.rightItemConstraintSettings,
          CalculateIKOffset(target.leftIKSettings, reference.leftIKSettings, weight),
          CalculateIKOffset(target.rightIKSettings, reference.rightIKSettings, weight),
          GetRotationOffset(target.leftCollarboneRotation, reference.leftCollarboneRotation),
          GetRotationOffset(target.rightCollarboneRotation, reference.rightCollarboneRotation)};
}

RuntimePoseData CalculateInitialOffsetData(const RuntimePoseData& target, const RuntimePoseData& reference,
                                           const PoseUpdateMask* mask, float weight) {
  RuntimePoseData offset = WithLists(CalculateInitialOffsetStreamData(target, reference, weight), target, reference,
                                     [=](const Quat& a, const Quat& b) { return GetRotationOffset(a, b, weight); });
  // The mask comes last and works on the finished offset: a masked target moves nothing, and a
  // masked list is absent.
  Mask(offset, mask);
  return offset;
}

std::string LogPose(const RuntimePoseData& pose) {
  std::string spine;
  // The check for a spine is part of the loop's condition, so a pose without one prints empty
  // brackets. Fingers, collarbones and items are not logged.
  for (int i = 0; pose.spineRotations && i < kSpineCount; ++i) {
    spine += (i > 0 ? " ," : "") + (*pose.spineRotations)[i].EulerAngles().ToString();
  }
  return "LEFT_IK>" + pose.leftIKSettings.ToString() + "\nRIGHT_IK>" + pose.rightIKSettings.ToString() + "\nSPINES>[" +
         spine + "]\n";
}

}  // namespace PoseDataUtil
