#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"

struct BattleUnitThrowTrajectory;
namespace engine {
class LineRenderer;
}

// Where the things that the local player throws leave his hands. Whoever stands behind it is an engine::Object.
class IBattlePlayerHandsContainer {
 public:
  virtual engine::SceneObject& GetGrenadeOrigin(GrenadeType gt) const = 0;

 protected:
  ~IBattlePlayerHandsContainer() = default;
};

class FirstLookBattlePlayerHandsContainer : public engine::Component, public IBattlePlayerHandsContainer {
 public:
  engine::SceneObject& GetGrenadeOrigin(GrenadeType gt) const override;
  static void Describe(engine::ClassBuilder<FirstLookBattlePlayerHandsContainer>& is);

 private:
  engine::Ref<engine::SceneObject> _grenadeTarget, _satchelChargeOrigin, _mineOrigin;
};

// Shows him the way that a grenade will take, and where it comes down.
class PlayerTrajectoryRenderersCtrl : public engine::Component {
 public:
  void Enable() { SetShown(true); }
  void Disable() { SetShown(false); }
  void SetTrajectoryLineRendererData(const BattleUnitThrowTrajectory& d);

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<PlayerTrajectoryRenderersCtrl>& is);

 private:
  void SetShown(bool isShown);

  engine::Ref<engine::LineRenderer> _lrComp;
  engine::Ref<engine::SceneObject> _hitPointRenderer;
};
