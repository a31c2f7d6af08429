#include "game/battle/hands/boosters/BoosterController.h"

#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/views/items/BaseItemViewController.h"
#include "game/net/battle/state/KitRecords.h"

using namespace engine;

void BoosterController::Init(IBattlePlayer& owner, const KitBoosters* boosters) {
  Clean();
  _owner = &owner;
  if (!boosters) return;
  for (const auto& [slot, record] : *boosters) {
    const Callback<BattleBooster&> onFinished(this, &BoosterController::OnBoosterHasBeenFinished);
    _boosters.push_back(std::make_unique<BattleBooster>(record, onFinished));
  }
}

void BoosterController::Spawn() {
  if (CurrentBooster()) InitBooster(*CurrentBooster());
}

void BoosterController::RestartBoosters() {
  for (const std::unique_ptr<BattleBooster>& booster : _boosters) booster->Reload();
}

void BoosterController::SetAudioSource(AudioSource* source) {
  if (BaseItemViewController* const view = CurrentView()) view->SetAudioSource(source);
}

void BoosterController::CustomUpdate() {
  if (CurrentBooster()) CurrentBooster()->CustomUpdate();
}

void BoosterController::Kill() {
  for (const std::unique_ptr<BattleBooster>& booster : _boosters) CleanBooster(*booster);
}

void BoosterController::Clean() {
  Kill();
  _owner = nullptr;
  _boosters.clear();
}

BattleBooster* BoosterController::GetBoosterByID(int id) const {
  for (const std::unique_ptr<BattleBooster>& booster : _boosters) {
    if (booster->ID == id) return booster.get();
  }
  return nullptr;
}

bool BoosterController::CanLaunchBooster() const {
  return CurrentBooster() && CurrentBooster()->CanLaunch();
}

void BoosterController::LaunchBooster() {
  if (CurrentBooster() && CurrentBooster()->Launch()) OnBoosterHasBeenActivatedEvent(*_owner, *CurrentBooster());
}

void BoosterController::OnBoosterHasBeenFinished(BattleBooster& booster) {
  OnBoosterHasBeenFinishedEvent(*_owner, booster);
}

// --- The model

BaseItemViewController* BoosterController::CurrentView() const {
  return CurrentBooster() ? CurrentBooster()->BoosterView.Get() : nullptr;
}

BaseItemViewController* BoosterController::ViewOrError(const char* operation) const {
  if (!CurrentView()) {
    Log::Error("[BoosterController.{0}] _CurrentBooster{1} is null", operation, CurrentBooster() ? ".BoosterView" : "");
  }
  return CurrentView();
}

void BoosterController::ShowCurrentBooster() {
  if (BaseItemViewController* const view = ViewOrError("ShowCurrentBooster")) view->Show();
}

void BoosterController::HideCurrentBooster() {
  if (BaseItemViewController* const view = CurrentView()) view->Hide();
}

void BoosterController::LaunchBoosterAnimation(float launchDurationSec, Callback<> onComplete) {
  BaseItemViewController* const view = ViewOrError("LaunchBoosterAnimation");
  if (view) view->Launch(std::move(onComplete), launchDurationSec);
}

void BoosterController::CleanBooster(BattleBooster& booster) {
  BaseItemViewController* const view = std::exchange(booster.BoosterView, nullptr).Get();
  if (!view) return;
  view->Hide();
  if (PoolWrapper::HasInstance())
    PoolWrapper::Instance().AddObjectToPool(Pool(), &view->Owner(), booster.ModelName, true);
}
