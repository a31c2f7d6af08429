#pragma once

#include <vector>

#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

class Combatant;
namespace engine {
class CanvasGroup;
}  // namespace engine

// An arc around the crosshair, towards where a shot came from. It keeps to that place while the player moves and turns,
// and goes with its time or with the shooter's life.
class TargetPointerV2 : public engine::Component {
 public:
  float DisableTime = 3;  // seconds

  void Init(engine::SceneObject& localPlayer, const engine::Vec3& shotPosition, const Combatant* shotEnemy);
  float Angle() const { return _angle; }  // degrees from straight ahead; the right is negative

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<TargetPointerV2>& is);

 private:
  engine::Ref<engine::SceneObject> _pointer;  // narrower for a shot from afar
  engine::Ref<engine::CanvasGroup> _fade;
  engine::Ref<engine::SceneObject> _localPlayer;
  engine::Ref<const Combatant> _shotEnemy;
  engine::Vec3 _shotTransformPosition;
  float _angle = 0, _currentTime = 0;
};
using TargetPointer = TargetPointerV2;

// Shows from where the player was hit. When all its arcs are in use, the oldest is taken.
class HUDHitsPointersV2 : public BaseHUDObjectV2 {
 public:
  void Show(const Combatant& localPlayer, const engine::SceneObject& shotTransform, const Combatant& shotEnemy);
  TargetPointerV2& NextPointer();  // awake
  void HideAll();

  void OnCreate() override;
  void OnDisable() override { HideAll(); }
  static void Describe(engine::ClassBuilder<HUDHitsPointersV2>& is);

 private:
  engine::Ref<TargetPointerV2> _enemyHitPointerTemplate;
  int _numberOfShots = 5;
  std::vector<engine::Ref<TargetPointerV2>> _targetsOfShot;
  size_t _countOfShot = 0;  // the one used last
};
