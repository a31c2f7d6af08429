#pragma once

#include <map>
#include <set>

#include "engine/animation/AnimationClip.h"
#include "engine/model/ScriptReader.h"

namespace engine {

// Reads the lines of a file of clips. A clip's lines are rules, which pose the rig for each of its frames.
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
  // Three numbers over the clip's time: formulas, or keys with a smooth way between them.
  struct Path {
    struct Key {
      float time;
      Formula x, y, z;
      Vec3 At(float t) const { return {x.At(t), y.At(t), z.At(t)}; }
    };
    std::vector<Key> keys;
    Vec3 sign = Vec3::One();  // what a mirror makes of them
    Vec3 At(float t) const;
  };
  // What may follow the numbers of a rule.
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

  // Of the clip that is being read.
  bool _isInClip = false;
  std::vector<std::function<void(float t)>> _rules;
  std::set<std::pair<int, AnimatedProperty>> _touched;
  std::map<int, std::string> _valueNames;
};

}  // namespace engine
