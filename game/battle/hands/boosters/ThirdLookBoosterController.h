#pragma once

#include "game/battle/hands/boosters/BoosterController.h"

// The boosters of a fighter whom the player sees: the model lies in one of his hands.
class ThirdLookBoosterController : public BoosterController {
 public:
  // Loads its model into the hand that holds it.
  static void LoadInto(BattleBooster& booster, engine::SceneObject* rightHand, engine::SceneObject* leftHand);
  static void Describe(engine::ClassBuilder<ThirdLookBoosterController>& is);

 private:
  void InitBooster(BattleBooster& booster) override;
  GroupKey Pool() const override;

  engine::Ref<engine::SceneObject> _rightHandContainer, _leftHandContainer;
};
