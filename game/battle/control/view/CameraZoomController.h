#pragma once

#include <optional>

#include "engine/base/Curve.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/ZoomState.h"
#include "game/core/types/WeaponType.h"

// This folder moves the player's own view on top of his look: the sights, his steps, recoil and blasts. Each controller
// is told what it needs and offers its result; the look controller puts them together. The template
// "Battle/FirstLookView" has them all, with the cameras.

class BaseWeaponViewController;
class BattleWeapon;

ENGINE_ENUM(ZoomType, int32_t, None, Muzzle, Optic, SniperOptic, SniperOpticNoShot);

// What the zoom needs to know of a weapon.
struct ZoomWeapon {
  engine::Ref<BaseWeaponViewController> view;
  WeaponType Type = WeaponType::NONE;
  int SystemNameHash = 0;
  float Optics = 0;  // magnification; up to 1, the weapon's camera settings say
  int ZoomInDurationMSec = 0, ZoomOutDurationMSec = 0;

  static std::optional<ZoomWeapon> Of(const BattleWeapon* weapon);
};

// What the display shows for the zoom.
struct ZoomOverlay {
  bool isOverlayShown = false;  // the crosshairs' zoom overlay
  bool isSniperZoom = false;    // ... and it is a scope's picture, which fills the screen
  bool isCrosshairShown = true;
};

// Aiming down the sights: narrows both cameras, and moves the weapon until its sight stands before the eye.
class CameraZoomController : public engine::Component {
 public:
  using Weapon = std::optional<ZoomWeapon>;

  void Init(engine::SceneObject& weaponCamera);

  // `weapon`: the one in hand. The dead cannot aim.
  void SetAimInput(bool aim, const Weapon& weapon, bool isDead);
  // Without a weapon it is over at once.
  virtual void SetZoom(bool zoomValue, const Weapon& weapon);
  void SubsribeWeapon(const Weapon& weapon) { _currentZoomWeapon = weapon; }
  void UnsubscribeCurrentWeapon() { _currentZoomWeapon.reset(); }
  void Kill();
  void Resurrect() { SetZoom(false, {}); }
  // In each frame.
  void ProcessZoom();

  ZoomState zoomState() const { return _zoomState; }
  bool IsZoomInProgress() const;
  bool IsZoomingIn() const { return _isZoomOn && IsZoomInProgress(); }
  float ZoomedShare() const { return _currentFovCurveFactor; }  // 1: all the way in
  float MainCameraFOVValue() const { return _mainCameraFOVValue; }
  float WeaponCameraFOVValue() const { return _weaponCameraFOVValue; }
  float TargetFieldOfView() const { return _targetFieldOfView; }                              // a magnification
  const engine::Vec3& WeaponCorrectionPosition() const { return _weaponCorrectionPosition; }  // of the container
  const engine::Vec3& CameraCorrectionVector() const { return _cameraCorrectionVector; }      // the eye to the sight

  static bool NeedHideCrosshairForZoomType(ZoomType zoomType) { return zoomType >= ZoomType::Optic; }
  static engine::Vec3 GetAimPositionOffsetForWeaponByType(WeaponType weaponType);

  // Zooming in and out begin; then they have arrived.
  engine::Event<> OnZoomInStart, OnZoomOutStart, OnZoomingIn, OnZoomingOut;
  engine::Event<float> OnZoomProgressUpdate, OnZoomPositionProgressUpdate;
  engine::Event<float> OnZoomFactor;  // the look's speed, from now on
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
  float _targetWeaponFieldOfView = 1;  // a magnification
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
  engine::Curve _zoomFovCurve, _zoomOutFovCurve, _zoomPositionCurve, _zoomOutPositionCurve;  // over 0..1
  engine::Vec3 _mainCameraCorrectionVector;  // from the eye to the weapon's origin
  float _additionalCorrectionLerp = 0.2f;
  bool _useInOutDurations_Debug = false;
  int _zoomViewDurationMSec_Debug = 500, _zoomOutViewDurationMSec_Debug = 500;

  engine::Ref<engine::SceneObject> _weaponCamera;
  ZoomState _zoomState = ZoomState::ZoomedOut;
  bool _isZoomInProgress = false;  // stays set when it has arrived
  float _timeFactor = 0;           // seconds since it last changed its way
  float _fovFactorAtStart = 0;     // where it stood then
  float _targetFieldOfView = 1, _mainCameraFOVValue = 0, _weaponCameraFOVValue = 0;
  engine::Vec3 _targetOpticCorrectionPosition, _weaponCorrectionPosition;
};

// For the player's own eyes. A scope's picture takes the weapon's place once the zoom has arrived.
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

// For a body that is seen from behind. A scope's picture comes at once.
class TopDownCameraZoomController : public CameraZoomController {
 public:
  static void Describe(engine::ClassBuilder<TopDownCameraZoomController>& is);

 private:
  ZoomType GetZoomType(const Weapon& weapon) const override;
  void SetZoomOverlay(bool zoomValue, ZoomType zoomType, bool zoomStart) override;
};
