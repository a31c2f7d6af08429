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

// A value is a number with a name, which clips move and code reads.
ENGINE_ENUM(AnimatedProperty, uint8_t, Position, Rotation, Scale, Value);

// A place and a way to look, without a scale.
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

// Within its parent.
struct BonePose {
  Vec3 position;
  Quat rotation;
  Vec3 scale = Vec3::One();
};

// The objects below an animated one, as numbers that layers change one after another without touching the scene. Bones
// are looked up once and then known by their number; 0 is the animated object itself.
//
// What has been named to Drive starts each frame at rest and is written back at the end. All else is read from the
// scene and left alone, so that code may move a door whose handle a clip turns. An object that is gone is
// followed by the next one of its name and parent, as when its model is read anew.
class Pose {
 public:
  Pose();
  void SetRoot(SceneObject& root);

  // By its path below the root, or by its name at any depth; -1 where there is none. It rests as it stands now.
  int Find(std::string_view path);
  // The same for one that a rule cannot do without: where it is missing, the log says so and one that moves nothing
  // stands in.
  int Require(std::string_view path);
  int Add(SceneObject& object);  // -1 unless it is below the root
  // One that no object stands for.
  int Add(std::string_view name, int parent, const BonePose& rest);
  void Drive(int bone, AnimatedProperty property);

  // Values rest at 0.
  int FindValue(std::string_view name);
  float Value(int value) const { return _now[value].position.x; }
  void SetValue(int value, float number) { _now[value].position.x = number; }

  int Count() const { return static_cast<int>(_now.size()); }
  int Parent(int bone) const { return _bones[bone].parent; }  // -1 for the root and for values
  const std::string& Name(int bone) const { return _names[bone]; }
  BonePose& operator[](int bone) { return _now[bone]; }
  const BonePose& operator[](int bone) const { return _now[bone]; }
  const BonePose& Rest(int bone) const { return _rest[bone]; }

  // Within a bone above it, by default the root.
  Placement PlaceOf(int bone, int within = 0) const;
  // Where the root stands in the world. Times a place within the root, it gives that place in the world.
  Placement RootInWorld() const;
  // The setters take places within the root. What hangs on the bone follows.
  void SetPosition(int bone, const Vec3& position);
  void SetRotation(int bone, const Quat& rotation);
  void SetPlace(int bone, const Placement& place);
  void Turn(int bone, const Quat& turn) { SetRotation(bone, turn * PlaceOf(bone).rotation); }

  void Reset();
  void Write() const;
  // From now on it rests as it stands.
  void RestHere() { _rest = _now; }

 private:
  struct Bone {
    Ref<SceneObject> object;
    int parent = -1;
    uint8_t driven = 0;     // a bit for each property
    bool isObject = false;  // also while the object is gone
  };
  void FindAgain(int bone);

  std::vector<Bone> _bones;
  std::vector<std::string> _names;  // of the bones; no frame asks for them
  std::vector<BonePose> _rest, _now;
  std::unordered_map<int, int> _found;  // by the hash of what was asked for
};

// An arm or a leg: two bones with a hinge between them, and a hand or a foot at the end.
struct Limb {
  int upper = -1, lower = -1, end = -1;
  int grip = -1;  // what is brought to the target: the end itself, or something on it
  Vec3 points;    // where the joint points at rest: forwards for a knee

  // Puts the grip at the target, or as near as the limb's length allows, with the joint pointing along `bend`.
  // With a weight below 1, each of the three bones turns only that share of its way.
  void Reach(Pose& pose, const Placement& target, const Vec3& bend, float weight = 1) const;
  // Where the joint points now.
  Vec3 Bend(const Pose& pose) const;
};

}  // namespace engine
