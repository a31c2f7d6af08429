#pragma once

#include <map>
#include <set>

#include "engine/animation/AnimationClip.h"
#include "engine/model/ScriptReader.h"

namespace engine {

// Reads the lines of a clip file. The lines of a clip are rules that pose the rig in each frame.
class ClipReader : public ScriptReader {
 public:
  struct Clip {
    std::string name;
    float length = 0;
    bool isLooping = false;
    std::vector<SampledTrack> tracks;
    std::vector<AnimationEvent> events;
  };

  ClipReader() : ScriptReader("Animations/") {}
  std::vector<Clip> Read(std::string_view path);

 private:
  // A vector that changes over the clip's time. It is defined by formulas, or by keyframes with smooth interpolation.
  struct Path {
    struct Key {
      float time;
      Formula x, y, z;
      Vec3 At(float t) const { return {x.At(t), y.At(t), z.At(t)}; }
    };
    std::vector<Key> keys;
    Vec3 sign = Vec3::One();  // -1 for each component that is negated because the rule is mirrored
    Vec3 At(float t) const;
  };
  // The options that may follow the values of a rule.
  struct Options {
    int within = 0;
    Formula weight = 1;
    std::optional<Path> turn;
  };

  void ReadLine(const std::string& verb) override;
  void Within(const Mat4& place, const std::function<void()>& inner) override;
  void ReadRig();
  void ReadLimb();
  void ReadClip();
  void ReadEvent();
  void ReadOffset(AnimatedProperty property);
  void ReadPlace();
  void ReadFace();
  void ReadReach();
  void ReadValue();

  int ReadBone();
  Path ReadPath(AnimatedProperty property);
  Options ReadOptions();
  void Touch(int bone, AnimatedProperty property) { _touched.emplace(bone, property); }
  std::vector<SampledTrack> Sample(float length);

  Pose _pose;
  std::map<std::string, Limb> _limbs;
  std::vector<Clip> _clips;
  Vec3 _mirror = Vec3::One();

  // State of the current clip.
  bool _isInClip = false;
  std::vector<std::function<void(float t)>> _rules;
  std::set<std::pair<int, AnimatedProperty>> _touched;
  std::map<int, std::string> _valueNames;
};

}  // namespace engine
