#pragma once

#include <map>

#include "engine/animation/AnimationClip.h"

namespace engine {

// How strongly a layer moves each bone. A bone has the weight of the nearest one above it that is named, or none; an
// empty mask lets everything through, and every mask the values.
using BoneMask = std::map<std::string, float>;

// A clip whose tracks have found their bones.
class BoundClip {
 public:
  BoundClip(AnimationClip& clip, Pose& pose, const BoneMask& mask = {});

  AnimationClip* Clip() const { return _clip.Get(); }
  // False once the clip has been read anew.
  bool IsFresh() const { return !_clip || _clip->Version() == _version; }

 private:
  friend class PoseMixer;
  struct Target {
    uint16_t track;
    uint16_t slot;  // three for each bone
    float weight;
  };

  Ref<AnimationClip> _clip;
  int _version, _slotCount;
  const PlayedTracks* _played;  // good while the version is
  std::vector<Target> _targets;
};

// Mixes clips by weight, and then lays the mixture on a pose. What their weights leave over stays as the pose has it.
// One mixes at a time: all use the same memory, which then stays in the processor's cache.
class PoseMixer {
 public:
  // `progress` runs from 0 to 1 through the clip.
  void Add(const BoundClip& clip, float progress, float weight);

  void BlendInto(Pose& pose);
  // Moves the pose by as much as the mixture differs from rest.
  void AddTo(Pose& pose);

 private:
  struct Sum {
    Vec4 value;
    float weight = 0;
  };
  static Vec3 Complete(const Sum& sum, const Vec3& rest);
  static Quat Complete(const Sum& sum, const Quat& rest);

  static inline std::vector<Sum> _sums;     // by slot
  static inline std::vector<int> _touched;  // the first _touchedCount are the slots with a weight
  static inline int _touchedCount = 0;
};

}  // namespace engine
