#pragma once

#include "engine/scene/SceneObject.h"

ENGINE_ENUM(ShakeSettingType, uint8_t, None, Radius, AngleRadius, Spot, Curve);

// The range of a shake's random strength: in metres, or in degrees of roll for ShakeSettingType::AngleRadius.
struct Radius {
  float minRadius = 0, maxRadius = 0;
  float GetRandomRadius() const { return engine::Random::Range(minRadius, maxRadius); }
  static void Describe(engine::ClassBuilder<Radius>& is);
};

// A box, defined by two corners.
struct Spot {
  engine::Vec3 min, max;
  engine::Vec3 GetRandomSpotPoint() const;
  static void Describe(engine::ClassBuilder<Spot>& is);
};

// A Spot, as stored in a weapon's data.
struct WeaponCameraShakeSpot {
  float MinX = 0, MaxX = 0, MinY = 0, MaxY = 0, MinZ = 0, MaxZ = 0;
  static void Describe(engine::ClassBuilder<WeaponCameraShakeSpot>& is);
};

struct WeaponCameraShakeRadius {
  float MinRadius = 0, MaxRadius = 0;
  static void Describe(engine::ClassBuilder<WeaponCameraShakeRadius>& is);
};

// The range from which the offset of a camera shake is chosen.
class CameraShakeParameters {
 public:
  ShakeSettingType ParametersType = ShakeSettingType::None;
  ::Radius Radius;
  ::Spot Spot;
  bool Random = false;  // true: the direction of the roll is random; false: it alternates
  float ShakeReturn = 0;
  bool LimitReturn = false, Additive = false;

  void SetRadiusVector(const WeaponCameraShakeRadius& radius) { Radius = {radius.MinRadius, radius.MaxRadius}; }
  void SetSpotVector(const WeaponCameraShakeSpot& box) {
    Spot = {{box.MinX, box.MinY, box.MinZ}, {box.MaxX, box.MaxY, box.MaxZ}};
  }

  engine::Vec3 GetRandomVector();  // an offset or a roll, depending on `ParametersType`
  engine::Vec3 GetRandomRadialVector() const;
  engine::Vec3 GetRandomAnglularVector() { return {0, 0, GetRandomAngle()}; }
  engine::Vec3 GetRandomSpotvector() const { return Spot.GetRandomSpotPoint(); }
  float GetRandomAngle();

  static void Describe(engine::ClassBuilder<CameraShakeParameters>& is);

 private:
  float sign = 0;  // direction of the last roll
};

// Marks an object that is shaken by shots.
class ShotShakeController : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<ShotShakeController>& is);
};
