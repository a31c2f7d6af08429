#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/base/Object.h"

namespace engine {

class SceneObject;

// `Value` is a named number that clips animate and code reads.
ENGINE_ENUM(AnimatedProperty, uint8_t, Position, Rotation, Scale, Value);

// A position and rotation without a scale.
struct Placement {
  Vec3 position;
  Quat rotation;

  Placement operator*(const Placement& inner) const {
    return {position + rotation * inner.position, rotation * inner.rotation};
  }
  Placement Inverse() const { return {rotation.Inverse() * -position, rotation.Inverse()}; }
};
inline Placement Lerp(const Placement& a, const Placement& b, float t) {
  return {Lerp(a.position, b.position, t), Lerp(a.rotation, b.rotation, t)};
}

// The transform of a bone relative to its parent.
struct BonePose {
  Vec3 position;
  Quat rotation;
  Vec3 scale = Vec3::One();
};

// The transforms of the objects below an animated object. Layers modify them one after another without changing the
// scene. Bones are looked up once and then identified by their index; 0 is the animated object itself.
//
// Bones that were passed to Drive start each frame in their rest pose, and are written to the scene at the end. All
// others are read from the scene and not changed, so that code can move a door while a clip turns its handle. If an
// object is destroyed, the next one with the same name and parent replaces it, for example when its model is reloaded.
class Pose {
 public:
  Pose();
  void SetRoot(SceneObject& root);

  // Finds a bone by its path below the root, or by its name at any depth. Returns -1 if there is none. The bone's
  // current pose becomes its rest pose.
  int Find(std::string_view path);
  // Like Find, for a bone that the caller needs. If it is missing, this logs an error and returns a dummy that moves
  // nothing.
  int Require(std::string_view path);
  int Add(SceneObject& object);  // adds an object as a bone; returns -1 if it is not below the root
  // Adds a bone without an object.
  int Add(std::string_view name, int parent, const BonePose& rest);
  void Drive(int bone, AnimatedProperty property);

  // Returns the index of a named number that clips animate (AnimatedProperty::Value), and adds the number if it is new.
  // Its rest value is 0.
  int FindValue(std::string_view name);
  float Value(int value) const { return _now[value].position.x; }
  void SetValue(int value, float number) { _now[value].position.x = number; }

  int Count() const { return static_cast<int>(_now.size()); }
  int Parent(int bone) const { return _bones[bone].parent; }  // -1 for the root and for values
  const std::string& Name(int bone) const { return _names[bone]; }
  BonePose& operator[](int bone) { return _now[bone]; }
  const BonePose& operator[](int bone) const { return _now[bone]; }
  const BonePose& Rest(int bone) const { return _rest[bone]; }

  // The bone's placement relative to a bone above it, by default the root.
  Placement PlaceOf(int bone, int within = 0) const;
  // The root's placement in the world. Multiply it by a placement relative to the root to convert that to world space.
  Placement RootInWorld() const;
  // The setters take values relative to the root. The bones below move along.
  void SetPosition(int bone, const Vec3& position);
  void SetRotation(int bone, const Quat& rotation);
  void SetPlace(int bone, const Placement& place);
  void Turn(int bone, const Quat& turn) { SetRotation(bone, turn * PlaceOf(bone).rotation); }

  void Reset();
  void Write() const;
  // Makes the current pose the rest pose.
  void MakeRestPose() { _rest = _now; }

 private:
  struct Bone {
    Ref<SceneObject> object;
    int parent = -1;
    uint8_t driven = 0;     // the properties that were passed to Drive, one bit for each
    bool isObject = false;  // the bone belongs to a scene object, which may be destroyed and replaced
  };
  void FindReplacement(int bone);

  std::vector<Bone> _bones;
  std::vector<std::string> _names;  // names of the bones; separate because they are not needed in each frame
  std::vector<BonePose> _rest, _now;
  std::unordered_map<int, int> _found;  // bone index by the hash of the requested path
};

// An arm or leg: two bones connected by a hinge, and a hand or foot at the end.
struct Limb {
  int upper = -1, lower = -1, end = -1;
  int grip = -1;  // the bone that is moved to the target: the end itself, or something attached to it
  Vec3 points;    // the direction in which the joint points in the rest pose: forwards for a knee

  // Two-bone inverse kinematics: moves the grip to the target, or as near as the limb's length allows, with the joint
  // pointing along `bend`. With a `weight` below 1, each of the three bones only turns by that fraction.
  void Reach(Pose& pose, const Placement& target, const Vec3& bend, float weight = 1) const;
  // The direction in which the joint points in this pose, not normalised.
  Vec3 Bend(const Pose& pose) const;
};

}  // namespace engine
