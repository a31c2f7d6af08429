#pragma once

#include <map>

#include "engine/animation/AnimationClip.h"

namespace engine {

// How strongly a layer affects each bone. A bone has the weight of the nearest named bone above it, or 0. An empty mask
// affects all bones. A mask does not affect the named numbers that clips animate (AnimatedProperty::Value).
using BoneMask = std::map<std::string, float>;

// A clip, and the bones of a pose that its tracks move.
class BoundClip {
 public:
  BoundClip(AnimationClip& clip, Pose& pose, const BoneMask& mask = {});

  AnimationClip* Clip() const { return _clip.Get(); }
  // Returns false after the clip's file was reloaded.
  bool IsFresh() const { return !_clip || _clip->Version() == _version; }

 private:
  friend class PoseMixer;
  struct Target {
    uint16_t track;
    uint16_t slot;  // index in PoseMixer::_sums; a bone has one each for position, rotation and scale
    float weight;
  };

  Ref<AnimationClip> _clip;
  int _version, _slotCount;
  const PlayedTracks* _played;  // only valid while IsFresh() returns true
  std::vector<Target> _targets;
};

// Blends clips by weight, and then applies the result to a pose. If the weights add up to less than 1, the rest comes
// from the pose. Only use one mixer at a time: all share the same memory, which then stays in the CPU cache.
class PoseMixer {
 public:
  // Adds a clip to the mix. `progress` is the position in the clip from 0 to 1.
  void Add(const BoundClip& clip, float progress, float weight);

  void BlendInto(Pose& pose);
  // Adds the difference between the result and the rest pose (additive layer).
  void AddTo(Pose& pose);

 private:
  struct Sum {
    Vec4 value;
    float weight = 0;
  };
  static Vec3 Complete(const Sum& sum, const Vec3& rest);
  static Quat Complete(const Sum& sum, const Quat& rest);

  static inline std::vector<Sum> _sums;  // indexed by Target::slot
  // The slots that have a weight; only the first _touchedCount entries are valid.
  static inline std::vector<int> _touched;
  static inline int _touchedCount = 0;
};

}  // namespace engine
