/*
 * Translates a fighter's scene objects into indices of a Pose, so that bones and limb targets can
 * be read and written without searching the scene. FlowCharacterSceletonData collects the bones by
 * name, and the FlowRigStreamData constructor adds them and the look objects to the pose. BindLimb
 * reads the bone indices stored there, so it needs a rig built by that constructor. A missing
 * object or bone becomes -1, and the functions that write to the pose test for it first.
 */
#include "game/animation/flow/FlowRig.h"

#include <algorithm>

#include "engine/scene/FindBelow.h"
#include "game/animation/flow/FlowLayerDebug.h"

using namespace engine;

namespace {

// Distance of the hint (the target of the elbow or knee) from the joint, in metres. A hint on the joint itself would
// not define the bending direction of a straight limb.
constexpr float kHintBeforeJoint = 0.3f;

int AddToPose(Pose& pose, const Ref<SceneObject>& object) {
  return object ? pose.Add(*object) : -1;
}

}  // namespace

FlowCharacterSceletonData FlowCharacterSceletonData::Of(const SceneObject& root) {
  FlowCharacterSceletonData data;
  // A bone that is not found leaves no entry, so the position of an entry can differ from its bone
  // id. Look bones up by id, not by position.
  for (int i = 0; i < kModelBoneCount; ++i) {
    const auto id = static_cast<SceletonBoneID>(i);
    SceneObject* const bone = FindBelow(root, FlowSceletonUtility::SceletonBoneIDToCATRigBoneName(id));
    if (bone) data.sceletonBones.push_back({id, bone});
  }
  return data;
}

const FlowBone* FlowCharacterSceletonData::FindBone(SceletonBoneID boneID) const {
  const auto found = std::ranges::find(sceletonBones, boneID, &FlowBone::boneID);
  return found == sceletonBones.end() ? nullptr : &*found;
}

int FlowCharacterSceletonData::FindBoneIndex(SceletonBoneID boneID) const {
  const FlowBone* const bone = FindBone(boneID);
  return bone ? static_cast<int>(bone - sceletonBones.data()) : -1;
}

float LookEffectorHandle::UpDownLocalRotation() const {
  return lookRotor ? lookRotor->LocalEulerAngles().x : 0;
}

void LookEffectorHandle::SetUpDownLocalRotation(float degrees) {
  if (!lookRotor) return;
  // At 90 degrees, the other two angles could not be recovered from the rotation (gimbal lock).
  constexpr float kMaxPitchDegrees = 89;
  const Vec3 angles = lookRotor->LocalEulerAngles();
  // DeltaAngle maps the angle to -180..180 before the clamp. So 350, which UpDownLocalRotation can
  // return for a slight look up, becomes -10. Clamped directly, it would become 89, a look
  // straight down.
  lookRotor->SetLocalEulerAngles(
      {Clamp(DeltaAngle(0, degrees), -kMaxPitchDegrees, kMaxPitchDegrees), angles.y, angles.z});
}

void FlowLimb::SyncEffector(Pose& pose) const {
  // With the effector on the grip, the solver has nothing to move, so the limb keeps its current
  // posture until something offsets the effector.
  if (IsWhole()) pose.SetPlace(effector, pose.PlaceOf(grip));
}

Vec3 FlowLimb::CurrentHintPosition(const Pose& pose) const {
  return pose.PlaceOf(lower).position + Bend(pose).Normalized() * kHintBeforeJoint;
}

void FlowLimb::SyncHint(Pose& pose) const {
  if (IsWhole()) pose.SetPosition(hint, CurrentHintPosition(pose));
}

FlowRigStreamData::FlowRigStreamData(Pose& pose, const FlowCharacterSceletonData& sceleton,
                                     const LookEffectorHandle& look)
    : lookRotor(AddToPose(pose, look.lookRotor)),
      lookTarget(AddToPose(pose, look.lookTarget)),
      opticsTarget(AddToPose(pose, look.opticsTarget)),
      firstLookModelEffector(AddToPose(pose, look.firstLookModelEffector)) {
  if (lookRotor >= 0) pose.Drive(lookRotor, AnimatedProperty::Position);
  // The array `_bones` is not filled beforehand here, so the loop must write each entry, also
  // those of missing bones.
  for (int i = 0; i < kSceletonBoneCount; ++i) {
    const FlowBone* const bone = sceleton.FindBone(static_cast<SceletonBoneID>(i));
    _bones[i] = bone ? AddToPose(pose, bone->boneTransform) : -1;
    if (_bones[i] >= 0) pose.Drive(_bones[i], AnimatedProperty::Rotation);
  }
}

