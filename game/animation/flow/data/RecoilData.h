#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

// Three curves over one time. A curve without keys is missing.
struct VectorCurve {
  engine::Curve x = engine::Curve::Linear(0, 0, 1, 0), y = x, z = x;
  engine::Curve all;  // where it has keys, it stands for the three

  bool IsValid() const;
  float GetLastTime() const;
  engine::Vec3 Evaluate(float time) const;
  static void Describe(engine::ClassBuilder<VectorCurve>& is);
};

// How far a kick is on its way, from its start (0) to its target (1): for a single shot, and for those of a burst.
struct RecoilCurves {
  VectorCurve semiRotCurve, semiLocCurve, autoRotCurve, autoLocCurve;
  static void Describe(engine::ClassBuilder<RecoilCurves>& is);
};

// How a weapon kicks. A Vec2 is a range to draw from; a Vec4 is two, of which chance takes one.
class RecoilData : public engine::Asset {
 public:
  // --- a shot's target: degrees, and metres
  engine::Vec2 pitch;  // down is positive
  engine::Vec4 yaw, roll;
  engine::Vec2 kickRight, kickUp, kickback;  // along x, y and z
  engine::Vec3 aimRot, aimLoc;               // scale them while aiming
  bool smoothRoll = false;                   // rolls to either side in turn

  // --- its way there and back
  float playRate = 0;  // of the curves
  RecoilCurves recoilCurves;
  engine::Vec3 smoothRot, smoothLoc;  // how fast a burst's output follows; 0: at once
  engine::Vec3 extraRot, extraLoc;    // scale a burst's output; 0 counts as 1

  // --- the drift over many shots, and the push with which a burst begins
  engine::Vec2 noiseX, noiseY;
  engine::Vec2 noiseAccel, noiseDamp;  // speeds, for x and for y
  float noiseScalar = 1;               // while aiming
  float pushAmount = 0, pushAccel = 0, pushDamp = 0;

  // --- the share of the turn that a body's bones take, for each axis
  engine::Vec3 neckAxisWeight, ribcageAxisWeight, rightCollarboneAxisWeight, spine1AxisWeight, spine2AxisWeight,
      headAxisWeight, hipsAxisWeight;
  bool enableLeftHandConstraint = true;  // the left hand goes with the weapon

  static void Describe(engine::ClassBuilder<RecoilData>& is);
};
