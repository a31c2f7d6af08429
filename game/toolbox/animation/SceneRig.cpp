/*
 * Reads and turns a character's spine, fingers, collarbones and arm effectors for code that poses
 * them. FlowRigArm and FlowRig look joints up by index, AnimationFlowData builds on them with
 * world-space turns and weighted looking at a point, and FlowCharacterDynamicRig converts to and
 * from the space of ikRoot and moves both effectors as a pair. Spine calls may name a missing
 * bone, but the collarbone and effector calls need their objects to exist.
 */
#include "game/toolbox/animation/SceneRig.h"

#include "engine/base/Log.h"

using namespace engine;

namespace {

// Null stands for both an index out of range and an empty reference, so callers need a single
// check.
SceneObject* ObjectAt(const std::vector<Ref<SceneObject>>& objects, int index) {
  return index >= 0 && index < std::ssize(objects) ? objects[index].Get() : nullptr;
}

SceneObject* PhalanxOf(const FlowRigArm& arm, int finger, int phalanx) {
  return finger >= 0 && finger < std::ssize(arm.digits) ? ObjectAt(arm.digits[finger].phalanaxTransforms, phalanx)
                                                        : nullptr;
}

// Logs a missing bone but still returns null, and the two getters then answer with a default
// value. The setters call Spine directly and stay silent.
const SceneObject* SpineOrLogError(const FlowRig& rig, int index) {
  if (!rig.Spine(index)) Log::Error("Spine index() is less than zero or more than spine count");
  return rig.Spine(index);
}

Quat LookFrom(const SceneObject& object, const Vec3& point) {
  return Quat::Look(point - object.Position());
}

// Blends in world space from the present rotation: weight 0 leaves the object as it is, and 1
// reaches the goal. Repeated calls with a weight in between keep closing in on a fixed goal.
void TurnPartly(SceneObject& object, const Quat& goal, float weight) {
  object.SetRotation(Slerp(object.Rotation(), goal, weight));
}

}  // namespace

// A missing joint is reported and read as no rotation, while the setter skips it without a
// message.
Quat FlowRigArm::GetFingerLocalRotation(int finger, int phalanx) const {
  if (const SceneObject* const bone = PhalanxOf(*this, finger, phalanx)) return bone->LocalRotation();
  Log::Error("wrong finger or phalanx index fingerIndex:{0}, phalanxIndex:{1}", finger, phalanx);
  return {};
}

void FlowRigArm::SetFingerLocalRotation(int finger, int phalanx, const Quat& rotation) const {
  SceneObject* const bone = PhalanxOf(*this, finger, phalanx);
  if (bone && finger > 0 && phalanx > 0) bone->SetLocalRotation(rotation);
}

// The entry fingers[2][1] goes to joint 1 of finger 2. The lists need not fit the rig: surplus
// entries are skipped, and joints without an entry keep their rotation.
void FlowRigArm::SetFingerDataSet(std::span<const std::vector<Quat>> fingers) const {
  for (int finger = 0; finger < std::ssize(fingers); ++finger) {
    for (int i = 0; i < std::ssize(fingers[finger]); ++i) SetFingerLocalRotation(finger, i, fingers[finger][i]);
  }
}

SceneObject* FlowRig::Spine(int index) const {
  return ObjectAt(spines, index);
}

void FlowRig::SetSpineLocalRotation(int index, const Quat& rotation) const {
  if (SceneObject* const bone = Spine(index)) bone->SetLocalRotation(rotation);
}

// Entry i goes to bone i, so a list of three leaves the fourth bone and later ones unchanged.
void FlowRig::SetSpineLocalRotations(std::span<const Quat> rotations) const {
  for (int i = 0; i < std::ssize(rotations); ++i) SetSpineLocalRotation(i, rotations[i]);
}

// --- AnimationFlowData

void AnimationFlowData::SetRightItemWorldPosition(const Vec3& position) {
  rightItemOrientation.position = _itemParent->InverseTransformPoint(position);
}
void AnimationFlowData::SetRightItemWorldRotation(const Quat& rotation) {
  // Takes the root's rotation out of the world rotation: with the root at 30 degrees and the item
  // at 50 about the same axis, 20 is stored.
  rightItemOrientation.rotation = rig.ikRoot->Rotation().Inverse() * rotation;
}

PositionAndRotationData AnimationFlowData::GetSpineWorldTransform(int index) const {
  const SceneObject* const bone = SpineOrLogError(rig, index);
  return bone ? PositionAndRotationData{bone->Position(), bone->Rotation()} : PositionAndRotationData();
}
Quat AnimationFlowData::GetSpineLocalRotation(int index) const {
  const SceneObject* const bone = SpineOrLogError(rig, index);
  return bone ? bone->LocalRotation() : Quat();
}

