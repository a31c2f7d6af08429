#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

ENGINE_ENUM(WeaponRecoilStyle, int32_t, Constant, Curve, RandomRange);

// The angle in degrees by which a shot turns the view around one axis. A Vec2 here and below is a range for a random
// value.
struct RecoilAxisSettings {
  WeaponRecoilStyle style = WeaponRecoilStyle::Constant;
  float ConstShift = 0;
  engine::Vec2 RandomShift;
  engine::Curve Curve;  // the angle as a function of the burst's progress
  static void Describe(engine::ClassBuilder<RecoilAxisSettings>& is);
};

// The recoil of the view, and its recovery.
struct WeaponRecoilDaraWrap {
  float RecoilDampForce = 0;  // fraction of the remaining recoil that is recovered per second
  // The recoil is applied at once (`IsImmidiateRecoilForce`), or moves forward and back in the given durations
  // (`UseDurations`), or is scaled by `RecoilSpeed`.
  bool IsImmidiateRecoilForce = false, UseDurations = false;
  float RecoilForwardDuration = 0, RecoilBackwardDuration = 0;  // seconds
  float RecoilSpeed = 0;

  RecoilAxisSettings recoilX, recoilY;      // to the right, and up
  float ForceMultiplier = 1;                // factor for random and curve recoil, but not for constant recoil
  engine::Vec2 randomXShift, randomYShift;  // ranges of a random angle that is added to the curve's angle
  engine::Vec2 fovShift, zRotationShift;    // degrees

  engine::Vec2 GetRecoilVectorDirection(float progress) const;  // positive is right and down
  float GetFOVShift() const;
  engine::Quat GetZRotationShift() const;
  static void Describe(engine::ClassBuilder<WeaponRecoilDaraWrap>& is);
};

struct HVParameter {
  float HorizontalValue = 0, VerticalValue = 0;
  static void Describe(engine::ClassBuilder<HVParameter>& is);
};

// The camera recoil when a weapon fires.
class WeaponRecoilAsset : public engine::Asset {
 public:
  WeaponRecoilDaraWrap defaultData, zoomData;
  HVParameter walkMultiplier, jumpMultiplier, crouchMultiplier;  // not used by the game
  static void Describe(engine::ClassBuilder<WeaponRecoilAsset>& is);
};
