/*
 * Evaluates vector curves in which one shared curve can stand in for the three axis curves, and
 * describes the recoil types to the engine. The methods of VectorCurve choose by the same test,
 * whether `all` has keys, so that validity, length and value refer to the same curves.
 */
#include "game/animation/flow/data/RecoilData.h"

#include <algorithm>

using namespace engine;

bool VectorCurve::IsValid() const {
  return !all.Keys().empty() || !(x.Keys().empty() || y.Keys().empty() || z.Keys().empty());
}

float VectorCurve::GetLastTime() const {
  // Without a shared curve, the longest axis counts: durations of 0.3, 0.5 and 0.2 give 0.5.
  return all.Keys().empty() ? std::max({x.Duration(), y.Duration(), z.Duration()}) : all.Duration();
}

Vec3 VectorCurve::Evaluate(float time) const {
  // A shared value of 0.4 becomes (0.4, 0.4, 0.4).
  return all.Keys().empty() ? Vec3{x.Evaluate(time), y.Evaluate(time), z.Evaluate(time)}
                            : Vec3::One() * all.Evaluate(time);
}

ENGINE_DESCRIBE(VectorCurve) {
  is.Fields<&VectorCurve::x, &VectorCurve::y, &VectorCurve::z, &VectorCurve::all>();
}

ENGINE_DESCRIBE(RecoilCurves) {
  using Self = RecoilCurves;
  is.Fields<&Self::semiRotCurve, &Self::semiLocCurve, &Self::autoRotCurve, &Self::autoLocCurve>();
}

ENGINE_DESCRIBE(RecoilData) {
  using Self = RecoilData;
  is.Fields<&Self::pitch, &Self::yaw, &Self::roll, &Self::kickRight, &Self::kickUp, &Self::kickback, &Self::aimRot,
            &Self::aimLoc, &Self::smoothRoll>();
  is.Fields<&Self::playRate, &Self::recoilCurves, &Self::smoothRot, &Self::smoothLoc, &Self::extraRot,
            &Self::extraLoc>();
  is.Fields<&Self::noiseX, &Self::noiseY, &Self::noiseAccel, &Self::noiseDamp, &Self::noiseScalar, &Self::pushAmount,
            &Self::pushAccel, &Self::pushDamp>();
  is.Fields<&Self::neckAxisWeight, &Self::ribcageAxisWeight, &Self::rightCollarboneAxisWeight, &Self::spine1AxisWeight,
            &Self::spine2AxisWeight, &Self::headAxisWeight, &Self::hipsAxisWeight, &Self::enableLeftHandConstraint>();
}
