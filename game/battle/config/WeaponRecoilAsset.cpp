#include "game/battle/config/WeaponRecoilAsset.h"

using namespace engine;

namespace {

float RandomIn(Vec2 range) {
  return Random::Range(range.x, range.y);
}

float AxisRecoil(const RecoilAxisSettings& axis, float progress, Vec2 scatter, float force) {
  if (axis.style == WeaponRecoilStyle::Constant) return axis.ConstShift;
  if (axis.style == WeaponRecoilStyle::RandomRange) return RandomIn(axis.RandomShift) * force;
  return (axis.Curve.Evaluate(progress) + RandomIn(scatter)) * force;
}

}  // namespace

Vec2 WeaponRecoilDaraWrap::GetRecoilVectorDirection(float progress) const {
  return {AxisRecoil(recoilX, progress, randomXShift, ForceMultiplier),
          -AxisRecoil(recoilY, progress, randomYShift, ForceMultiplier)};
}

float WeaponRecoilDaraWrap::GetFOVShift() const {
  return RandomIn(fovShift);
}

Quat WeaponRecoilDaraWrap::GetZRotationShift() const {
  return Quat::Euler(0, 0, RandomIn(zRotationShift));
}

ENGINE_DESCRIBE(RecoilAxisSettings) {
  using Self = RecoilAxisSettings;
  is.Fields<&Self::style, &Self::ConstShift, &Self::RandomShift, &Self::Curve>();
}

ENGINE_DESCRIBE(WeaponRecoilDaraWrap) {
  using Self = WeaponRecoilDaraWrap;
  is.Fields<&Self::RecoilDampForce, &Self::IsImmidiateRecoilForce, &Self::UseDurations, &Self::RecoilForwardDuration,
            &Self::RecoilBackwardDuration, &Self::RecoilSpeed, &Self::recoilX, &Self::recoilY, &Self::ForceMultiplier,
            &Self::randomXShift, &Self::randomYShift, &Self::fovShift, &Self::zRotationShift>();
}

ENGINE_DESCRIBE(HVParameter) {
  is.Fields<&HVParameter::HorizontalValue, &HVParameter::VerticalValue>();
}

ENGINE_DESCRIBE(WeaponRecoilAsset) {
  using Self = WeaponRecoilAsset;
  is.Fields<&Self::defaultData, &Self::zoomData, &Self::walkMultiplier, &Self::jumpMultiplier,
            &Self::crouchMultiplier>();
}
