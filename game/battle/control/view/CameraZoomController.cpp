/*
 * Turns the aim input into the field of view of two cameras, a pose for the weapon, a look speed
 * factor and the state of the HUD overlay. SetZoom starts each change of direction; ProcessZoom
 * then advances the clock and derives _currentFovCurveFactor, on which the weapon's pose and both
 * fields of view depend. The durations come from _currentZoomWeapon, which SetZoom does not store,
 * so a gradual zoom also needs SubsribeWeapon. The subclasses decide which overlay belongs to a
 * weapon and when it appears.
 */
#include "game/battle/control/view/CameraZoomController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/config/GameConfigAsset.h"
#include "game/battle/config/Settings.h"
#include "game/battle/config/WeaponsConfig.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/utils/SmoothingFactor.h"

using namespace engine;

namespace {

// Magnification of the weapon camera without and with an optic, and the distance from the eye to the optic in metres.
constexpr float WeaponCameraFOVMuzzle = 0.75f, WeaponCameraFOVOptics = 3, CameraCorrectionOptics = 0.4f;

struct SightSettings {
  WeaponType type;
  float ironSightDistance;  // metres
  float opticLookFactor;    // 0: uses the server's value for snipers
};
// A type that is missing here gets no offset for iron sights, a look factor of 1 with an optic,
// and in first person keeps the current weapon camera values.
constexpr SightSettings kSightSettings[] = {
    {WeaponType::HAND_GUN, 0.3f, 0.35f},         {WeaponType::MACHINE_GUN, 0.15f, 0.35f},
    {WeaponType::GATLING_GUN, 0.15f, 0.35f},     {WeaponType::SHOT_GUN, 0.15f, 0.35f},
    {WeaponType::SUB_MACHINE_GUN, 0.15f, 0.35f}, {WeaponType::ROCKET_LAUNCHER, 0.15f, 0.4f},
    {WeaponType::SNIPER_RIFLE, 0.15f, 0}};

const SightSettings* SightSettingsOf(WeaponType type) {
  const SightSettings* const found = std::ranges::find(kSightSettings, type, &SightSettings::type);
  return found != std::end(kSightSettings) ? found : nullptr;
}

float HipWeaponFieldOfView() {
  const Ref<GameConfigAsset>& config = Settings::Instance().gameConfig;
  return config ? config->WeaponCameraFOV : OptionsManager::Fov();
}

bool IsScope(ZoomType type) {
  return type == ZoomType::SniperOptic || type == ZoomType::SniperOpticNoShot;
}

}  // namespace

std::optional<ZoomWeapon> ZoomWeapon::Of(const BattleWeapon* weapon) {
  if (!weapon) return {};
  return ZoomWeapon{weapon->WeaponView(),       weapon->Type,
                    weapon->SystemNameHash,     weapon->Optics,
                    weapon->ZoomInDurationMSec, weapon->ZoomOutDurationMSec};
}

Vec3 CameraZoomController::GetAimPositionOffsetForWeaponByType(WeaponType weaponType) {
  const SightSettings* const settings = SightSettingsOf(weaponType);
  return {0, 0, settings ? settings->ironSightDistance : 0};
}

void CameraZoomController::Init(SceneObject& weaponCamera) {
  _weaponCamera = &weaponCamera;
  _zoomState = ZoomState::ZoomedOut;
  ProcessFOV();
}

// --- Start and end

void CameraZoomController::SetAimInput(bool aim, const Weapon& weapon, bool isDead) {
  if (aim == _isZoomOn) return;
  SetZoom(aim && !isDead, weapon);
  // Releasing aim keeps the earlier subscription, because ProcessTime still needs its duration for
  // the zoom out.
  if (aim) SubsribeWeapon(weapon);
}

