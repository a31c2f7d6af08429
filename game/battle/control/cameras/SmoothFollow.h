#pragma once

#include "engine/scene/SceneObject.h"

// Keeps its camera behind and above a target, out of walls, and looks at his head. A drag turns it around him.
class SmoothFollow : public engine::Component {
 public:
  float heightShift = 1.5f;                      // metres above the target's feet at which it looks
  float height = 2;                              // and at which it stands
  float heightDamping = 2, rotationDamping = 3;  // shares of the way that is left, a second
  float ObstacleOffset = 0.25f;                  // metres that it keeps from walls
  engine::Vec3 targetDestinationOffset;

  // `distance`: metres behind him.
  void SetTarget(engine::SceneObject& target, float distance);
  void SetTargetImmidiate(engine::SceneObject& target, float distance);
  // From now on it stands behind this one, and looks past him at the target.
  void SetTroughTarget(engine::SceneObject& target, float distance);
  void Abort();  // the camera stays where it is

  engine::SceneObject* Target() const { return _target.Get(); }
  float Rotation() const { return _rotation; }  // degrees that the player has dragged
  bool IsCollided() const { return _isCollided; }

  void OnStart() override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<SmoothFollow>& is);

 private:
  void ReadDrag();
  engine::Vec3 PlaceBehind(const engine::SceneObject& pivot, float yaw, float level) const;
  engine::Vec3 CalculateFollowBounding(const engine::SceneObject& pivot, const engine::Vec3& wanted);

  engine::Ref<engine::SceneObject> _target, _troughtTarget;
  float _distance = 8;
  float _rotation = 0;
  engine::Vec2 _lastPointerPosition;
  bool _isCollided = false;
};