void AnimationFlowData::SetSpineWorldRotation(int index, const Quat& rotation) const {
  if (SceneObject* const bone = rig.Spine(index)) bone->SetRotation(rotation);
}
void AnimationFlowData::AddSpineWorldRotation(int index, const Quat& turn) const {
  // `turn` stands to the left of the world rotation, so it acts about the world's axes.
  if (SceneObject* const bone = rig.Spine(index)) bone->SetRotation(turn * bone->Rotation());
}
void AnimationFlowData::AddSpineLocalRotation(int index, const Quat& turn) const {
  // Here `turn` acts about the axes of the bone's parent. To act about the bone's own axes, it
  // would have to stand on the right.
  if (SceneObject* const bone = rig.Spine(index)) bone->SetLocalRotation(turn * bone->LocalRotation());
}
void AnimationFlowData::AddSpineLocalRotations(std::span<const Quat> turns) const {
  for (int i = 0; i < std::ssize(turns); ++i) AddSpineLocalRotation(i, turns[i]);
}

void AnimationFlowData::SetSpineLookRotation(int index, const Quat& lookRotation, float weight) const {
  SceneObject* const bone = rig.Spine(index);
  if (bone) TurnPartly(*bone, lookRotation * rig.mainRoot->Rotation() * bone->Rotation().Inverse(), weight);
}
void AnimationFlowData::SetSpineLookRotation(int index, const Vec3& point, float weight) const {
  // The look direction starts at the bone's own position, so the bone is looked up before the
  // other overload is called.
  if (const SceneObject* const bone = rig.Spine(index)) SetSpineLookRotation(index, LookFrom(*bone, point), weight);
}
void AnimationFlowData::SetLeftCollarboneLookRotation(const Vec3& point, float weight) const {
  SceneObject& bone = *rig.left.collarbone;
  // The root's inverse times the bone's rotation is the bone's rotation relative to mainRoot. With
  // the look rotation in front, that offset is kept, so a bone aligned with mainRoot gets the
  // plain look rotation at weight 1.
  TurnPartly(bone, LookFrom(bone, point) * rig.mainRoot->Rotation().Inverse() * bone.Rotation(), weight);
}
void AnimationFlowData::SetRightCollarboneLookRotation(const Vec3& point, float weight) const {
  SceneObject& bone = *rig.right.collarbone;
  TurnPartly(bone, LookFrom(bone, point) * rig.mainRoot->Rotation() * bone.Rotation().Inverse(), weight);
}
void AnimationFlowData::SetRightEffectorLookRotation(const Vec3& point, float weight) const {
  SceneObject& effector = *rig.right.effector;
  // The local rotation serves as an offset: if there is none, the goal is the plain look rotation.
  TurnPartly(effector, LookFrom(effector, point) * effector.LocalRotation(), weight);
}

// --- FlowCharacterDynamicRig

Vec3 FlowCharacterDynamicRig::GetWorldPositionForHandler(const Vec3& local) const {
  // Without ikRoot, this and the three conversions below return their input, so local and world
  // values are then the same.
  return ikRoot ? ikRoot->TransformPoint(local) : local;
}
Quat FlowCharacterDynamicRig::GetWorldRotationForHandler(const Quat& local) const {
  return ikRoot ? ikRoot->Rotation() * local : local;
}
Vec3 FlowCharacterDynamicRig::GetLocalPositionForHandler(const Vec3& world) const {
  return ikRoot ? ikRoot->InverseTransformPoint(world) : world;
}
Quat FlowCharacterDynamicRig::GetLocalRotationForHandler(const Quat& world) const {
  // Undoes GetWorldRotationForHandler, which puts the root's rotation in front; the inverse
  // cancels it.
  return ikRoot ? ikRoot->Rotation().Inverse() * world : world;
}

void FlowCharacterDynamicRig::SetPairEffectorTransformRelated(const Vec3& position, const Quat& rotation) const {
  SceneObject &leader = *right.effector, &follower = *left.effector;
  // Offset and turn must be measured before the leader moves. Taken afterwards, they would
  // describe the new gap and merely put the follower back where it already is.
  const Vec3 offset = leader.InverseTransformPoint(follower.Position());
  const Quat turn = leader.Rotation().Inverse() * follower.Rotation();
  leader.SetLocalRotation(rotation);
  leader.SetLocalPosition(position);
  // The follower is placed in world space, so it need not share the leader's parent. If it was 0.3
  // along the leader's x axis before, it is there again after the leader has turned by 90 degrees.
  follower.SetPositionAndRotation(leader.TransformPoint(offset), leader.Rotation() * turn);
}
// Passing the leader's present rotation shifts both effectors together without turning them.
void FlowCharacterDynamicRig::SetPairEffectorPositionRelated(const Vec3& position) const {
  SetPairEffectorTransformRelated(position, right.effector->LocalRotation());
}
// The leader is the pivot: it turns in place, and the follower swings around it.
void FlowCharacterDynamicRig::SetPairEffectorRotationRelated(const Quat& rotation) const {
  SetPairEffectorTransformRelated(right.effector->LocalPosition(), rotation);
}

ENGINE_DESCRIBE(PhalanxChain) {
  is.Fields<&PhalanxChain::phalanaxTransforms>();
}
ENGINE_DESCRIBE(FlowRigArm) {
  is.Fields<&FlowRigArm::collarbone, &FlowRigArm::effector, &FlowRigArm::hint, &FlowRigArm::digits>();
}
ENGINE_DESCRIBE(FlowRig) {
  is.Fields<&FlowRig::mainRoot, &FlowRig::spineRoot, &FlowRig::rightItemContainer, &FlowRig::ikRoot, &FlowRig::left,
            &FlowRig::right, &FlowRig::spines>();
}