void CameraZoomController::SetZoom(bool zoomValue, const Weapon& weapon) {
  // The overlay and the look factor come before the check for a weapon, so that they are also
  // updated when the zoom ends without one.
  SetZoomOverlay(zoomValue, GetZoomType(weapon), true);
  SetZoomFactor(weapon, zoomValue);
  if (!weapon) return UnsetZoom();
  // Zooming out keeps the old magnification, because ProcessFOV still interpolates from it.
  if (zoomValue) SetFieldOfView(*weapon);
  _zoomState = zoomValue ? ZoomState::ZoomIn : ZoomState::ZoomOut;
  zoomValue ? OnZoomInStart() : OnZoomOutStart();
  _isZoomOn = zoomValue;
  _isZoomInProgress = true;
  _timeFactor = 0;
  _fovFactorAtStart = _currentFovCurveFactor;
}

// Sets the factor for the look speed. Iron sights do not change it.
void CameraZoomController::SetZoomFactor(const Weapon& weapon, bool zoomValue) {
  if (!zoomValue || !weapon || !weapon->view) return OnZoomFactor(1);
  if (!weapon->view->HasAttachedAim()) return;
  const SightSettings* const settings = SightSettingsOf(weapon->Type);
  // The 0 of sniper rifles selects Configuration::ZoomSniper; a hand gun gives 0.35, and a type
  // without settings 1.
  OnZoomFactor(!settings ? 1 : settings->opticLookFactor > 0 ? settings->opticLookFactor : Configuration::ZoomSniper);
}

void CameraZoomController::SetFieldOfView(const ZoomWeapon& weapon) {
  _targetFieldOfView =
      weapon.Optics > 1
          ? weapon.Optics
          : WeaponsConfig::Instance().GetCameraSettings(weapon.SystemNameHash, weapon.Type).environmentCameraFov;
  // ProcessFOV divides by this value, so 0 is replaced by 1, which leaves the view unmagnified.
  if (_targetFieldOfView != 0) return;
  Log::Error("Weapon Optics is ZERO! Check DB Settings!");
  _targetFieldOfView = 1;
}

// Ends the zoom immediately. This is necessary if there is no weapon, because ProcessZoom would not restore the view
// then.
void CameraZoomController::UnsetZoom() {
  // ProcessWeaponCorrection needs the weapon's view, so it must run before the reset. With a
  // factor of 0 it takes the sight's rotation off the weapon.
  _currentFovCurveFactor = 0;
  ProcessWeaponCorrection();
  _currentZoomWeapon.reset();
  _zoomState = ZoomState::ZoomOut;
  OnZoomOutStart();
  _isZoomOn = _isZoomInProgress = false;
  _timeFactor = 0;
  _zoomState = ZoomState::ZoomedOut;
  _weaponCorrectionPosition = {};
  ProcessFOV();
}

void CameraZoomController::Kill() {
  // Takes one last step with the clock at one second, in which a running zoom may still complete
  // and raise its event.
  _timeFactor = 1;
  ProcessZoom();
  SetZoom(false, {});
}

void CameraZoomController::OnZoomIn() {
  _zoomState = ZoomState::ZoomedIn;
  OnZoomingIn();
}

bool CameraZoomController::IsZoomInProgress() const {
  // Uses the zoom-in duration in both directions, and not the flag _isZoomInProgress. With 300 ms,
  // it is true after 0.2 s and false after 0.4 s.
  return _currentZoomWeapon && _timeFactor * 1000 < static_cast<float>(_currentZoomWeapon->ZoomInDurationMSec);
}

// --- Updates

void CameraZoomController::ProcessZoom() {
  // The flag stays set after the zoom is complete, so the weapon keeps following its sight. The
  // order matters: ProcessTime gives the factor and SetAimTarget the goal that both corrections
  // use.
  if (_isZoomInProgress) {
    ProcessTime();
    SetAimTarget(_currentZoomWeapon);
    ProcessAimCorrection();
    ProcessWeaponCorrection();
  }
  ProcessFOV();  // also applies changes of the player's field of view option
}

