#pragma once

#include <vector>

namespace engine {

struct Keyframe {
  float time = 0, value = 0;
  float inTangent = 0, outTangent = 0;
  bool operator==(const Keyframe&) const = default;
};

// A value over time through keyframes joined by cubic pieces. Outside its keys it keeps the nearest key's value.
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
  float Duration() const;  // the last key's time
  bool operator==(const Curve&) const = default;

 private:
  std::vector<Keyframe> _keys;  // by time
};

}  // namespace engine
