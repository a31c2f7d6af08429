#pragma once

#include "game/battle/control/look/BaseLookController.h"

// The eyes of a fighter who is seen over his shoulder. His camera hangs on a rig that circles a point beside his head,
// so that he stands left of the middle. Whatever is in its way brings it nearer; it never enters a wall. A weapon with
// an optic takes it to his eye.
class TopDownLocalPlayerLookController : public BaseLookController {
 public:
  // The rig hangs beside the body from now on, and does not turn with it.
  void Init(ISoldierController& soldierCtrl, IBattle& battle, const ShotAssistSetting& shotAssistSettings) override;
  void Spawn(const engine::Vec3& rotation) override;
  void CustomUpdateCameraView() override;
  void OnLateFrame() override;  // the hands have moved by then
  engine::Camera* WeaponCamera() const override { return MainCamera(); }
  void Land(bool) override {}

  // Of the way from the lowest pitch, at which he looks up, to the highest.
  float camTargetYOffsetProgress() const;
  engine::Quat cameraContainerRotation() const { return _mainCameraContainer->Rotation(); }
  // On the line of the middle of the view, right before him: what he aims at lies ahead of it.
  engine::SceneObject& shootingOrigin() const { return *_shootingOrigin; }

  void OnDestroy() override;
  static void Describe(engine::ClassBuilder<TopDownLocalPlayerLookController>& is);

 private:
  float Tilted(float pitch, float tilt) const override;
  float PitchOfSpawn(const engine::Vec3&) const override { return _defaultMainCameraContainerRot.y; }
  engine::Vec2 Turn(engine::Vec2 input, engine::Vec2 assist) override;
  bool LooksForTarget() const override;

  const engine::Vec3& CameraOffset() const;
  void PlaceLookTarget();
  void Follow();
  float EasedDistance(float now, float farthest, float free);
  void PlaceCamera(float nearness);
  void PlaceShootingOrigin();
  // --- through an optic
  void EnterSight();
  void LeaveSight();
  void HoldSight();
  void UpdateGyroscope();
  float FreeWay(const engine::Vec3& from, const engine::Vec3& way, engine::Vec3* obstacleNormal = nullptr) const;

  // --- the template's
  engine::Ref<engine::SceneObject> _cameraLookTarget;  // beside his head
  engine::Ref<engine::SceneObject> _mainCameraContainer;
  // From the look target to the rig at its farthest, as the pitch and the heading turn it. Metres.
  engine::Vec3 _idleCameraFinalPosOffset{0, -2.265f, -2.265f}, _walkCameraFinalPosOffset{0, -2.265f, -2.265f};
  engine::Vec3 _zoomCameraFinalPosOffset{0, -1.7f, -1.7f};
  engine::Vec3 _crouchIdleCameraFinalPosOffset{0, -2.265f, -2.265f};
  engine::Vec3 _crouchWalkCameraFinalPosOffset{0, -2.265f, -2.265f};
  float _camLookTargetYStand = 1.68f, _camLookTargetYCrouch = 1.21f;          // heights
  float _camLookTargetYSlideTop = 0.7f, _camLookTargetYSlideBottom = -0.29f;  // and more, looking up and looking down
  float _camLookTargetXOffset = 0.62f, _camLookTargetZOffset = 0.45f;
  float _camLookTargetPushBackOffsetAlongHitNormal = 0.01f;  // what stays free before a wall
  // Of the camera in its rig: at rest; sideways from an obstacle; and right behind his head.
  engine::Vec3 _defaultCamLocalOffset{-0.05f, 0, 0};
  float _camLocalXOffsetAlongCamRightDir = 0.1f, _camLocalXOffsetAlongCamRightDirLerpPower = 10;
  engine::Vec3 _camLocalOffsetOnApproachToObstacle{-0.53f, -0.27f, 0};
  engine::Vec2 _camRotSens{0.8f, 1};  // the rig's pitch and heading for a degree of his
  // How fast the rig goes to its place, each as the share of the way that it covers in a second, at first. 0: at once.
  float _camPosZInLerpPower = 200, _camPosZOutLerpPower = 2.4f;  // before an obstacle, and when that is gone
  float _pushCamToMaxDistLerpPowerBackward = 20, _pushCamToMaxDistLerpPowerForward = 20;
  engine::Vec2 _defaultMainCameraContainerRot{0, 70};  // y: the pitch of a spawn
  float _gyroAssistancePower = 0.15f;
  engine::Vec2 _xGyroClamp{-3, 3}, _yGyroClamp{-3, 3};  // degrees
  int _layerMaskForCameraCast = 1 | 1 << 29;
  float _cameraRadius = 0.13f;                     // what its picture needs around it
  engine::Ref<engine::SceneObject> _opticsTarget;  // where his hands hold an optic
  engine::Vec3 _opticsOffset{0, 0.15f, 0.36f};     // of it, from his neck
  engine::Ref<engine::SceneObject> _shootingReferencePoint, _shootingOrigin;
  float _shootingOriginAdditionalDistance = 3;

  engine::Vec3 _roomForLookTarget{1, 1, 1};  // the shares of its way up, ahead and aside that are free
  engine::Vec3 _cameraLocalOffset;
  engine::Vec3 _obstacleHitNormal;
  bool _hasHitObstacle = false;
  bool _needToPushCameraBackAfterObstacle = false;  // the camera has not been back at its farthest since
  bool _isPlaced = false;                           // in this life
  bool _hasSight = false;                           // the camera is at it, or on its way there or back
  engine::Vec3 _sightToEye;
  engine::Vec3 _cameraEnterZoomRotationOffset;      // degrees: turns to what he aimed at before
  engine::Vec2 _gyroAimingAssistanceOffsetSummary;  // pitch and heading, degrees
};
