#pragma once

#include <vector>

#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

class Combatant;
namespace engine {
class CanvasGroup;
}  // namespace engine

// An arc around the crosshair that points to the origin of a shot, also while the player moves and turns. Disappears
// after `DisableTime`, or when the shooter dies.
class TargetPointerV2 : public engine::Component {
 public:
  float DisableTime = 3;  // seconds

  void Init(engine::SceneObject& localPlayer, const engine::Vec3& shotPosition, const Combatant* shotEnemy);
  float Angle() const { return _angle; }  // degrees; 0 is ahead, negative is to the right

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<TargetPointerV2>& is);

 private:
  engine::Ref<engine::SceneObject> _pointer;  // narrower for distant shots
  engine::Ref<engine::CanvasGroup> _fade;
  engine::Ref<engine::SceneObject> _localPlayer;
  engine::Ref<const Combatant> _shotEnemy;
  engine::Vec3 _shotTransformPosition;
  float _angle = 0, _currentTime = 0;
};
using TargetPointer = TargetPointerV2;

// Shows the directions of hits on the player. If all arcs are in use, the oldest one is reused.
class HUDHitsPointersV2 : public BaseHUDObjectV2 {
 public:
  void Show(const Combatant& localPlayer, const engine::SceneObject& shotTransform, const Combatant& shotEnemy);
  TargetPointerV2& NextPointer();  // activates and returns the next arc, even if it is in use
  void HideAll();

  void OnCreate() override;
  void OnDisable() override { HideAll(); }
  static void Describe(engine::ClassBuilder<HUDHitsPointersV2>& is);

 private:
  engine::Ref<TargetPointerV2> _enemyHitPointerTemplate;
  int _numberOfShots = 5;
  std::vector<engine::Ref<TargetPointerV2>> _targetsOfShot;
  size_t _countOfShot = 0;  // index of the last used arc
};
