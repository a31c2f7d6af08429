/*
 * Draws a random offset for a shake: a point in a flat ring, a roll around z or a point in a box,
 * depending on `ParametersType`. The types None and Curve give zero.
 */
#include "game/battle/world/effects/CameraShakeParameters.h"

using namespace engine;

Vec3 CameraShakeParameters::GetRandomVector() {
  if (ParametersType == ShakeSettingType::Radius) return GetRandomRadialVector();
  if (ParametersType == ShakeSettingType::AngleRadius) return GetRandomAnglularVector();
  return ParametersType == ShakeSettingType::Spot ? GetRandomSpotvector() : Vec3();
}

Vec3 CameraShakeParameters::GetRandomRadialVector() const {
  const float angle = engine::Random::Value() * 2 * kPi;
  return Vec3{std::cos(angle), std::sin(angle), 0} * engine::Random::Range(Radius.x, Radius.y);
}

Vec3 CameraShakeParameters::GetRandomSpotvector() const {
  return SpotMin +
         (SpotMax - SpotMin) * Vec3{engine::Random::Value(), engine::Random::Value(), engine::Random::Value()};
}

float CameraShakeParameters::GetRandomAngle() {
  // Without `Random` the sides alternate. `sign` starts at 0, so the first roll is positive: with
  // a radius of 2 to 5 it lies between 2 and 5, the next between -5 and -2.
  const bool isNegative = Random ? engine::Random::Value() < 0.5f : sign > 0;
  sign = isNegative ? -1 : 1;
  return sign * engine::Random::Range(Radius.x, Radius.y);
}

ENGINE_DESCRIBE(CameraShakeParameters) {
  using Self = CameraShakeParameters;
  is.Fields<&Self::ParametersType, &Self::Radius, &Self::SpotMin, &Self::SpotMax, &Self::Random, &Self::ShakeReturn,
            &Self::LimitReturn, &Self::Additive>();
}

ENGINE_DESCRIBE(ShotShakeController) {}