FlowLimb FlowRigStreamData::BindLimb(Pose& pose, SceletonBoneID upper, const InverseKinematicsHandles& handles) const {
  // The ids alternate between left and right, so the next bone of the same side is two ids further.
  const auto below = [&](int steps) { return Bone(static_cast<SceletonBoneID>(static_cast<int>(upper) + 2 * steps)); };
  const bool isLeg = upper == SceletonBoneID::LeftUpperLeg || upper == SceletonBoneID::RightUpperLeg;
  const int grip = AddToPose(pose, handles.grip);
  // Without a grip object, the third bone of the limb is moved to the effector instead. The
  // direction is forward for a leg and backward for an arm, as knees and elbows point.
  return {{below(0), below(1), below(2), grip >= 0 ? grip : below(2), isLeg ? Vec3::Forward() : -Vec3::Forward()},
          AddToPose(pose, handles.effector),
          AddToPose(pose, handles.hint)};
}

int FlowRigStreamData::Bone(SceletonBoneID id) const {
  const auto index = static_cast<size_t>(id);
  // A negative id becomes a huge number when converted to size_t, so this one comparison rejects
  // ids on both sides of the range.
  return index < _bones.size() ? _bones[index] : -1;
}

Placement FlowRigStreamData::GetBoneOrientation(const Pose& pose, SceletonBoneID id) const {
  return pose.PlaceOf(Bone(id));
}

void FlowRigStreamData::SetBoneRotation(Pose& pose, SceletonBoneID id, const Quat& rotation) const {
  if (Bone(id) >= 0) pose.SetRotation(Bone(id), rotation);
}

void FlowRigStreamData::AddBoneLocalRotation(Pose& pose, SceletonBoneID id, const Quat& rotation) const {
  // Multiplying on the right turns the bone about its own axes, on top of the rotation it already
  // has in this frame.
  if (Bone(id) >= 0) pose[Bone(id)].rotation = pose[Bone(id)].rotation * rotation;
}

void FlowRigStreamData::SyncTargets(Pose& pose) const {
  for (const FlowLimb* limb : {&rightArm, &leftArm, &rightLeg, &leftLeg}) {
    limb->SyncEffector(pose);
    limb->SyncHint(pose);
  }
}

Placement FlowRigStreamData::Look(const Pose& pose) const {
  return pose.PlaceOf(lookRotor);
}

void FlowRigStreamData::MoveLookRotorToNeck(Pose& pose) const {
  const int neck = Bone(SceletonBoneID::Neck);
  // For a missing neck, PlaceOf would give the place of the root, and the look rotor would jump
  // there.
  if (lookRotor >= 0 && neck >= 0) pose.SetPosition(lookRotor, pose.PlaceOf(neck).position);
}

void FlowRigStreamData::DrawDebugSceletonForStream(const Pose& pose, const Color& color) const {
  const Placement root = pose.RootInWorld();
  for (int i = 0; i < kSceletonBoneCount; ++i) {
    SceletonBoneID parent;
    if (_bones[i] < 0 || !FlowSceletonUtility::TryGetBoneParentID(static_cast<SceletonBoneID>(i), parent)) continue;
    // A bone whose parent is missing gets no line. Otherwise the line would run to the root.
    if (Bone(parent) < 0) continue;
    FlowLayerDebug::OnLine((root * pose.PlaceOf(_bones[i])).position, (root * pose.PlaceOf(Bone(parent))).position,
                           color);
  }
}

ENGINE_DESCRIBE(FlowBone) {
  is.Fields<&FlowBone::boneID, &FlowBone::boneTransform>();
}
ENGINE_DESCRIBE(FlowCharacterSceletonData) {
  is.Fields<&FlowCharacterSceletonData::sceletonBones>();
}
ENGINE_DESCRIBE(InverseKinematicsHandles) {
  using Self = InverseKinematicsHandles;
  is.Fields<&Self::effector, &Self::hint, &Self::grip>();
}
ENGINE_DESCRIBE(LookEffectorHandle) {
  using Self = LookEffectorHandle;
  is.Fields<&Self::lookRotor, &Self::lookTarget, &Self::opticsTarget, &Self::firstLookModelEffector>();
}
