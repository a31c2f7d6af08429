/*
 * Adds the recoil of shots to the camera's rotation and lets it fade. Shake adds a kick to the
 * recoil that is left and notes the time; CustomUpdate then reduces it, either along fixed
 * durations or by damping, and combines it with the rotation that the caller passes in. Both look
 * up the weapon's data at each call.
 */
#include "game/battle/control/view/CustomShakeController.h"

#include "engine/base/Time.h"
#include "game/battle/config/Settings.h"
#include "game/battle/config/WeaponRecoilAsset.h"

using namespace engine;

namespace {

const WeaponRecoilDaraWrap* CameraRecoilOf(int systemNameHash, WeaponType type, bool isZoomed) {
  const auto& assets = Settings::Instance().WeaponRecoil;
  auto found = assets.find(systemNameHash);
  // Name hashes and weapon types are keys of the same map. An entry without an asset means no
  // recoil; it does not fall back to the type.
  if (found == assets.end()) found = assets.find(static_cast<int>(type));
  if (found == assets.end() || !found->second) return nullptr;
  return isZoomed ? &found->second->zoomData : &found->second->defaultData;
}

}  // namespace

ENGINE_DESCRIBE(SceneRecoilController) {}

void CustomShakeController::Shake(int systemNameHash, WeaponType wt, bool zoomStateLogical, float shotingProgress) {
  _shakeTimeStampSec = Time::Now();
  const WeaponRecoilDaraWrap* const data = CameraRecoilOf(systemNameHash, wt, zoomStateLogical);
  if (!data) return;
  const Vec2 kick = data->GetRecoilVectorDirection(shotingProgress);
  // The kick's y turns the view about the x axis and its x about the y axis. Kicks add up: 1
  // degree left over plus a new 2 gives 3.
  _currentRecoilAdds = targetRecoilCameraRotation += {kick.y, kick.x, 0};
  _fovShift = data->GetFOVShift();
  _zAdd = data->GetZRotationShift();
}

void CustomShakeController::CustomUpdate(int systemNameHash, WeaponType wt, const Vec3& originRotation,
                                         bool zoomState) {
  const WeaponRecoilDaraWrap* const data = CameraRecoilOf(systemNameHash, wt, zoomState);
  if (!data) {
    _shakeRotation = originRotation;
    _fovShift = 0;
    _zAdd = {};
    // Reset the recoil, otherwise the next weapon would start with it.
    targetRecoilCameraRotation = _currentRecoilAdds = {};
    return;
  }
  const float settled = (UpdateInFixedTime ? Time::PhysicsDelta() : Time::Delta()) * data->RecoilDampForce;
  Quat recoil;
  if (data->UseDurations && !data->IsImmidiateRecoilForce) {
    recoil = RecoilByDurations(*data);
  } else {
    // With a frame of 0.02 s and a damp force of 5, a tenth is removed: 2 degrees become 1.8.
    _currentRecoilAdds = targetRecoilCameraRotation = Lerp(targetRecoilCameraRotation, {}, settled);
    recoil = Quat::Euler(targetRecoilCameraRotation);
    // Scales only the rotation that is shown, not the stored recoil.
    if (!data->IsImmidiateRecoilForce) recoil = Slerp({}, recoil, Clamp01(data->RecoilSpeed * Time::PhysicsDelta()));
  }
  _fovShift = Lerp(_fovShift, 0, settled);
  _zAdd = Slerp(_zAdd, {}, Clamp01(settled));
  _shakeRotation = (Quat::Euler(originRotation) * recoil).EulerAngles() + _zAdd.EulerAngles();
}

// Turns the view to the full recoil in the forward duration, and back in the backward duration.
Quat CustomShakeController::RecoilByDurations(const WeaponRecoilDaraWrap& data) {
  const float sinceShot = Time::Now() - _shakeTimeStampSec, sinceTop = sinceShot - data.RecoilForwardDuration;
  if (sinceTop < 0) return Slerp({}, Quat::Euler(targetRecoilCameraRotation), sinceShot / data.RecoilForwardDuration);
  // With 0.1 s forward and 0.2 s backward, half of the recoil is left 0.2 s after the shot.
  // Starting from _currentRecoilAdds avoids compounding the reduction, and storing the result lets
  // the next shot add to what is left.
  targetRecoilCameraRotation = Lerp(_currentRecoilAdds, {}, sinceTop / std::max(data.RecoilBackwardDuration, 0.001f));
  return Quat::Euler(targetRecoilCameraRotation);
}

ENGINE_DESCRIBE(CustomShakeController) {
  is.Base<SceneRecoilController>();
  is.Fields<&CustomShakeController::UpdateInFixedTime>();
}
