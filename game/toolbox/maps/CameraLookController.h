#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"

// Smoothly follows the predicted position of a moving point.
class SmoothFollower {
 public:
  explicit SmoothFollower(float smoothingTime) : _smoothingTime(smoothingTime) {}
  engine::Vec3 Update(const engine::Vec3& targetPosition, float deltaTime);

 private:
  engine::Vec3 _targetPosition, _position, _velocity;
  float _smoothingTime;  // seconds
};

// Base class of cameras that are controlled with the mouse. Angles are in degrees.
class CameraLookController : public engine::Component {
 public:
  ENGINE_NESTED_ENUM(RotationAxes, int32_t, MouseXAndY, MouseX, MouseY);

  RotationAxes axes = RotationAxes::MouseXAndY;
  float sensitivityX = 15, sensitivityY = 15;
  float minimumX = -360, maximumX = 360, minimumY = -60, maximumY = 60;

  static float ClampAngle(float angle, float min, float max);  // takes `angle` modulo 360 first
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<CameraLookController>& is);

 protected:
  bool TurnsX() const { return axes != RotationAxes::MouseY; }
  bool TurnsY() const { return axes != RotationAxes::MouseX; }
  // `by` is the mouse movement of this frame, multiplied by the sensitivities.
  virtual void Turn(engine::Vec2 by) = 0;
};

// Rotates the camera on the spot, smoothed by the average over the last frames.
class SmoothMouseLook : public CameraLookController {
 public:
  int frameCounter = 20;  // number of frames in the average, plus one

  void OnStart() override { _originalRotation = Owner().LocalRotation(); }
  static void Describe(engine::ClassBuilder<SmoothMouseLook>& is);

 private:
  void Turn(engine::Vec2 by) override;

  engine::Quat _originalRotation;
  engine::Vec2 _rotation;
  std::vector<engine::Vec2> _lastRotations;
};

// Moves the camera around a target. The mouse wheel changes the distance.
class SmoothRotateAround : public CameraLookController {
 public:
  engine::Ref<engine::SceneObject> target;
  float distance = 5, distanceMin = 0.5f, distanceMax = 15;  // metres
  float smoothingTime = 0.5f;

  void FollowImmidiate();  // moves the camera to the target's position
  void OnStart() override { _follower = SmoothFollower(smoothingTime); }
  static void Describe(engine::ClassBuilder<SmoothRotateAround>& is);

 private:
  void Turn(engine::Vec2 by) override;
  engine::Vec3 UpdateRotation();  // returns the new camera position

  SmoothFollower _follower{smoothingTime};
  float _x = 0, _y = 0;
};
