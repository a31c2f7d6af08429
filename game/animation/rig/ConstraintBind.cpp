/*
 * Holds objects at a fixed offset from a target, blended by a weight. CalculateInitialOffset
 * expresses a placement relative to the target, and ApplyConstraint reverses this to get the world
 * placement once the target has moved. ConstraintBind does so for its owner in OnLateFrame, while
 * ConstrainGroup passes a target, offset or weight on to several of them.
 */
#include "game/animation/rig/ConstraintBind.h"

#include "game/core/utils/Utils.h"

using namespace engine;

namespace {

TransformVersion Blend(const PositionAndRotationData& from, const PositionAndRotationData& to, float weight) {
  return {Lerp(from.position, to.position, weight), Lerp(from.rotation, to.rotation, weight)};
}

}  // namespace

ENGINE_DESCRIBE(TransformVersion) {
  is.Fields<&TransformVersion::position, &TransformVersion::rotation>();
}

ConstraintTargetInfo::ConstraintTargetInfo(SceneObject& target)
    : TargetPath(Utils::GetFullPath(&target)), TargetRootName(target.Root().Name()) {
  // Makes the path relative to the root: "Body/Arm/Hand" loses the four letters of "Body" and the
  // separator, leaving "Arm/Hand". A target that is itself the root keeps its name as the path.
  if (target.Parent()) TargetPath.erase(0, TargetRootName.size() + 1);
}

// --- a single constraint

void ConstraintBind::SetInitialOffset(const Vec3& position, const Quat& rotation) {
  if (m_bind) initialOffset = CalculateInitialOffset({position, rotation}, *m_bind);
}

// Takes the owner's current placement, so the constraint leaves it where it is until the target
// moves.
void ConstraintBind::CalculateInitialOffset() {
  if (m_bind) initialOffset = CalculateInitialOffset(TransformVersion(Owner()), *m_bind);
}

void ConstraintBind::ManualConstrainUpdate() {
  if (m_bind) ApplyConstraint(Owner(), *m_bind, initialOffset, Weight);
}

void ConstraintBind::OnLateFrame() {
  // At weight 0 the blend would give the owner's own placement, so the write is skipped.
  if (Weight > 0) ManualConstrainUpdate();
}

ENGINE_DESCRIBE(ConstraintBind) {
  is.Fields<&ConstraintBind::initialOffset, &ConstraintBind::Weight, &ConstraintBind::m_bind>();
}

TransformVersion ConstraintBind::CalculateInitialOffset(const PositionAndRotationData& constrained,
                                                        const SceneObject& target) {
  // The inverse stands on the left so that target rotation times offset gives the constrained
  // rotation again. For turns about one axis, a target at 90 degrees and an object at 120 give an
  // offset of 30.
  return {target.InverseTransformPoint(constrained.position), target.Rotation().Inverse() * constrained.rotation};
}
TransformVersion ConstraintBind::CalculateInitialOffset(const PositionAndRotationData& constrained,
                                                        const PositionAndRotationData& target) {
  // The target's position is subtracted first, because a vector transform does not account for it.
  return {target.InverseTransformVector(constrained.position - target.position),
          target.rotation.Inverse() * constrained.rotation};
}

// Gives the placement at full weight and moves nothing.
TransformVersion ConstraintBind::ApplyConstraint(const SceneObject& bind, const PositionAndRotationData& offset) {
  return {bind.TransformPoint(offset.position), bind.Rotation() * offset.rotation};
}
TransformVersion ConstraintBind::ApplyConstraint(const PositionAndRotationData& constrained,
                                                 const PositionAndRotationData& target,
                                                 const PositionAndRotationData& offset, float weight) {
  return Blend(constrained, {target.TransformPoint(offset.position), target.rotation * offset.rotation}, weight);
}
void ConstraintBind::ApplyConstraint(SceneObject& constrained, const SceneObject& target,
                                     const PositionAndRotationData& offset, float weight) {
  // The blend starts from the current placement, so repeated calls add up unless the object is
  // posed anew in between. With a fixed target, two calls at weight 0.5 cover 0.75 of the
  // distance.
  const TransformVersion place = Blend(TransformVersion(constrained), ApplyConstraint(target, offset), weight);
  constrained.SetPositionAndRotation(place.position, place.rotation);
}

// --- groups

template <class Action>
void ConstrainGroup::ForEachMember(const Action& action) const {
  for (const Ref<ConstraintBind>& member : _group) {
    if (member) action(*member);
  }
}

// The first member that still exists answers for the group, although AddConstraint can give
// members different targets.
SceneObject* ConstrainGroup::Bind() const {
  const auto member = std::ranges::find_if(_group, [](const auto& m) { return static_cast<bool>(m); });
  return member == _group.end() ? nullptr : (*member)->Bind();
}

void ConstrainGroup::SetBind(SceneObject* bind) {
  ForEachMember([&](ConstraintBind& member) { member.SetBind(bind); });
}

void ConstrainGroup::SetInitialOffset(const Vec3& position, const Quat& rotation) {
  ForEachMember([&](ConstraintBind& member) { member.SetInitialOffset(position, rotation); });
}

// Reuses an existing component and does not list it twice. The offset is not calculated here, so a
// reused component keeps its old one.
void ConstrainGroup::AddConstraint(SceneObject& constrained, SceneObject& constraintTo) {
  ConstraintBind* bind = constrained.GetComponent<ConstraintBind>();
  if (!bind) bind = &constrained.AddComponent<ConstraintBind>();
  if (std::ranges::find(_group, bind) == _group.end()) _group.push_back(bind);
  bind->SetBind(&constraintTo);
  bind->Weight = Weight;
}

// Drops entries of destroyed members as well. The component stays on its object and continues to
// constrain it with its last weight.
void ConstrainGroup::RemoveConstraint(const SceneObject& constrained) {
  std::erase_if(_group, [&](const Ref<ConstraintBind>& member) { return !member || &member->Owner() == &constrained; });
}

void ConstrainGroup::SyncGroupWeight() {
  ForEachMember([&](ConstraintBind& member) { member.Weight = Weight; });
  _lastWeight = Weight;
}

void ConstrainGroup::OnFrame() {
  // Copies the weight only after a change, so a weight set directly on a member lasts until the
  // group's changes. A group weight of 0 is not passed on here, but by calling SyncGroupWeight.
  if (Weight > 0 && Weight != _lastWeight) SyncGroupWeight();
}

ENGINE_DESCRIBE(ConstrainGroup) {
  is.Fields<&ConstrainGroup::Weight, &ConstrainGroup::_group>();
}
