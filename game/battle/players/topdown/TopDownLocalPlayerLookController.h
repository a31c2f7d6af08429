#pragma once

#include "game/battle/control/look/BaseLookController.h"

// The view of a fighter seen over the shoulder. The camera orbits a point beside the fighter's head, so the fighter is
// left of the centre of the screen. The camera is attached to a rig, `_mainCameraContainer`. Obstacles bring the camera
// closer; it never enters a wall. If the player looks through an optic, the camera moves to the optic.
class TopDownLocalPlayerLookController : public BaseLookController {
 public:
  // Attaches the rig to the body's parent, so that it does not turn with the body.
  void Init(ISoldierController& soldierCtrl, IBattle& battle, const ShotAssistSetting& shotAssistSettings) override;
  void Spawn(const engine::Vec3& rotation) override;
  void CustomUpdateCameraView() override;
  void OnLateFrame() override;  // runs after the animation of the hands
  engine::Camera* WeaponCamera() const override { return MainCamera(); }
  void Land(bool) override {}

  // The pitch, normalised to its limits: 0 looks up, 1 looks down.
  float camTargetYOffsetProgress() const;
  engine::Quat cameraContainerRotation() const { return _mainCameraContainer->Rotation(); }
  // In front of the player, on the centre line of the view. Shots start here, so that they cannot hit anything between
  // camera and player.
  engine::SceneObject& shootingOrigin() const { return *_shootingOrigin; }

  void OnDestroy() override;
  static void Describe(engine::ClassBuilder<TopDownLocalPlayerLookController>& is);

 private:
  float ChangePitch(float pitch, float tilt) const override;
  float PitchOfSpawn(const engine::Vec3&) const override { return _defaultMainCameraContainerRot.y; }
  engine::Vec2 Turn(engine::Vec2 input, engine::Vec2 assist) override;
  bool LooksForTarget() const override;

  const engine::Vec3& CameraOffset() const;
  void PlaceLookTarget();
  void Follow();
  float SmoothedDistance(float now, float farthest, float free);
  void PlaceCamera(float nearness);
  void PlaceShootingOrigin();
  // --- Through an optic
  void EnterOptic();
  void LeaveOptic();
  void HoldOptic();
  void UpdateGyroscope();
  float FreeDistance(const engine::Vec3& from, const engine::Vec3& way, engine::Vec3* obstacleNormal = nullptr) const;

  // --- Set by the template
  engine::Ref<engine::SceneObject> _cameraLookTarget;  // the point beside the head
  engine::Ref<engine::SceneObject> _mainCameraContainer;
  // The offset from the look target to the rig at its maximum distance, before the rotation by pitch and yaw. Metres.
  engine::Vec3 _idleCameraFinalPosOffset{0, -2.265f, -2.265f}, _walkCameraFinalPosOffset{0, -2.265f, -2.265f};
  engine::Vec3 _zoomCameraFinalPosOffset{0, -1.7f, -1.7f};
  engine::Vec3 _crouchIdleCameraFinalPosOffset{0, -2.265f, -2.265f};
  engine::Vec3 _crouchWalkCameraFinalPosOffset{0, -2.265f, -2.265f};
  float _camLookTargetYStand = 1.68f, _camLookTargetYCrouch = 1.21f;  // height of the look target in metres
  // Added to the height when looking up and when looking down.
  float _camLookTargetYSlideTop = 0.7f, _camLookTargetYSlideBottom = -0.29f;
  float _camLookTargetXOffset = 0.62f, _camLookTargetZOffset = 0.45f;
  float _camLookTargetPushBackOffsetAlongHitNormal = 0.01f;  // distance to keep from walls
  // Offsets of the camera in its rig: the default one, a sideways one away from an obstacle, and one close behind the
  // head, used when an obstacle brings the camera closer.
  engine::Vec3 _defaultCamLocalOffset{-0.05f, 0, 0};
  float _camLocalXOffsetAlongCamRightDir = 0.1f, _camLocalXOffsetAlongCamRightDirLerpPower = 10;
  engine::Vec3 _camLocalOffsetOnApproachToObstacle{-0.53f, -0.27f, 0};
  engine::Vec2 _camRotSens{0.8f, 1};  // rotation of the rig (pitch, yaw) relative to that of the view
  // Speeds of the rig, as the fraction of the remaining distance per second. 0: moves at once.
  float _camPosZInLerpPower = 200,
        _camPosZOutLerpPower = 2.4f;  // the camera approaches an obstructed player, and returns
  float _pushCamToMaxDistLerpPowerBackward = 20, _pushCamToMaxDistLerpPowerForward = 20;
  engine::Vec2 _defaultMainCameraContainerRot{0, 70};  // y: the pitch at a spawn
  float _gyroAssistancePower = 0.15f;
  engine::Vec2 _xGyroClamp{-3, 3}, _yGyroClamp{-3, 3};  // minimum and maximum offset by the gyroscope, degrees
  int _layerMaskForCameraCast = 1 | 1 << 29;
  float _cameraRadius = 0.13f;                     // free space around the camera
  engine::Ref<engine::SceneObject> _opticsTarget;  // where the hands hold the optic
  engine::Vec3 _opticsOffset{0, 0.15f, 0.36f};     // from the neck to the optic, metres
  engine::Ref<engine::SceneObject> _shootingReferencePoint, _shootingOrigin;
  float _shootingOriginAdditionalDistance = 3;

  // The fractions of the look target's offset from the body that obstacles leave free: sideways (x), up (y), forward
  // (z).
  engine::Vec3 _freeFractions{1, 1, 1};
  engine::Vec3 _cameraLocalOffset;
  engine::Vec3 _obstacleHitNormal;
  bool _hasHitObstacle = false;
  // True after an obstacle, until the camera is back at its normal distance.
  bool _needToPushCameraBackAfterObstacle = false;
  bool _isPlaced = false;   // the camera was placed since the last spawn
  bool _isAtOptic = false;  // the camera is at the optic, or moving there or back
  engine::Vec3 _sightToEye;
  engine::Vec3 _cameraEnterZoomRotationOffset;  // degrees; turns the optic to the point at which the player was aiming
  engine::Vec2 _gyroAimingAssistanceOffsetSummary;  // offset by the gyroscope: pitch and yaw, degrees
};
