#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

class TutorialEnemy;
class TutorialEnemyTarget;
namespace engine {
class Tween;
}

// A place to which the player has to walk.
class TutorialMoveTarget : public engine::Component {
 public:
  // The object to which the marker on the screen points.
  const engine::SceneObject& PointerTarget() const { return *_pointerTarget; }
  engine::SceneObject& GroundTex() const { return *_groundTex; }  // an image on the ground
  static void Describe(engine::ClassBuilder<TutorialMoveTarget>& is);

 private:
  engine::Ref<engine::SceneObject> _pointerTarget, _groundTex;
};

// The objects on the map that the tutorial uses.
class TutorialSceneObjects : public engine::Component {
 public:
  const std::vector<engine::Ref<TutorialMoveTarget>>& MoveTargets() const { return _moveTargets; }
  TutorialEnemyTarget& FirstEnemy() const { return *_firstEnemy; }
  TutorialEnemyTarget& SecondEnemy() const { return *_secondEnemy; }
  TutorialEnemy& ThirdTankEnemy() const { return *_thirdTankEnemy; }
  // Opens the fence in front of the second TutorialMoveTarget.
  engine::Tween& FenceAnimation() const { return *_fenceAnimation; }
  engine::SceneObject& FenceRoot() const { return *_fenceRoot; }
  engine::SceneObject& TankFireEffectGO() const { return *_tankFireEffectGO; }
  static void Describe(engine::ClassBuilder<TutorialSceneObjects>& is);

 private:
  std::vector<engine::Ref<TutorialMoveTarget>> _moveTargets;
  engine::Ref<TutorialEnemyTarget> _firstEnemy, _secondEnemy;
  engine::Ref<TutorialEnemy> _thirdTankEnemy;
  engine::Ref<engine::Tween> _fenceAnimation;
  engine::Ref<engine::SceneObject> _fenceRoot, _tankFireEffectGO;
};
