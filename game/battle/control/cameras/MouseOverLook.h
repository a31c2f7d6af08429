#pragma once

#include "engine/scene/SceneObject.h"

// A camera that circles its parent by drags, goes nearer and further by the wheel, and stays before walls.
class MouseOverLook : public engine::Component {
 public:
  float sensitivityX = 15, sensitivityY = 15;
  float minimumX = -360, maximumX = 360;  // degrees
  float minimumY = -60, maximumY = 60;    // the view goes twice as far
  float minZ = -8, maxZ = 11;             // the middle of its distances, and how far it may go to either side of that
  float minY = 2;                         // the camera's height while it is nearer than the middle
  bool RotationEnabled = true;

  void Reset();  // where it stands now is its rest
  static float ClampAngle(float angle, float min, float max);

  void OnCreate() override { Reset(); }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<MouseOverLook>& is);

 private:
  void Zoom(float scroll);
  void Turn();

  engine::Vec2 _rotation;
  engine::Quat _originalRotation;
  engine::Vec3 _originalPosition;  // from the parent, in the camera's own axes
};