// Advances the zoom. If it changes direction, it continues from its current state.
void CameraZoomController::ProcessTime() {
  _timeFactor += Time::Delta();
  float fov = 0, position = 0;
  if (const Weapon& weapon = _currentZoomWeapon) {
    const int inMSec = _useInOutDurations_Debug ? _zoomViewDurationMSec_Debug : weapon->ZoomInDurationMSec;
    const int outMSec = _useInOutDurations_Debug ? _zoomOutViewDurationMSec_Debug : weapon->ZoomOutDurationMSec;
    // The minimum of 1 ms prevents a division by zero. After 0.15 s of a 300 ms zoom, the progress
    // is 0.5; it is not limited to 1 here.
    const float progress = _timeFactor * 1000 / static_cast<float>(std::max(_isZoomOn ? inMSec : outMSec, 1));
    // The curve covers only the way that is left from the factor at the start. From 0.4 and with a
    // curve value of 0.5, zooming in gives 1 - 0.6 * 0.5 = 0.7 and zooming out 0.4 * 0.5 = 0.2. A
    // reversal is smooth if the curves start at 0 and 1.
    fov = _isZoomOn ? 1 - (1 - _fovFactorAtStart) * (1 - _zoomFovCurve.Evaluate(progress))
                    : _fovFactorAtStart * _zoomOutFovCurve.Evaluate(progress);
    position = (_isZoomOn ? _zoomPositionCurve : _zoomOutPositionCurve).Evaluate(progress);
    OnZoomProgressUpdate(progress);
  }
  _currentFovCurveFactor = Clamp01(fov);
  OnZoomPositionProgressUpdate(position);
  // Tests the unclamped value: a zoom in from below 1 completes only when its curve reaches 1. The
  // change of state keeps the event from repeating.
  if (_zoomState == ZoomState::ZoomIn && fov >= 1) {
    OnZoomIn();
  } else if (_zoomState == ZoomState::ZoomOut && fov <= 0) {
    _zoomState = ZoomState::ZoomedOut;
    OnZoomingOut();
  }
}

// Magnification divides the angle: from 60 degrees, an optic of 3 leads to 20, with 40 halfway. A
// value below 1, as for iron sights in first person, widens the weapon camera: 60 / 0.75 = 80.
void CameraZoomController::ProcessFOV() {
  const float weapon = HipWeaponFieldOfView(), world = OptionsManager::Fov();
  _weaponCameraFOVValue = Lerp(weapon, weapon / _targetWeaponFieldOfView, _currentFovCurveFactor);
  _mainCameraFOVValue = Lerp(world, world / _targetFieldOfView, _currentFovCurveFactor);
}

void CameraZoomController::SetAimTarget(const Weapon& weapon) {
  const BaseWeaponViewController* const view = weapon ? weapon->view.Get() : nullptr;
  const SceneObject* const sight = view && _weaponContainer ? view->AimTarget() : nullptr;
  _targetOpticCorrectionPosition = {};
  _targetOpticCorrectionRotation = {};
  if (!sight) return;
  const Vec3 toSight = _weaponContainer->InverseTransformDirection(sight->Position() - view->Owner().Position());
  // Wanted position of the sight minus its actual one, both from the eye. If it should be 0.15 m
  // ahead, but the weapon's origin is 0.1 m ahead and the sight 0.2 m further, the offset is 0.15
  // - 0.3 = -0.15 m, towards the eye.
  _targetOpticCorrectionPosition = _cameraCorrectionVector - (toSight + _mainCameraCorrectionVector);
  _targetOpticCorrectionRotation = Quat::Euler(view->RotationCorrection);
}

// Moves the weapon so that its sight comes in front of the eye. From one second after the zoom began, the weapon
// follows the sight only slowly, so that its own animations remain visible.
void CameraZoomController::ProcessAimCorrection() {
  // Otherwise the offset scales with the factor and returns to zero with it: a target of -0.15 m
  // gives -0.075 m at 0.5.
  _weaponCorrectionPosition =
      _isZoomOn && _timeFactor > 1
          ? Lerp(_weaponCorrectionPosition, _targetOpticCorrectionPosition, SmoothingFactor(_additionalCorrectionLerp))
          : _targetOpticCorrectionPosition * _currentFovCurveFactor;
}

void CameraZoomController::ShowOverlay(const ZoomOverlay& overlay, bool isWeaponSeen) {
  if (_weaponCamera) _weaponCamera->SetActive(isWeaponSeen);
  OnZoomOverlay(overlay);
}

