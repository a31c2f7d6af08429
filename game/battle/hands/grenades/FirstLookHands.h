#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"

struct BattleUnitThrowTrajectory;
namespace engine {
class LineRenderer;
}

// The points from which the local player's grenades start. Every implementation is also an engine::Object.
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

// Shows the predicted trajectory of a grenade, and where it hits.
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
