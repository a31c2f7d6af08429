/*
 * Shows a unit slightly in the past, so that there are usually updates on both sides of the shown
 * time to blend. Init must come before StartReceiving, which sets the first pose and lets
 * ReceiveTransform fill the buffer. UpdateInterpolator then works out a pose each frame, keeps it
 * in _lastPosition and _lastRotation, and passes both to the unit. The derived classes change how
 * a blended pose reaches these fields, or how angles are blended.
 */
#include "game/battle/world/motion/NetworkInterpolators.h"

#include "engine/base/Log.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/core/config/NetworkDev.h"
#include "game/core/utils/BitUtils.h"
#include "game/core/utils/SmoothingFactor.h"
#include "game/net/battle/events/UnitEvents.h"

using namespace engine;

NetworkTransformData NetworkTransformData::Of(const battle::BattleUnitMoveEvent& move) {
  // A missing rotation stays empty instead of becoming zero angles, which would turn the unit.
  return {move.Position, move.Rotation ? std::optional(move.Rotation->Degrees()) : std::nullopt, move.Timestamp};
}

NetworkTransformData NetworkTransformData::Of(const battle::TrajectoryPoint& point) {
  return {point.Position, BitUtils::UnpackVector3(point.Rotation), point.Timestamp};
}

ENGINE_DESCRIBE(NetworkTransformData) {
  is.Fields<&NetworkTransformData::Position, &NetworkTransformData::Rotation, &NetworkTransformData::Timestamp>();
}

// --- Base class

void INetworkInterpolator::StartReceiving(const Vec3& startPos, const Vec3& startRot) {
  if (!_affectedUnit) return Log::Error("[{0}.StartReceiving] Has no affected unit!", _logName);
  // Updates may lack a position or rotation, so these values are shown until the first one that
  // has it.
  _lastPosition = startPos;
  _lastRotation = startRot;
  _isRunning = true;
}

void INetworkInterpolator::StopReceiving() {
  _isRunning = false;
  _buffer.Clear();
}

void INetworkInterpolator::Clean() {
  _buffer.Clear();
  // _isRunning keeps its value. The null unit is what stops UpdateInterpolator, until Init is
  // called again.
  _affectedUnit = nullptr;
}

void INetworkInterpolator::ReceiveTransform(const NetworkTransformData& nTrData) {
  // An update without either part would still count as the newest one and leave nothing to move
  // to.
  if (_isRunning && (nTrData.Position || nTrData.Rotation)) _buffer.Insert(nTrData);
}

void INetworkInterpolator::UpdateInterpolator(bool useForceIfNeed) {
  using enum NetworkInterpolationMode;
  if (!_isRunning || _buffer.IsEmpty() || !_affectedUnit) return;
  const NetworkInterpolationMode mode = NetworkDev::InterpolationMode;
  if (mode != SMOOTH_LINEAR_IN && mode != SMOOTH_LINEAR_IN_EX) {
    return Log::Error("[{0}.Update] Can't perform interpolation. Unknown NetworkInterpolationMode '{1}'!", _logName,
                      mode);
  }
  // At battle time 10000 with a back time of 400, the shown time is 9600. A newest update at 9650
  // allows blending; one at 9500 does not.
  if (const int time = BattleTimeMSec() - _interpolationBackTime; time < _buffer[0].Timestamp) {
    Interpolate(time);
  } else if (mode == SMOOTH_LINEAR_IN_EX) {
    EaseToNewest(useForceIfNeed ? 1 : SmoothingFactor(kEasing));
  } else {
    // In this mode the unit isn't called at all, so it stays at its last pose until a newer update
    // arrives.
    return;
  }
  _affectedUnit->ProcessInterpolationResults(_lastPosition, _lastRotation);
}

// Shows the pose at this time. An update may leave out values that have not changed.
void INetworkInterpolator::Interpolate(int time) {
  const auto [older, newer, fraction] = _buffer.UpdatesAround(time, &NetworkTransformData::Timestamp);
  // If only the newer update lacks a part, the older value is held. If the older one lacks it, the
  // last shown value stays, even when the newer one has it.
  if (older.Position) ShowPosition(Lerp(*older.Position, newer.Position.value_or(*older.Position), fraction));
  if (older.Rotation) ShowRotation(*older.Rotation, newer.Rotation.value_or(*older.Rotation), fraction);
}

// Writes the fields directly, bypassing ShowPosition and ShowRotation, so a share of 1 reaches the
// newest pose at once in derived classes too. With a share of 0.2, a distance of 10 shrinks to 8,
// then to 6.4.
void INetworkInterpolator::EaseToNewest(float share) {
  const NetworkTransformData& newest = _buffer[0];
  if (newest.Position) _lastPosition = Lerp(_lastPosition, *newest.Position, share);
  if (newest.Rotation) _lastRotation = BlendAngles(_lastRotation, *newest.Rotation, share);
}

void INetworkInterpolator::ShowRotation(const Vec3& older, const Vec3& newer, float fraction) {
  _lastRotation = BlendAngles(older, newer, fraction);
}

Vec3 INetworkInterpolator::BlendAngles(const Vec3& from, const Vec3& to, float fraction) const {
  return Clerp(from, to, fraction);
}

ENGINE_DESCRIBE(INetworkInterpolator) {
  is.Fields<&INetworkInterpolator::_interpolationBackTime>();
}

// --- Derived classes

void NetworkInterpolatorDoubleLerp::ShowPosition(const Vec3& blended) {
  // Starts from the last shown position, not from the older update, so the unit trails the blended
  // path and corners are rounded off.
  _lastPosition = Lerp(_lastPosition, blended, SmoothingFactor(_lerpSmooth));
}

void NetworkInterpolatorDoubleLerp::ShowRotation(const Vec3& older, const Vec3& newer, float fraction) {
  // The inner blend finds the rotation for the shown time, and the outer one eases towards it.
  // _lerpSmooth has no effect here; it tunes only the position.
  _lastRotation = Clerp(_lastRotation, Clerp(older, newer, fraction), SmoothingFactor(kEasing));
}

// Used for interpolating and for easing alike. The result goes back to Euler degrees, because the
// unit and _lastRotation expect them.
Vec3 NetworkInterpolatorQuaternion::BlendAngles(const Vec3& from, const Vec3& to, float fraction) const {
  return Lerp(Quat::Euler(from), Quat::Euler(to), fraction).EulerAngles();
}

ENGINE_DESCRIBE(NetworkInterpolatorDoubleLerp) {
  is.Base<INetworkInterpolator>();
  is.Fields<&NetworkInterpolatorDoubleLerp::_lerpSmooth>();
}
ENGINE_DESCRIBE(NetworkInterpolatorSimple) {
  is.Base<INetworkInterpolator>();
}
ENGINE_DESCRIBE(NetworkInterpolatorQuaternion) {
  is.Base<NetworkInterpolatorSimple>();
}
