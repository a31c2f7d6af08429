#pragma once

#include <vector>

namespace engine {

struct Keyframe {
  float time = 0, value = 0;
  float inTangent = 0, outTangent = 0;
  bool operator==(const Keyframe&) const = default;
};

// A function of time through keyframes, interpolated with cubic curves. Outside its keys, it has the value of the
// nearest one.
class Curve {
 public:
  Curve() = default;
  explicit Curve(std::vector<Keyframe> keys);
  static Curve Linear(float startTime, float startValue, float endTime, float endValue);
  static Curve EaseInOut(float startTime, float startValue, float endTime, float endValue);
  static Curve Constant(float value);

  float Evaluate(float time) const;  // 0 without keys
  const std::vector<Keyframe>& Keys() const { return _keys; }
  void AddKey(const Keyframe& key);
  float Duration() const;  // time of the last key
  bool operator==(const Curve&) const = default;

 private:
  std::vector<Keyframe> _keys;  // sorted by time
};

}  // namespace engine
