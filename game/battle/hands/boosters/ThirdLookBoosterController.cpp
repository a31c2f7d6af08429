#include "game/battle/hands/boosters/ThirdLookBoosterController.h"

#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/items/BoosterViewController.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

ENGINE_DESCRIBE(ThirdLookBoosterController) {
  is.Fields<&ThirdLookBoosterController::_rightHandContainer, &ThirdLookBoosterController::_leftHandContainer>();
}

GroupKey ThirdLookBoosterController::Pool() const {
  return GroupKey::ThirdLookBooster;
}

void ThirdLookBoosterController::InitBooster(BattleBooster& booster) {
  CleanBooster(booster);
  LoadInto(booster, _rightHandContainer.Get(), _leftHandContainer.Get());
  booster.Restart();
}

void ThirdLookBoosterController::LoadInto(BattleBooster& booster, SceneObject* rightHand, SceneObject* leftHand) {
  const LoadedBoosterInfo loaded =
      PersonModelLoader::LoadBooster(booster.ModelName, nullptr, LayersHelper::IGNORE_PHYSICS);
  if (!loaded.object) return;
  auto* const view = dynamic_cast<ThirdLookViewBoosterController*>(loaded.view.Get());
  if (!view) {
    Log::Error("BOOSTER{0} VIEW IS NULL OR WRONG TYPE", booster.Type);
    SceneObject::Destroy(loaded.object.Get());
    return;
  }
  loaded.object->SetParent(view->IsUseRightHand ? rightHand : leftHand, false);
  view->Adjust();
  view->Hide();
  booster.BoosterView = view;
}
