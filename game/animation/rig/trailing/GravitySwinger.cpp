/*
 * Swings an object about the x and z axes after its connector has turned, and otherwise follows
 * the connector's y angle. In each frame, SwingAfterTurn compares the connector's rotation with
 * the last one and may reset a reach to the full range; OnFrame then swings within that reach and
 * shrinks it.
 */
#include "game/animation/rig/trailing/GravitySwinger.h"

#include "engine/base/Time.h"
#include "game/core/services/StaticAndConstItems.h"
#include "game/core/utils/UtilsGeometry.h"

using namespace engine;

void GravitySwinger::OnFrame() {
  if (!_mainConnector) return;
  SwingAfterTurn(_mainConnector->Rotation());
  const auto swing = [&](float& reach) {
    const float angle = Utils::pingPongSwingAngle(-reach, reach, _swingSpeed);
    reach = MoveTowards(reach, 0, _damping * Time::Delta());
    return angle;
  };
  const Vec3 angles{swing(_currentXSwingRateAngle), _mainConnector->EulerAngles().y, swing(_currentZSwingRateAngle)};
  Owner().SetEulerAngles(angles + StaticAndConstItems::TrinketModelAttachRotationEuler);
  if (!useLimits) return;
  const Vec3 local = Owner().LocalEulerAngles();
  Owner().SetLocalEulerAngles({local.x, local.y, Utils::ClampEulerAngle(local.z, zMinLimit, zMaxLimit)});
}

void GravitySwinger::SwingAfterTurn(const Quat& connector) {
  constexpr float kMinTurnDegrees = 0.01f;  // smaller angles are rounding errors
  // The first call has no earlier rotation, so it compares the connector with itself and starts no
  // swing.
  const Quat before = std::exchange(_connectorLastRotation, connector).value_or(connector);
  const Vec3 turn = (connector * before.Inverse()).EulerAngles();
  // A turn of -1 degree can read as 359, which DeltaAngle brings back to -1. A turn about x takes
  // precedence over z, and one about y alone starts no swing.
  if (std::fabs(DeltaAngle(0, turn.x)) > kMinTurnDegrees) {
    _currentXSwingRateAngle = _angleRange;
  } else if (std::fabs(DeltaAngle(0, turn.z)) > kMinTurnDegrees) {
    _currentZSwingRateAngle = _angleRange;
  }
}

ENGINE_DESCRIBE(GravitySwinger) {
  using Self = GravitySwinger;
  is.Fields<&Self::_mainConnector, &Self::_angleRange, &Self::_swingSpeed, &Self::_damping, &Self::useLimits,
            &Self::zMinLimit, &Self::zMaxLimit>();
}
