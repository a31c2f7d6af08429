#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"

// Goes softly to where a moving point is about to be.
class SmoothFollower {
 public:
  explicit SmoothFollower(float smoothingTime) : _smoothingTime(smoothingTime) {}
  engine::Vec3 Update(const engine::Vec3& targetPosition, float deltaTime);

 private:
  engine::Vec3 _targetPosition, _position, _velocity;
  float _smoothingTime;  // seconds
};

// A camera that the mouse turns. Angles are degrees.
class CameraLookController : public engine::Component {
 public:
  ENGINE_NESTED_ENUM(RotationAxes, int32_t, MouseXAndY, MouseX, MouseY);

  RotationAxes axes = RotationAxes::MouseXAndY;
  float sensitivityX = 15, sensitivityY = 15;
  float minimumX = -360, maximumX = 360, minimumY = -60, maximumY = 60;

  static float ClampAngle(float angle, float min, float max);  // without its whole turns
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<CameraLookController>& is);

 protected:
  bool TurnsX() const { return axes != RotationAxes::MouseY; }
  bool TurnsY() const { return axes != RotationAxes::MouseX; }
  // How far the mouse has gone in this frame, times the sensitivities.
  virtual void Turn(engine::Vec2 by) = 0;
};

// Looks around, by the mean of the last frames.
class SmoothMouseLook : public CameraLookController {
 public:
  int frameCounter = 20;  // one more than the frames that count

  void OnStart() override { _originalRotation = Owner().LocalRotation(); }
  static void Describe(engine::ClassBuilder<SmoothMouseLook>& is);

 private:
  void Turn(engine::Vec2 by) override;

  engine::Quat _originalRotation;
  engine::Vec2 _rotation;
  std::vector<engine::Vec2> _lastRotations;
};

// Circles a target. The wheel takes it nearer and further.
class SmoothRotateAround : public CameraLookController {
 public:
  engine::Ref<engine::SceneObject> target;
  float distance = 5, distanceMin = 0.5f, distanceMax = 15;  // metres
  float smoothingTime = 0.5f;

  void FollowImmidiate();  // onto the target
  void OnStart() override { _follower = SmoothFollower(smoothingTime); }
  static void Describe(engine::ClassBuilder<SmoothRotateAround>& is);

 private:
  void Turn(engine::Vec2 by) override;
  engine::Vec3 UpdateRotation();  // answers where it should stand

  SmoothFollower _follower{smoothingTime};
  float _x = 0, _y = 0;
};
