#pragma once

#include "engine/scene/SceneObject.h"

// Keeps the camera behind and above a target and outside of walls, and looks at the target's head. Dragging turns the
// camera around the target.
class SmoothFollow : public engine::Component {
 public:
  float heightShift = 1.5f;                      // metres above the target's feet at which the camera looks
  float height = 2;                              // metres above the target's feet at which the camera is
  float heightDamping = 2, rotationDamping = 3;  // fraction of the remaining movement per second
  float ObstacleOffset = 0.25f;                  // distance to walls, metres
  engine::Vec3 targetDestinationOffset;

  // Follows the target. `distance`: metres behind it.
  void SetTarget(engine::SceneObject& target, float distance);
  void SetTargetImmidiate(engine::SceneObject& target, float distance);
  // Like SetTargetImmidiate, for a body on the ground. The camera looks lower, because a popup covers the bottom of the
  // screen.
  void SetFallenTarget(engine::SceneObject& body, float distance);
  // Places the camera behind `target`. The camera still looks at the previous target.
  void SetTroughTarget(engine::SceneObject& target, float distance);
  void Abort();  // stops following; the camera stays where it is

  engine::SceneObject* Target() const { return _target.Get(); }
  float Rotation() const { return _rotation; }  // degrees by which the player has turned the camera
  bool IsCollided() const { return _isCollided; }

  void OnStart() override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<SmoothFollow>& is);

 private:
  void ReadDrag();
  engine::Vec3 PositionBehind(const engine::SceneObject& pivot, float yaw, float level) const;
  engine::Vec3 CalculateFollowBounding(const engine::SceneObject& pivot, const engine::Vec3& wanted);

  engine::Ref<engine::SceneObject> _target, _troughtTarget;
  float _distance = 8;
  float _lookDrop = 0;  // metres by which the camera looks lower than `heightShift`
  float _rotation = 0;
  engine::Vec2 _lastPointerPosition;
  bool _isCollided = false;
};
