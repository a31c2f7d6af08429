#pragma once

#include <map>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/animation/states/TargetAnimationCurve.h"

// A vector that changes over time, with one curve for each axis.
class Vector3AnimationCurve : public BaseAnimationCurve {
 public:
  engine::Curve CurveX, CurveY, CurveZ;

  float GetLength() const override;                  // the length of the longest curve
  engine::Vec3 GetValue(float time) const override;  // zero if one of the curves has no keys

  static Vector3AnimationCurve ZeroCurve();
  int LengthKeys() const;  // the number of keys of the curve with the most keys
  std::map<float, std::vector<engine::Keyframe>> GetAllKeys() const;  // the keys of all three curves, grouped by time

  // --- editing all three curves. Existing keys at the same time are not replaced.
  bool IsContainAnyKeyAtTime(float time) const;
  void AddKey(float time, const engine::Vec3& value);
  void RemoveKey(float time);
  void SetKeyValueByTime(float time, const engine::Vec3& value);

  // --- editing a single curve. Missing keys are ignored.
  static int FindKeyIndexByTime(const engine::Curve& curve, float time);  // -1: none
  static bool ContainsKeyAtTime(const engine::Curve& curve, float time) { return FindKeyIndexByTime(curve, time) >= 0; }
  static void AddKey(engine::Curve& curve, float time, float value);
  static void RemoveKey(engine::Curve& curve, float time);
  static void SetKeyValueByIndex(engine::Curve& curve, int keyIndex, float value);

  static void Describe(engine::ClassBuilder<Vector3AnimationCurve>& is);
};

// A curve for each of four numbers.
class Vector4AnimationCurve : public engine::Component {
 public:
  engine::Curve CurveX = engine::Curve::Linear(0, 0, 1, 0), CurveY = CurveX, CurveZ = CurveX, CurveW = CurveX;

  engine::Vec4 EvaluateVector(float time) const;
  engine::Quat EvaluteQuaternion(float time) const;  // not normalised
  static void Describe(engine::ClassBuilder<Vector4AnimationCurve>& is);
};
