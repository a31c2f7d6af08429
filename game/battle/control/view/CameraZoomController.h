#pragma once

#include <optional>

#include "engine/base/Curve.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/ZoomState.h"
#include "game/core/types/WeaponType.h"

// This folder adds movement to the player's view: zoom, steps, recoil and explosions. Each controller gets its input as
// parameters and offers its result through getters; the look controller combines them. The template
// "Battle/FirstLookView" has all of them, and the cameras.

class BaseWeaponViewController;
class BattleWeapon;

ENGINE_ENUM(ZoomType, int32_t, None, Muzzle, Optic, SniperOptic, SniperOpticNoShot);

// The values of a weapon that the zoom uses.
struct ZoomWeapon {
  engine::Ref<BaseWeaponViewController> view;
  WeaponType Type = WeaponType::NONE;
  int SystemNameHash = 0;
  float Optics = 0;  // magnification; if it is 1 or less, the weapon's camera settings apply
  int ZoomInDurationMSec = 0, ZoomOutDurationMSec = 0;

  static std::optional<ZoomWeapon> Of(const BattleWeapon* weapon);
};

// What the HUD shows while zoomed.
struct ZoomOverlay {
  bool isOverlayShown = false;  // show the crosshair's zoom overlay
  bool isSniperZoom = false;    // the overlay is a scope that fills the screen
  bool isCrosshairShown = true;
};

// Aiming down the sights: reduces the field of view of both cameras, and moves the weapon until its sight is in front
// of the eye.
class CameraZoomController : public engine::Component {
 public:
  using Weapon = std::optional<ZoomWeapon>;

  void Init(engine::SceneObject& weaponCamera);

  // `weapon` is the one in hand. Dead players cannot aim.
  void SetAimInput(bool aim, const Weapon& weapon, bool isDead);
  // Without a weapon, the zoom ends immediately.
  virtual void SetZoom(bool zoomValue, const Weapon& weapon);
  void SubsribeWeapon(const Weapon& weapon) { _currentZoomWeapon = weapon; }
  void UnsubscribeCurrentWeapon() { _currentZoomWeapon.reset(); }
  void Kill();
  void Resurrect() { SetZoom(false, {}); }
  // Called once a frame.
  void ProcessZoom();

  ZoomState zoomState() const { return _zoomState; }
  bool IsZoomInProgress() const;
  bool IsZoomingIn() const { return _isZoomOn && IsZoomInProgress(); }
  float ZoomedFraction() const { return _currentFovCurveFactor; }  // 0: not zoomed; 1: fully zoomed
  float MainCameraFOVValue() const { return _mainCameraFOVValue; }
  float WeaponCameraFOVValue() const { return _weaponCameraFOVValue; }
  float TargetFieldOfView() const { return _targetFieldOfView; }  // magnification when fully zoomed, not an angle
  // Offset of the weapon's container.
  const engine::Vec3& WeaponCorrectionPosition() const { return _weaponCorrectionPosition; }
  const engine::Vec3& CameraCorrectionVector() const { return _cameraCorrectionVector; }  // from the eye to the sight

  static bool NeedHideCrosshairForZoomType(ZoomType zoomType) { return zoomType >= ZoomType::Optic; }
  static engine::Vec3 GetAimPositionOffsetForWeaponByType(WeaponType weaponType);

  // Raised when zooming in or out starts, and when it is complete.
  engine::Event<> OnZoomInStart, OnZoomOutStart, OnZoomingIn, OnZoomingOut;
  engine::Event<float> OnZoomProgressUpdate, OnZoomPositionProgressUpdate;
  engine::Event<float> OnZoomFactor;  // new factor for the look speed
  engine::Event<const ZoomOverlay&> OnZoomOverlay;

  static void Describe(engine::ClassBuilder<CameraZoomController>& is);

 protected:
  virtual void ProcessWeaponCorrection() {}
  virtual void OnZoomIn();
  virtual ZoomType GetZoomType(const Weapon& weapon) const = 0;
  virtual void SetZoomOverlay(bool zoomValue, ZoomType zoomType, bool zoomStart) = 0;
  void SetAimTarget(const Weapon& weapon);
  void ShowOverlay(const ZoomOverlay& overlay, bool isWeaponSeen);

  Weapon _currentZoomWeapon;
  bool _isZoomOn = false;
  float _currentFovCurveFactor = 0;
  float _targetWeaponFieldOfView = 1;  // magnification
  engine::Vec3 _cameraCorrectionVector;
  engine::Quat _targetOpticCorrectionRotation;

 private:
  void SetZoomFactor(const Weapon& weapon, bool zoomValue);
  void SetFieldOfView(const ZoomWeapon& weapon);
  void UnsetZoom();
  void ProcessTime();
  void ProcessFOV();
  void ProcessAimCorrection();

  engine::Ref<engine::SceneObject> _weaponContainer;
  // Functions of the zoom's progress from 0 to 1.
  engine::Curve _zoomFovCurve, _zoomOutFovCurve, _zoomPositionCurve, _zoomOutPositionCurve;
  engine::Vec3 _mainCameraCorrectionVector;  // from the eye to the weapon's origin
  float _additionalCorrectionLerp = 0.2f;
  bool _useInOutDurations_Debug = false;
  int _zoomViewDurationMSec_Debug = 500, _zoomOutViewDurationMSec_Debug = 500;

  engine::Ref<engine::SceneObject> _weaponCamera;
  ZoomState _zoomState = ZoomState::ZoomedOut;
  bool _isZoomInProgress = false;  // set by SetZoom; only UnsetZoom clears it
  float _timeFactor = 0;           // seconds since the zoom last changed direction
  float _fovFactorAtStart = 0;     // `_currentFovCurveFactor` when the zoom last changed direction
  float _targetFieldOfView = 1, _mainCameraFOVValue = 0, _weaponCameraFOVValue = 0;
  engine::Vec3 _targetOpticCorrectionPosition, _weaponCorrectionPosition;
};

// The zoom in first person. The scope's overlay replaces the weapon when the zoom is complete.
class FirstlookCameraZoomController : public CameraZoomController {
 public:
  void SetZoom(bool zoomValue, const Weapon& weapon) override;
  static void Describe(engine::ClassBuilder<FirstlookCameraZoomController>& is);

 private:
  void ProcessWeaponCorrection() override;
  void OnZoomIn() override;
  ZoomType GetZoomType(const Weapon& weapon) const override;
  void SetZoomOverlay(bool zoomValue, ZoomType zoomType, bool zoomStart) override;
  void SetOpticCorrection(const ZoomWeapon& weapon);

  engine::Vec3 _manualTargetOpticCorrectionRotation;  // degrees
};

// The zoom of a fighter seen over the shoulder. The scope's overlay appears immediately.
class TopDownCameraZoomController : public CameraZoomController {
 public:
  static void Describe(engine::ClassBuilder<TopDownCameraZoomController>& is);

 private:
  ZoomType GetZoomType(const Weapon& weapon) const override;
  void SetZoomOverlay(bool zoomValue, ZoomType zoomType, bool zoomStart) override;
};
