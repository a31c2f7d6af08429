#pragma once

#include "game/battle/hands/boosters/FirstLookBoosterController.h"

class FigureHands;
class HealingIndicator;

// The local player's boosters, when he is seen over his shoulder: his whole figure uses them.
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