ENGINE_DESCRIBE(CameraZoomController) {
  using Self = CameraZoomController;
  is.Fields<&Self::_weaponContainer, &Self::_zoomFovCurve, &Self::_zoomOutFovCurve, &Self::_zoomPositionCurve,
            &Self::_zoomOutPositionCurve, &Self::_mainCameraCorrectionVector, &Self::_additionalCorrectionLerp,
            &Self::_useInOutDurations_Debug, &Self::_zoomViewDurationMSec_Debug,
            &Self::_zoomOutViewDurationMSec_Debug>();
}

// --- In first person

void FirstlookCameraZoomController::SetZoom(bool zoomValue, const Weapon& weapon) {
  CameraZoomController::SetZoom(zoomValue, weapon);
  if (weapon) SetOpticCorrection(*weapon);
}

void FirstlookCameraZoomController::SetOpticCorrection(const ZoomWeapon& weapon) {
  // A weapon without a view counts as having an optic.
  const bool hasOptic = !weapon.view || weapon.view->HasAttachedAim();
  if (!SightSettingsOf(weapon.Type) || (hasOptic && weapon.Type == WeaponType::ROCKET_LAUNCHER)) return;
  _targetWeaponFieldOfView = hasOptic ? WeaponCameraFOVOptics : WeaponCameraFOVMuzzle;
  _cameraCorrectionVector =
      hasOptic ? Vec3{0, 0, CameraCorrectionOptics} : GetAimPositionOffsetForWeaponByType(weapon.Type);
}

void FirstlookCameraZoomController::ProcessWeaponCorrection() {
  if (!_currentZoomWeapon || !_currentZoomWeapon->view) return;
  _currentZoomWeapon->view->Owner().SetLocalRotation(
      Lerp(Quat(), _targetOpticCorrectionRotation, _currentFovCurveFactor) *
      Quat::Euler(_manualTargetOpticCorrectionRotation));
}

void FirstlookCameraZoomController::OnZoomIn() {
  CameraZoomController::OnZoomIn();
  SetZoomOverlay(_isZoomOn, GetZoomType(_currentZoomWeapon), false);
}

ZoomType FirstlookCameraZoomController::GetZoomType(const Weapon& weapon) const {
  return weapon && weapon->view && weapon->view->ImpliesSniperOverlay() ? ZoomType::SniperOptic : ZoomType::None;
}

// For a sniper scope, the start hides only the crosshair, completion shows the scope and hides the
// weapon, and zooming out restores everything at once.
void FirstlookCameraZoomController::SetZoomOverlay(bool zoomValue, ZoomType zoomType, bool zoomStart) {
  const bool isScoped = IsScope(zoomType) && zoomValue && !zoomStart;
  const bool isWeaponHidden = isScoped || (zoomType == ZoomType::Optic && zoomValue);
  ShowOverlay({isWeaponHidden, isScoped, !zoomValue}, !isWeaponHidden);
}

ENGINE_DESCRIBE(FirstlookCameraZoomController) {
  is.Base<CameraZoomController>();
  is.Fields<&FirstlookCameraZoomController::_manualTargetOpticCorrectionRotation>();
}

// --- Over the shoulder

ZoomType TopDownCameraZoomController::GetZoomType(const Weapon& weapon) const {
  if (!weapon || !weapon->view || !weapon->view->HasAttachedAim()) return ZoomType::None;
  return weapon->view->ImpliesSniperOverlay() ? ZoomType::SniperOptic : ZoomType::Optic;
}

void TopDownCameraZoomController::SetZoomOverlay(bool zoomValue, ZoomType zoomType, bool) {
  const bool isScoped = IsScope(zoomType) && zoomValue;
  // With iron sights the type is None, so the crosshair stays unless the configuration hides it
  // for every zoom.
  const bool hidesCrosshair = Configuration::NeedDisableCrosshairIfZoom || NeedHideCrosshairForZoomType(zoomType);
  ShowOverlay({isScoped, isScoped, !(zoomValue && hidesCrosshair)}, !isScoped);
}

ENGINE_DESCRIBE(TopDownCameraZoomController) {
  is.Base<CameraZoomController>();
}
