#pragma once

#include "game/battle/hands/boosters/BoosterController.h"

// The boosters of a fighter seen from outside. The model is attached to one of the hands.
class ThirdLookBoosterController : public BoosterController {
 public:
  // Loads the booster's model and attaches it to the right or the left hand.
  static void LoadInto(BattleBooster& booster, engine::SceneObject* rightHand, engine::SceneObject* leftHand);
  static void Describe(engine::ClassBuilder<ThirdLookBoosterController>& is);

 private:
  void InitBooster(BattleBooster& booster) override;
  GroupKey Pool() const override;

  engine::Ref<engine::SceneObject> _rightHandContainer, _leftHandContainer;
};
