/*
 * Evaluates a curve by cubic Hermite interpolation between the two keys around a time. The
 * constructor and AddKey keep the keys sorted, which the binary search in Evaluate needs.
 */
#include "engine/base/Curve.h"

#include <algorithm>
#include <cmath>

namespace engine {

Curve::Curve(std::vector<Keyframe> keys) : _keys(std::move(keys)) {
  std::ranges::stable_sort(_keys, {}, &Keyframe::time);
}

Curve Curve::Linear(float startTime, float startValue, float endTime, float endValue) {
  const float slope = endTime == startTime ? 0 : (endValue - startValue) / (endTime - startTime);
  return Curve({{startTime, startValue, slope, slope}, {endTime, endValue, slope, slope}});
}

Curve Curve::EaseInOut(float startTime, float startValue, float endTime, float endValue) {
  return Curve({{startTime, startValue, 0, 0}, {endTime, endValue, 0, 0}});
}

Curve Curve::Constant(float value) {
  return Curve({{0, value, 0, 0}});
}

float Curve::Evaluate(float time) const {
  if (_keys.empty()) return 0;
  if (time <= _keys.front().time) return _keys.front().value;
  if (time >= _keys.back().time) return _keys.back().value;
  // The checks above ensure a key on either side, with from.time <= time < to.time, so `length` is
  // above 0 even if keys share a time.
  const auto next = std::ranges::upper_bound(_keys, time, {}, &Keyframe::time);
  const Keyframe& to = *next;
  const Keyframe& from = *std::prev(next);
  // An infinite tangent makes a step.
  if (std::isinf(from.outTangent) || std::isinf(to.inTangent)) return from.value;
  const float length = to.time - from.time;
  const float t = (time - from.time) / length;
  const float t2 = t * t, t3 = t2 * t;
  // Tangents are slopes per unit of time, hence the factor `length`. EaseInOut from 0 to 10 over 2
  // seconds gives, at 0.5, t = 0.25 and 0.15625 * 10 = 1.5625.
  return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * from.outTangent * length +
         (3 * t2 - 2 * t3) * to.value + (t3 - t2) * to.inTangent * length;
}

void Curve::AddKey(const Keyframe& key) {
  _keys.insert(std::ranges::upper_bound(_keys, key.time, {}, &Keyframe::time), key);
}

float Curve::Duration() const {
  return _keys.empty() ? 0 : _keys.back().time;
}

}  // namespace engine
