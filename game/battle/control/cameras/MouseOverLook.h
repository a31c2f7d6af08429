#pragma once

#include "engine/scene/SceneObject.h"

// A camera that orbits its parent when the player drags, zooms with the mouse wheel, and stays in front of walls.
class MouseOverLook : public engine::Component {
 public:
  float sensitivityX = 15, sensitivityY = 15;
  float minimumX = -360, maximumX = 360;  // degrees
  float minimumY = -60, maximumY = 60;    // degrees; the actual limits of the pitch are twice as large
  float minZ = -8, maxZ = 11;             // the Z offset stays between `minZ - maxZ` and `minZ + maxZ`
  float minY = 2;                         // Y offset while the Z offset is `minZ` or more
  bool RotationEnabled = true;

  void Reset();  // makes the current pose the initial one
  static float ClampAngle(float angle, float min, float max);

  void OnCreate() override { Reset(); }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<MouseOverLook>& is);

 private:
  void Zoom(float scroll);
  void Turn();

  engine::Vec2 _rotation;
  engine::Quat _originalRotation;
  engine::Vec3 _originalPosition;  // offset from the parent, in the camera's local axes
};
