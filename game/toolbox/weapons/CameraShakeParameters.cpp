/*
 * Picks random offsets for a camera shake from a box, a ring or a range of roll angles.
 * GetRandomVector chooses the method by ParametersType. The roll also depends on the previous one,
 * whose direction is kept in sign.
 */
#include "game/toolbox/weapons/CameraShakeParameters.h"

using namespace engine;

Vec3 Spot::GetRandomSpotPoint() const {
  // Each axis draws its own number. A box from -1 to 1 on x gives 0 for a draw of 0.5, and an axis
  // with equal bounds always gives that bound.
  return min + (max - min) * Vec3{Random::Value(), Random::Value(), Random::Value()};
}

ENGINE_DESCRIBE(Radius) {
  is.Fields<&Radius::minRadius, &Radius::maxRadius>();
}

ENGINE_DESCRIBE(Spot) {
  is.Fields<&Spot::min, &Spot::max>();
}

Vec3 CameraShakeParameters::GetRandomVector() {
  if (ParametersType == ShakeSettingType::Radius) return GetRandomRadialVector();
  if (ParametersType == ShakeSettingType::AngleRadius) return GetRandomAnglularVector();
  // None and Curve have no range here and give the default vector.
  return ParametersType == ShakeSettingType::Spot ? GetRandomSpotvector() : Vec3();
}

Vec3 CameraShakeParameters::GetRandomRadialVector() const {
  const float angle = engine::Random::Value() * 2 * kPi;
  // The point lies in the x-y plane, so z stays 0. With both radii at 2, it is always on a circle
  // of radius 2.
  return Vec3{std::cos(angle), std::sin(angle), 0} * Radius.GetRandomRadius();
}

float CameraShakeParameters::GetRandomAngle() {
  // Without Random, sign starts at 0, which is not above 0, so the first roll is positive, the
  // second negative and so on.
  const bool isNegative = Random ? engine::Random::Value() < 0.5f : sign > 0;
  sign = isNegative ? -1 : 1;
  return sign * Radius.GetRandomRadius();
}

ENGINE_DESCRIBE(CameraShakeParameters) {
  using Self = CameraShakeParameters;
  is.Fields<&Self::ParametersType, &Self::Radius, &Self::Spot, &Self::Random, &Self::ShakeReturn, &Self::LimitReturn,
            &Self::Additive>();
}

// The component has no fields to store.
ENGINE_DESCRIBE(ShotShakeController) {}

ENGINE_DESCRIBE(WeaponCameraShakeSpot) {
  using Self = WeaponCameraShakeSpot;
  is.Fields<&Self::MinX, &Self::MaxX, &Self::MinY, &Self::MaxY, &Self::MinZ, &Self::MaxZ>();
}
ENGINE_DESCRIBE(WeaponCameraShakeRadius) {
  using Self = WeaponCameraShakeRadius;
  is.Fields<&Self::MinRadius, &Self::MaxRadius>();
}
