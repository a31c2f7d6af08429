/*
 * Implements sums, differences, log texts and field descriptions of the pose records. The
 * operators work member by member, and each larger record leaves its nested records to their own
 * operators, from the whole pose down to single constraints. Rotations are combined by
 * multiplication, so the order of the operands matters. Results are built with braces in the order
 * of declaration: whoever reorders members in the header must reorder them here, because two
 * swapped positions would still compile.
 */
#include "game/animation/pose/PoseData.h"

#include "engine/base/Format.h"

using namespace engine;

namespace {

// Returns the rotation t for which b * t equals a. About one shared axis, 50 degrees for a and 20
// for b give 30.
Quat TurnFrom(const Quat& a, const Quat& b) {
  return b.Inverse() * a;
}

template <class Rotations>
std::optional<Rotations> Joined(const std::optional<Rotations>& a, const std::optional<Rotations>& b,
                                Quat (*join)(const Quat&, const Quat&)) {
  // If one list is missing, the other is returned as it is, without `join`. In a difference, this
  // means that the only list present is not inverted, whichever operand it comes from. If both are
  // missing, so is the result.
  if (!a || !b) return a ? a : b;
  Rotations joined;
  for (size_t i = 0; i < joined.size(); ++i) joined[i] = join((*a)[i], (*b)[i]);
  return joined;
}

}  // namespace

PoseConstraintSettings PoseConstraintSettings::operator+(const PoseConstraintSettings& b) const {
  // b's rotation stands on the right, so it turns about axes that a's rotation has already turned.
  // The constraint is in use if either operand uses it.
  return {positionOffset + b.positionOffset, rotationOffset * b.rotationOffset,
          UseConstrainSettings || b.UseConstrainSettings};
}
PoseConstraintSettings PoseConstraintSettings::operator-(const PoseConstraintSettings& b) const {
  // With positions 3 in a and 5 in b, the result is 2. The flag is joined as in a sum: subtracting
  // never switches a constraint off.
  return {b.positionOffset - positionOffset, TurnFrom(rotationOffset, b.rotationOffset),
          UseConstrainSettings || b.UseConstrainSettings};
}

IKOffsetSettings IKOffsetSettings::operator+(const IKOffsetSettings& b) const {
  return {upperRotationOffset * b.upperRotationOffset, lowwerRotationOffset * b.lowwerRotationOffset,
          endRotationOffset * b.endRotationOffset};
}
IKOffsetSettings IKOffsetSettings::operator-(const IKOffsetSettings& b) const {
  return {TurnFrom(upperRotationOffset, b.upperRotationOffset), TurnFrom(lowwerRotationOffset, b.lowwerRotationOffset),
          TurnFrom(endRotationOffset, b.endRotationOffset)};
}

IKSettings IKSettings::operator+(const IKSettings& b) const {
  return {effectorPosition + b.effectorPosition,
          hintPosition + b.hintPosition,
          effectorRotation * b.effectorRotation,
          offsetSettings + b.offsetSettings,
          effectorConstraintSettings + b.effectorConstraintSettings,
          hintConstraintSettings + b.hintConstraintSettings};
}
IKSettings IKSettings::operator-(const IKSettings& b) const {
  // Plain positions are written as b minus a, but the nested records as a - b, because their own
  // operators already reverse the positions. Swapping their operands here would reverse them
  // twice.
  return {b.effectorPosition - effectorPosition,
          b.hintPosition - hintPosition,
          TurnFrom(effectorRotation, b.effectorRotation),
          offsetSettings - b.offsetSettings,
          effectorConstraintSettings - b.effectorConstraintSettings,
          hintConstraintSettings - b.hintConstraintSettings};
}

StreamPoseData StreamPoseData::operator+(const StreamPoseData& b) const {
  // The empty braces fill the place of `rightItemConstraintSettings`, the third member. Without
  // them, the arms' settings would land in the wrong members.
  return {rightItemTransform + b.rightItemTransform,
          leftItemTransform + b.leftItemTransform,
          {},
          leftIKSettings + b.leftIKSettings,
          rightIKSettings + b.rightIKSettings,
          leftCollarboneRotation * b.leftCollarboneRotation,
          rightCollarboneRotation * b.rightCollarboneRotation};
}
StreamPoseData StreamPoseData::operator-(const StreamPoseData& b) const {
  return {rightItemTransform - b.rightItemTransform,
          leftItemTransform - b.leftItemTransform,
          {},
          leftIKSettings - b.leftIKSettings,
          rightIKSettings - b.rightIKSettings,
          TurnFrom(leftCollarboneRotation, b.leftCollarboneRotation),
          TurnFrom(rightCollarboneRotation, b.rightCollarboneRotation)};
}

