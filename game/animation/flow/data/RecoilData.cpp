#include "game/animation/flow/data/RecoilData.h"

#include <algorithm>

float VectorCurve::GetLastTime() const {
  return std::max({x.Duration(), y.Duration(), z.Duration()});
}

ENGINE_DESCRIBE(VectorCurve) {
  is.Fields<&VectorCurve::x, &VectorCurve::y, &VectorCurve::z>();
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
