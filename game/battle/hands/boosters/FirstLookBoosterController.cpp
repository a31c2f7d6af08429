#include "game/battle/hands/boosters/FirstLookBoosterController.h"

#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/items/BaseItemViewController.h"
#include "game/battle/views/wear/WearSlotsControler.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

ENGINE_DESCRIBE(FirstLookBoosterController) {
  is.Fields<&FirstLookBoosterController::HandsContainer>();
}

GroupKey FirstLookBoosterController::Pool() const {
  return GroupKey::FirstLookBooster;
}

// Loads the booster's model into the hands. If it cannot be loaded, the booster can still be used.
void FirstLookBoosterController::InitBooster(BattleBooster& booster) {
  if (!booster.BoosterView) {
    booster.BoosterView =
        PersonModelLoader::LoadBoosterFirstLook(booster.ModelName, HandsContainer.Get(), LayersHelper::WEAPON_CAMERA)
            .view;
  }
  HideCurrentBooster();
  booster.Restart();
}

bool FirstLookBoosterController::CanLaunchBooster() const {
  return BoosterController::CanLaunchBooster() && Fighter().Health() < Fighter().MaxHealth();
}

// Plays the animation only for the remaining time, because the use began when the server allowed it, before the weapon
// was lowered.
void FirstLookBoosterController::Launch(Callback<> onCompleteCallback) {
  if (CurrentBooster()) ShowUse(CurrentBooster()->ActivationSecondsLeft());
  _onComplete = std::move(onCompleteCallback);
}

void FirstLookBoosterController::ShowUse(float durationSec) {
  ShowCurrentBooster();
  LaunchBoosterAnimation(durationSec, nullptr);
}

bool FirstLookBoosterController::Process() {
  if (CurrentBooster() && CurrentBooster()->IsInAction(0)) return true;
  _onComplete();
  return false;
}

void FirstLookBoosterController::OnChangeProcessor(Callback<> completeChangeProcessor) {
  HideCurrentBooster();
  completeChangeProcessor();
}

void FirstLookBoosterController::AddWearSlots(std::vector<WearSlotsControler*>& arms) const {
  if (auto* const wear = CurrentView() ? CurrentView()->GetComponent<WearSlotsControler>() : nullptr)
    arms.push_back(wear);
}
