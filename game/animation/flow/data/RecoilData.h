#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

// A vector that changes over time, with one curve for each axis. Invalid if x, y or z has no keys, unless `all` has
// some.
struct VectorCurve {
  engine::Curve x = engine::Curve::Linear(0, 0, 1, 0), y = x, z = x;
  engine::Curve all;  // if it has keys, it replaces x, y and z

  bool IsValid() const;
  float GetLastTime() const;
  engine::Vec3 Evaluate(float time) const;
  static void Describe(engine::ClassBuilder<VectorCurve>& is);
};

// The progress of a recoil from its start (0) to its target (1), for a single shot and for the shots of a burst.
struct RecoilCurves {
  VectorCurve semiRotCurve, semiLocCurve, autoRotCurve, autoLocCurve;
  static void Describe(engine::ClassBuilder<RecoilCurves>& is);
};

// The recoil of a weapon. A Vec2 is a range for a random value. A Vec4 is two ranges, one of which is chosen at random.
class RecoilData : public engine::Asset {
 public:
  // --- the target of a shot's recoil, in degrees and metres
  engine::Vec2 pitch;  // down is positive
  engine::Vec4 yaw, roll;
  engine::Vec2 kickRight, kickUp, kickback;  // along x, y and z
  engine::Vec3 aimRot, aimLoc;               // factors for the recoil's rotation and translation while aiming
  bool smoothRoll = false;                   // the roll alternates between left and right

  // --- the movement to the target and back
  float playRate = 0;  // playback speed of the curves
  RecoilCurves recoilCurves;
  engine::Vec3 smoothRot, smoothLoc;  // how fast the weapon follows the recoil of a burst; 0: without delay
  engine::Vec3 extraRot, extraLoc;    // factors for the recoil of a burst; 0 counts as 1

  // --- the drift over many shots, and the push at the start of a burst
  engine::Vec2 noiseX, noiseY;
  engine::Vec2 noiseAccel, noiseDamp;  // how fast the drift builds up and fades, for x and y
  float noiseScalar = 1;               // factor for the drift while aiming
  float pushAmount = 0, pushAccel = 0, pushDamp = 0;

  // --- the fraction of the rotation that each bone of the body takes, by axis
  engine::Vec3 neckAxisWeight, ribcageAxisWeight, rightCollarboneAxisWeight, spine1AxisWeight, spine2AxisWeight,
      headAxisWeight, hipsAxisWeight;
  bool enableLeftHandConstraint = true;  // the left hand moves with the weapon

  static void Describe(engine::ClassBuilder<RecoilData>& is);
};
