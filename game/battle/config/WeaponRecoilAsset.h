#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

ENGINE_ENUM(WeaponRecoilStyle, int32_t, Constant, Curve, RandomRange);

// The degrees by which a shot turns the view about one axis. Here and below, a Vec2 is a range to draw from.
struct RecoilAxisSettings {
  WeaponRecoilStyle style = WeaponRecoilStyle::Constant;
  float ConstShift = 0;
  engine::Vec2 RandomShift;
  engine::Curve Curve;  // over the progress of a burst
  static void Describe(engine::ClassBuilder<RecoilAxisSettings>& is);
};

// How the view kicks, and how it settles.
struct WeaponRecoilDaraWrap {
  float RecoilDampForce = 0;  // how fast it settles, a second
  // The kick comes whole and at once; or it takes one time up and another back; or else RecoilSpeed lets only a share
  // of it through.
  bool IsImmidiateRecoilForce = false, UseDurations = false;
  float RecoilForwardDuration = 0, RecoilBackwardDuration = 0;  // seconds
  float RecoilSpeed = 0;

  RecoilAxisSettings recoilX, recoilY;      // to the right, and up
  float ForceMultiplier = 1;                // not of constant ones
  engine::Vec2 randomXShift, randomYShift;  // on top of a curve
  engine::Vec2 fovShift, zRotationShift;    // degrees

  engine::Vec2 GetRecoilVectorDirection(float progress) const;  // to the right, and down
  float GetFOVShift() const;
  engine::Quat GetZRotationShift() const;
  static void Describe(engine::ClassBuilder<WeaponRecoilDaraWrap>& is);
};

struct HVParameter {
  float HorizontalValue = 0, VerticalValue = 0;
  static void Describe(engine::ClassBuilder<HVParameter>& is);
};

// How the camera kicks when a weapon fires.
class WeaponRecoilAsset : public engine::Asset {
 public:
  WeaponRecoilDaraWrap defaultData, zoomData;
  HVParameter walkMultiplier, jumpMultiplier, crouchMultiplier;  // the camera does not go by these
  static void Describe(engine::ClassBuilder<WeaponRecoilAsset>& is);
};
