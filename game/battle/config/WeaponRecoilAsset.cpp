#include "game/battle/config/WeaponRecoilAsset.h"

using namespace engine;

namespace {

float DrawKickFrom(Vec2 range) {
  return Random::Range(range.x, range.y);
}

float KickOfAxis(const RecoilAxisSettings& axis, float progress, Vec2 scatter, float force) {
  if (axis.style == WeaponRecoilStyle::Constant) return axis.ConstShift;
  if (axis.style == WeaponRecoilStyle::RandomRange) return DrawKickFrom(axis.RandomShift) * force;
  return (axis.Curve.Evaluate(progress) + DrawKickFrom(scatter)) * force;
}

}  // namespace

Vec2 WeaponRecoilDaraWrap::GetRecoilVectorDirection(float progress) const {
  return {KickOfAxis(recoilX, progress, randomXShift, ForceMultiplier),
          -KickOfAxis(recoilY, progress, randomYShift, ForceMultiplier)};
}

float WeaponRecoilDaraWrap::GetFOVShift() const {
  return DrawKickFrom(fovShift);
}

Quat WeaponRecoilDaraWrap::GetZRotationShift() const {
  return Quat::Euler(0, 0, DrawKickFrom(zRotationShift));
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
