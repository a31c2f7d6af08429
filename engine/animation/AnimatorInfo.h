#pragma once

#include <string>
#include <string_view>

#include "engine/animation/AnimationClip.h"
#include "engine/base/Math.h"

// The types with which an animator reports its state.
namespace engine {

// Identifies a state or parameter by the hash of its name. Callers may pass the name or the hash.
class AnimatorName {
 public:
  AnimatorName(int hash) : _hash(hash) {}
  AnimatorName(const char* name) : _hash(StringHash(name)) {}
  AnimatorName(const std::string& name) : _hash(StringHash(name)) {}
  AnimatorName(std::string_view name) : _hash(StringHash(name)) {}
  int Hash() const { return _hash; }
  bool operator==(const AnimatorName&) const = default;

 private:
  int _hash;
};

ENGINE_ENUM(AnimatorParameterType, int32_t, Float = 1, Int = 3, Bool = 4, Trigger = 9);

// The state that a layer plays, or to which it is fading.
struct AnimatorStateInfo {
  int shortNameHash = 0;     // 0: no state
  float normalizedTime = 0;  // in cycles of the state: 2.5 is the middle of the third cycle
  int fullPathHash = 0;      // hash of "Layer.State"
  int tagHash = 0;
  float length = 0;                      // seconds that one cycle takes at the state's speed
  float speed = 0, speedMultiplier = 0;  // the state's own speed, and the factor from its parameter
  bool isLooping = false;
  // Only set for OnStateEnter and OnStateExit: the transition leads from the state to itself.
  bool isSelfTransition = false;

  bool IsName(AnimatorName name) const { return name == shortNameHash || name == fullPathHash; }
};

struct AnimatorTransitionInfo {
  int nameHash = 0;          // hash of "Idle -> Moving"; 0: no transition
  float normalizedTime = 0;  // 0..1
  float duration = 0;        // seconds

  bool IsName(AnimatorName name) const { return name == nameHash; }
};

struct AnimatorClipInfo {
  Ref<AnimationClip> clip;
  float weight = 1;  // weight in the blend of its state
};

}  // namespace engine
