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
    const Vec4* first;
    int step;
    int slot;  // three for each bone
    float weight;
    bool isRotation;
  };

  Ref<AnimationClip> _clip;
  int _version, _lastFrame, _slotCount;
  std::vector<Target> _targets;
};

// Mixes clips by weight, and then lays the mixture on a pose. What their weights leave over stays as the pose has it.
class PoseMixer {
 public:
  // `progress` runs from 0 to 1 through the clip.
  void Add(const BoundClip& clip, float progress, float weight);

  void LayOver(Pose& pose);
  // Moves the pose by as much as the mixture differs from rest.
  void AddTo(Pose& pose);

 private:
  struct Sum {
    Vec4 value;
    float weight = 0;
  };
  static Vec3 Complete(const Sum& sum, const Vec3& rest);
  static Quat Complete(const Sum& sum, const Quat& rest);

  std::vector<Sum> _sums;     // by slot
  std::vector<int> _touched;  // the first _touchedCount are the slots with a weight
  int _touchedCount = 0;
};

}  // namespace engine
