#pragma once

#include "game/battle/hands/boosters/FirstLookBoosterController.h"

class FigureHands;
class HealingIndicator;

// The boosters of the local player seen over the shoulder, used by the whole figure.
class TopDownLocalPlayerBoosterController : public FirstLookBoosterController {
 public:
  void SetFigure(FigureHands& figure);
  void Kill() override;
  static void Describe(engine::ClassBuilder<TopDownLocalPlayerBoosterController>& is);

 private:
  void InitBooster(BattleBooster& booster) override;
  GroupKey Pool() const override;
  void ShowUse(float durationSec) override;

  engine::Ref<engine::SceneObject> _rightHandContainer, _leftHandContainer;
  engine::Ref<HealingIndicator> _healingIndicator;
  engine::Ref<FigureHands> _figure;
};
