/*
 * Evaluates and edits vectors whose axes are stored as separate curves. The vector methods apply
 * the single-curve helpers to X, Y and Z in turn, and these helpers find keys by approximate time.
 * The axes may therefore have different keys, and an edit can affect some of them and skip others.
 */
#include "game/animation/states/Vector3AnimationCurve.h"

#include <algorithm>

using namespace engine;

float Vector3AnimationCurve::GetLength() const {
  // With durations of 1, 2 and 0.5 the length is 2, so the shorter curves are also evaluated after
  // their last key.
  return std::max({CurveX.Duration(), CurveY.Duration(), CurveZ.Duration()});
}

Vec3 Vector3AnimationCurve::GetValue(float time) const {
  if (CurveX.Keys().empty() || CurveY.Keys().empty() || CurveZ.Keys().empty()) return {};
  return {CurveX.Evaluate(time), CurveY.Evaluate(time), CurveZ.Evaluate(time)};
}

Vector3AnimationCurve Vector3AnimationCurve::ZeroCurve() {
  Vector3AnimationCurve curve;
  // Gives each axis a key, because `GetValue` does not evaluate anything while one curve is empty.
  curve.AddKey(0, {});
  return curve;
}

int Vector3AnimationCurve::LengthKeys() const {
  return static_cast<int>(std::max({CurveX.Keys().size(), CurveY.Keys().size(), CurveZ.Keys().size()}));
}

std::map<float, std::vector<Keyframe>> Vector3AnimationCurve::GetAllKeys() const {
  std::map<float, std::vector<Keyframe>> keys;
  for (const Curve* curve : {&CurveX, &CurveY, &CurveZ}) {
    // Groups by exact time, unlike `FindKeyIndexByTime`. Keys are added in the order X, Y, Z, but
    // a group does not tell which axis is absent: if X has keys at 0 and 1, Y at 0 and Z at 1,
    // both groups have two keys.
    for (const Keyframe& key : curve->Keys()) keys[key.time].push_back(key);
  }
  return keys;
}

bool Vector3AnimationCurve::IsContainAnyKeyAtTime(float time) const {
  return ContainsKeyAtTime(CurveX, time) || ContainsKeyAtTime(CurveY, time) || ContainsKeyAtTime(CurveZ, time);
}

void Vector3AnimationCurve::AddKey(float time, const Vec3& value) {
  // Each axis is checked separately. If only X has a key at this time, X keeps its value, and Y
  // and Z get new keys.
  AddKey(CurveX, time, value.x);
  AddKey(CurveY, time, value.y);
  AddKey(CurveZ, time, value.z);
}

void Vector3AnimationCurve::RemoveKey(float time) {
  for (Curve* curve : {&CurveX, &CurveY, &CurveZ}) RemoveKey(*curve, time);
}

void Vector3AnimationCurve::SetKeyValueByTime(float time, const Vec3& value) {
  // The index is looked up for each axis, because the same time can have a different index in each
  // curve. An axis without the key gives -1, which `SetKeyValueByIndex` ignores.
  SetKeyValueByIndex(CurveX, FindKeyIndexByTime(CurveX, time), value.x);
  SetKeyValueByIndex(CurveY, FindKeyIndexByTime(CurveY, time), value.y);
  SetKeyValueByIndex(CurveZ, FindKeyIndexByTime(CurveZ, time), value.z);
}

int Vector3AnimationCurve::FindKeyIndexByTime(const Curve& curve, float time) {
  const std::vector<Keyframe>& keys = curve.Keys();
  const auto found = std::ranges::find_if(keys, [=](const Keyframe& key) { return Approximately(key.time, time); });
  return found == keys.end() ? -1 : static_cast<int>(found - keys.begin());
}

void Vector3AnimationCurve::AddKey(Curve& curve, float time, float value) {
  if (!ContainsKeyAtTime(curve, time)) curve.AddKey({time, value});
}

void Vector3AnimationCurve::RemoveKey(Curve& curve, float time) {
  const int index = FindKeyIndexByTime(curve, time);
  if (index < 0) return;
  // The keys are changed in a copy that replaces the curve, so references to the old keys must not
  // be used afterwards.
  std::vector<Keyframe> keys = curve.Keys();
  keys.erase(keys.begin() + index);
  curve = Curve(std::move(keys));
}

void Vector3AnimationCurve::SetKeyValueByIndex(Curve& curve, int keyIndex, float value) {
  if (keyIndex < 0 || keyIndex >= std::ssize(curve.Keys())) return;
  std::vector<Keyframe> keys = curve.Keys();
  keys[keyIndex].value = value;
  curve = Curve(std::move(keys));
}

Vec4 Vector4AnimationCurve::EvaluateVector(float time) const {
  return {CurveX.Evaluate(time), CurveY.Evaluate(time), CurveZ.Evaluate(time), CurveW.Evaluate(time)};
}

Quat Vector4AnimationCurve::EvaluteQuaternion(float time) const {
  const auto [x, y, z, w] = EvaluateVector(time);
  return {x, y, z, w};
}

ENGINE_DESCRIBE(Vector4AnimationCurve) {
  using Self = Vector4AnimationCurve;
  is.Fields<&Self::CurveX, &Self::CurveY, &Self::CurveZ, &Self::CurveW>();
}

ENGINE_DESCRIBE(Vector3AnimationCurve) {
  using Self = Vector3AnimationCurve;
  is.Base<BaseAnimationCurve>();
  is.Fields<&Self::CurveX, &Self::CurveY, &Self::CurveZ>();
}
