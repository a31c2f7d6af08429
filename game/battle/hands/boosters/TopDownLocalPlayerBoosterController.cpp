#include "game/battle/hands/boosters/TopDownLocalPlayerBoosterController.h"

#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/hands/boosters/ThirdLookBoosterController.h"
#include "game/battle/hands/figure/FigureHands.h"

using namespace engine;

ENGINE_DESCRIBE(TopDownLocalPlayerBoosterController) {
  using Self = TopDownLocalPlayerBoosterController;
  is.Base<FirstLookBoosterController>();
  is.Fields<&Self::_rightHandContainer, &Self::_leftHandContainer>();
}

GroupKey TopDownLocalPlayerBoosterController::Pool() const {
  return GroupKey::ThirdLookBooster;
}

void TopDownLocalPlayerBoosterController::InitBooster(BattleBooster& booster) {
  CleanBooster(booster);
  ThirdLookBoosterController::LoadInto(booster, _rightHandContainer.Get(), _leftHandContainer.Get());
  booster.Restart();
}

void TopDownLocalPlayerBoosterController::ShowUse(float durationSec) {
  _figure->UseBooster(*this, {}, durationSec * 1000);
}
