#pragma once

#include "engine/scene/SceneObject.h"

ENGINE_ENUM(ShakeSettingType, uint8_t, None, Radius, AngleRadius, Spot, Curve);

// From where the offset of a camera's shake is drawn.
class CameraShakeParameters {
 public:
  ShakeSettingType ParametersType = ShakeSettingType::None;
  engine::Vec2 Radius;            // the least and the most: metres, or degrees of roll
  engine::Vec3 SpotMin, SpotMax;  // the corners of a box
  bool Random = false;            // the side of a roll; else they take turns
  float ShakeReturn = 0;
  bool LimitReturn = false, Additive = false;

  engine::Vec3 GetRandomVector();  // of its type
  engine::Vec3 GetRandomRadialVector() const;
  engine::Vec3 GetRandomAnglularVector() { return {0, 0, GetRandomAngle()}; }
  engine::Vec3 GetRandomSpotvector() const;
  float GetRandomAngle();

  static void Describe(engine::ClassBuilder<CameraShakeParameters>& is);

 private:
  float sign = 0;  // of the last roll
};

// Marks an object that shots shake.
class ShotShakeController : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<ShotShakeController>& is);
};