// Keeps the item constraint of the left operand, so that an item stays attached to the left hand, whatever pose is
// added.
RuntimePoseData RuntimePoseData::operator+(const RuntimePoseData& b) const {
  // An added finger rotation is multiplied from the left and so turns about the axes of the parent
  // bone. The spine below uses the opposite order and turns about the bone's own axes.
  const auto inParent = [](const Quat& own, const Quat& added) { return added * own; };
  RuntimePoseData sum{StreamPoseData::operator+(b), Joined(leftHandFingersData, b.leftHandFingersData, inParent),
                      Joined(rightHandFingersData, b.rightHandFingersData, inParent),
                      Joined(spineRotations, b.spineRotations, [](const Quat& x, const Quat& y) { return x * y; })};
  // Has to be set after the sum, because the base operator returns the default here.
  sum.rightItemConstraintSettings = rightItemConstraintSettings;
  return sum;
}
// Where both operands have a spine, b + (a - b) gives a's spine again, since b * (b.Inverse() * a)
// is a. The same holds for the collarbones.
RuntimePoseData RuntimePoseData::operator-(const RuntimePoseData& b) const {
  return {StreamPoseData::operator-(b), Joined(leftHandFingersData, b.leftHandFingersData, &TurnFrom),
          Joined(rightHandFingersData, b.rightHandFingersData, &TurnFrom),
          Joined(spineRotations, b.spineRotations, &TurnFrom)};
}

std::string PoseConstraintSettings::ToString() const {
  // Rotations are logged as Euler angles, which are easier to read than the four components of a
  // quaternion.
  return Format("positionOffset {0}, rotationOffset {1}, useConstrainSettings {2}", positionOffset,
                rotationOffset.EulerAngles(), UseConstrainSettings);
}

std::string IKOffsetSettings::ToString() const {
  return Format("upperRotationOffset {0}, lowwerRotationOffset {1}, endRotationOffset {2}",
                upperRotationOffset.EulerAngles(), lowwerRotationOffset.EulerAngles(), endRotationOffset.EulerAngles());
}

std::string IKSettings::ToString() const {
  // The hint's constraint is not part of the text, so settings that differ only there look the
  // same in a log.
  return Format(
      "effectorPosition {0}, effectorRotation {1}, hintPosition {2} offsetSettings[{3}], "
      "effectorConstraintSettings[{4}]",
      effectorPosition, effectorRotation.EulerAngles(), hintPosition, offsetSettings, effectorConstraintSettings);
}

ENGINE_DESCRIBE(PoseConstraintSettings) {
  using Self = PoseConstraintSettings;
  is.Fields<&Self::positionOffset, &Self::rotationOffset, &Self::UseConstrainSettings>();
}
ENGINE_DESCRIBE(IKOffsetSettings) {
  using Self = IKOffsetSettings;
  is.Fields<&Self::upperRotationOffset, &Self::lowwerRotationOffset, &Self::endRotationOffset>();
}
ENGINE_DESCRIBE(IKSettings) {
  using Self = IKSettings;
  is.Fields<&Self::effectorPosition, &Self::hintPosition, &Self::effectorRotation, &Self::offsetSettings,
            &Self::effectorConstraintSettings, &Self::hintConstraintSettings>();
}
ENGINE_DESCRIBE(StreamPoseData) {
  using Self = StreamPoseData;
  // Includes `rightItemConstraintSettings`, although the operators above do not combine it: the
  // value has to come from the described data.
  is.Fields<&Self::rightItemTransform, &Self::leftItemTransform, &Self::rightItemConstraintSettings,
            &Self::leftIKSettings, &Self::rightIKSettings, &Self::leftCollarboneRotation,
            &Self::rightCollarboneRotation>();
}
ENGINE_DESCRIBE(RuntimePoseData) {
  using Self = RuntimePoseData;
  is.Base<StreamPoseData>();
  // These lists are optional, so a description must handle poses that lack them.
  is.Fields<&Self::leftHandFingersData, &Self::rightHandFingersData, &Self::spineRotations>();
}
ENGINE_DESCRIBE(PoseData) {
  is.Fields<&PoseData::pose, &PoseData::useRightHandFingers, &PoseData::useLeftHandFingers,
            &PoseData::useSpineRotations>();
}
