/*
 * Keeps a flat copy of the transforms below an animated object, so that they can be changed by
 * index without touching the scene. A frame starts with Reset, which fills _now from the rest pose
 * or the scene; the setters and Limb::Reach then change _now, and Write copies the driven
 * properties back. SetRoot has to come before lookups, which search below the object of bone 0.
 * Parents get lower indices than their children, and Reset depends on that.
 */
#include "engine/animation/Pose.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/FindBelow.h"

namespace engine {

namespace {

constexpr uint8_t BitOf(AnimatedProperty property) {
  return 1 << static_cast<int>(property);
}
constexpr uint8_t kPosition = BitOf(AnimatedProperty::Position), kRotation = BitOf(AnimatedProperty::Rotation),
                  kScale = BitOf(AnimatedProperty::Scale);

BonePose PoseOf(const SceneObject& object) {
  return {object.LocalPosition(), object.LocalRotation(), object.LocalScale()};
}

}  // namespace

Pose::Pose() {
  Add({}, -1, {});
}

void Pose::SetRoot(SceneObject& root) {
  if (_bones[0].object == &root) return;
  _bones[0].object = &root;
  _rest[0] = _now[0] = PoseOf(root);
}

int Pose::Add(std::string_view name, int parent, const BonePose& rest) {
  _found.try_emplace(StringHash(name), Count());
  _bones.push_back({.parent = parent});
  _names.emplace_back(name);
  _rest.push_back(rest);
  _now.push_back(rest);
  return Count() - 1;
}

int Pose::Add(SceneObject& object) {
  const auto known = std::ranges::find(_bones, &object, [](const Bone& bone) { return bone.object.Get(); });
  if (known != _bones.end()) return static_cast<int>(known - _bones.begin());
  // Climbs to the nearest known bone, at the latest the root, and adds the missing parents on the
  // way back. Outside the root's tree the parents run out, and -1 passes down without a bone being
  // added.
  const int parent = object.Parent() ? Add(*object.Parent()) : -1;
  if (parent < 0) return -1;
  const int bone = Add(object.Name(), parent, PoseOf(object));
  _bones[bone].object = &object;
  _bones[bone].isObject = true;
  return bone;
}

int Pose::Find(std::string_view path) {
  const int hash = StringHash(path);
  if (const auto known = _found.find(hash); known != _found.end()) return known->second;
  const SceneObject* const root = _bones[0].object.Get();
  SceneObject* object = root ? root->Find(path) : nullptr;
  if (root && !object) object = FindBelow(*root, path);
  // Stored under the requested path, which may differ from the object's name. A failed search is
  // not stored, so an object that appears later can still be found.
  return object ? _found[hash] = Add(*object) : -1;
}

int Pose::Require(std::string_view path) {
  if (const int bone = Find(path); bone >= 0) return bone;
  Log::Error("[Pose] There is no bone {0}", path);
  // The dummy is registered under the path, so later lookups return it without another error.
  return Add(path, 0, {});
}

int Pose::FindValue(std::string_view name) {
  // The prefix distinguishes the value from a bone of the same name.
  const std::string ownName = "=" + std::string(name);
  const auto known = _found.find(StringHash(ownName));
  return known != _found.end() ? known->second : Add(ownName, -1, {});
}

void Pose::Drive(int bone, AnimatedProperty property) {
  _bones[bone].driven |= BitOf(property);
}

Placement Pose::PlaceOf(int bone, int within) const {
  Placement place;
  // Wraps the result in the transform of one bone after another on the way up. A bone at (1, 0, 0)
  // below one at (0, 2, 0) with scale 2 and no rotation ends at (2, 2, 0). The root's own
  // transform is left out, and -1 gives the identity.
  for (; bone > 0 && bone != within; bone = _bones[bone].parent) {
    const BonePose& step = _now[bone];
    place = {step.position + step.rotation * (step.scale * place.position), step.rotation * place.rotation};
  }
  return place;
}

Placement Pose::RootInWorld() const {
  const SceneObject* const root = _bones[0].object.Get();
  return root ? Placement{root->Position(), root->Rotation()} : Placement();
}

void Pose::SetPlace(int bone, const Placement& place) {
  const Placement within = PlaceOf(Parent(bone)).Inverse() * place;
  _now[bone].position = within.position;
  _now[bone].rotation = within.rotation.Normalized();
}

void Pose::SetPosition(int bone, const Vec3& position) {
  const Placement parent = PlaceOf(Parent(bone));
  _now[bone].position = parent.rotation.Inverse() * (position - parent.position);
}

void Pose::SetRotation(int bone, const Quat& rotation) {
  Quat parent;
  for (int above = Parent(bone); above > 0; above = Parent(above)) parent = _now[above].rotation * parent;
  _now[bone].rotation = (parent.Inverse() * rotation).Normalized();
}

void Pose::FindReplacement(int bone) {
  const SceneObject* const parent = _bones[Parent(bone)].object.Get();
  SceneObject* const object = parent ? parent->Find(Name(bone)) : nullptr;
  if (!object) return;
  _bones[bone].object = object;
  // Reset does not read driven properties from the scene, so without this line they would keep the
  // rest pose of the destroyed object.
  _rest[bone] = PoseOf(*object);
}

void Pose::Reset() {
  for (int i = 0; i < Count(); ++i) {
    if (_bones[i].isObject && !_bones[i].object) FindReplacement(i);
    const SceneObject* const object = _bones[i].object.Get();
    const uint8_t driven = _bones[i].driven;
    BonePose& rest = _rest[i];
    if (object && !(driven & kPosition)) rest.position = object->LocalPosition();
    if (object && !(driven & kRotation)) rest.rotation = object->LocalRotation();
    if (object && !(driven & kScale)) rest.scale = object->LocalScale();
    _now[i] = rest;
  }
}

void Pose::Write() const {
  for (size_t i = 0; i < _bones.size(); ++i) {
    SceneObject* const object = _bones[i].object.Get();
    const uint8_t driven = object ? _bones[i].driven : 0;
    if (driven & kPosition) object->SetLocalPosition(_now[i].position);
    if (driven & kRotation) object->SetLocalRotation(_now[i].rotation);
    if (driven & kScale) object->SetLocalScale(_now[i].scale);
  }
}

void Limb::Reach(Pose& pose, const Placement& target, const Vec3& bend, float weight) const {
  if (weight <= 0) return;
  const std::pair<int, Quat> before[] = {
      {upper, pose[upper].rotation}, {lower, pose[lower].rotation}, {end, pose[end].rotation}};
  // Where the end has to be for the grip to meet the target.
  const Placement goal = target * pose.PlaceOf(grip, end).Inverse();
  const Vec3 upperBone = pose.PlaceOf(lower, upper).position, lowerBone = pose.PlaceOf(end, lower).position;
  const float a = upperBone.Length(), b = lowerBone.Length();
  if (std::min(a, b) < 1e-3f) return;
  const Vec3 toGoal = goal.position - pose.PlaceOf(upper).position, way = toGoal.Normalized();
  // Keeps a triangle with the sides a, b and distance possible, and the divisor below above zero.
  // With a = 3, b = 4 and distance = 5, the joint lies (9 - 16 + 25) / 10 = 1.8 along the way and
  // sqrt(9 - 3.24) = 2.4 beside it.
  const float distance = Clamp(toGoal.Length(), std::fabs(a - b) + 1e-3f, a + b);
  const float along = (a * a - b * b + distance * distance) / (2 * distance);
  const Vec3 out = ProjectOnPlane(bend, way).Normalized();
  const Vec3 joint = way * along + out * std::sqrt(std::max(a * a - along * along, 0.0f));
  // Rotates a bone from the direction `atRest` to the direction `now`, and about its own length so that the joint bends
  // about the axis `hinge`.
  const auto lay = [&, hinge = Cross(way, out)](int bone, const Vec3& atRest, const Vec3& now) {
    pose.SetRotation(bone, Quat::Look(now, hinge) * Quat::Look(atRest, Cross(atRest, points)).Inverse());
  };
  // SetRotation converts to the parent's space, so the upper bone must be turned before the lower
  // one, and both before the end.
  lay(upper, upperBone, joint);
  lay(lower, lowerBone, way * distance - joint);
  pose.SetRotation(end, goal.rotation);
  if (weight >= 1) return;
  for (const auto& [bone, rotation] : before) pose[bone].rotation = Slerp(rotation, pose[bone].rotation, weight);
}

Vec3 Limb::Bend(const Pose& pose) const {
  // Adds the joint's direction as turned by the upper bone and as turned by the lower one, which
  // points midway between them.
  return pose.PlaceOf(upper).rotation * (points + pose.PlaceOf(lower, upper).rotation * points);
}

}  // namespace engine
