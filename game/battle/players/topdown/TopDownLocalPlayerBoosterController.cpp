/*
 * Runs the first-look booster logic on the whole figure: boosters come from the third-look pool
 * and are loaded into the hand containers of the body. SetFigure must come before the first use,
 * because ShowUse needs the figure and the healing indicator follows the events subscribed there.
 */
#include "game/battle/players/topdown/TopDownLocalPlayerBoosterController.h"

#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/hands/boosters/ThirdLookBoosterController.h"
#include "game/battle/hands/figure/FigureHands.h"
#include "game/battle/world/effects/HealingIndicator.h"

using namespace engine;

ENGINE_DESCRIBE(TopDownLocalPlayerBoosterController) {
  using Self = TopDownLocalPlayerBoosterController;
  is.Base<FirstLookBoosterController>();
  is.Fields<&Self::_rightHandContainer, &Self::_leftHandContainer, &Self::_healingIndicator>();
}

void TopDownLocalPlayerBoosterController::SetFigure(FigureHands& figure) {
  _figure = &figure;
  OnBoosterHasBeenActivatedEvent.Add(this, [this](auto&&...) { _healingIndicator->Show(); });
  OnBoosterHasBeenFinishedEvent.Add(this, [this](auto&&...) { _healingIndicator->Hide(false); });
}

void TopDownLocalPlayerBoosterController::Kill() {
  // The base goes first: if it ends a booster and the event calls Hide(false), Hide(true) still
  // has the last word.
  FirstLookBoosterController::Kill();
  _healingIndicator->Hide(true);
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
  // The figure takes milliseconds: 1.5 s becomes 1500.
  _figure->UseBooster(*this, {}, durationSec * 1000);
}
