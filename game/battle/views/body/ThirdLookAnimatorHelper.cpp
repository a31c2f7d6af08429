#include "game/battle/views/body/ThirdLookAnimatorHelper.h"

#include "engine/animation/AnimatorController.h"
#include "engine/base/Log.h"
#include "game/assets/AssetManager.h"

using namespace engine;

namespace {

const IAssetLoader& AnimatorsLoader() {
  return *AssetManager::Instance().GetLoader(AssetGroupType::AnimatorsAssets);
}

}  // namespace

void BaseAnimatorHelper::SetWeapon(const std::string& systemName, Done onSet) {
  BeginSwap(HelperAnimatorType::WeaponAnimator, std::move(onSet));
  _isHideAnimationComplete = true;
  LoadWeapon(systemName);
}

void BaseAnimatorHelper::ChangeWeapon(const std::string& systemName, Done onChange, std::optional<float> hideDuration) {
  BeginSwap(HelperAnimatorType::WeaponAnimator, std::move(onChange));
  Hide(hideDuration);
  LoadWeapon(systemName);
}

void BaseAnimatorHelper::FastChangeWeapon(const std::string& systemName, Done onChange, float hideDuration) {
  ChangeWeapon(systemName, std::move(onChange), hideDuration);
  _isHideAnimationComplete = true;
}

void BaseAnimatorHelper::LaunchGrenade(const std::string& systemName, Done onChange) {
  BeginSwap(HelperAnimatorType::GrenadeAnimator, std::move(onChange));
  Hide({});
  Load("Grenades/thirdlook/" + systemName);
}

void BaseAnimatorHelper::LaunchBooster(const std::string& systemName, Done onChange) {
  BeginSwap(HelperAnimatorType::BoosterAnimator, std::move(onChange));
  Hide({});
  Load("Boosters/thirdlook/" + systemName);
}

void BaseAnimatorHelper::LaunchKillstreak(const std::string& systemName, Done onChange) {
  BeginSwap(HelperAnimatorType::KIllstreakAnimator, std::move(onChange));
  Hide({});
  Load("Killstreaks/thirdlook/" + systemName);
}

void BaseAnimatorHelper::LaunchPlant(const std::string& systemName, Done onChange) {
  BeginSwap(HelperAnimatorType::MiscAnimator, std::move(onChange));
  _isHideAnimationComplete = true;
  Load("Misc/thirdlook/" + systemName);
}

// --- Steps of a change

void BaseAnimatorHelper::BeginSwap(HelperAnimatorType type, Done onExchanged) {
  _load.Cancel();
  _loadingAnimatorType = type;
  _onAnimatorExchanged = std::move(onExchanged);
  _queuenedAnimatorController = nullptr;
  _isLoadComplete = false;
  _isSwitchingInProgress = true;
}

// Puts the held item away. If the previous change has already done that, this does not wait for it again: the animator
// is paused, and would never call back.
void BaseAnimatorHelper::Hide(std::optional<float> duration) {
  if (_isHideAnimationComplete) return;
  const Done onHide{this, &BaseAnimatorHelper::OnHideEnd};
  _isHideAnimationComplete =
      !(duration ? _weaponAnimator->HideWeapon(onHide, *duration) : _weaponAnimator->HideWeapon(onHide));
}

void BaseAnimatorHelper::LoadWeapon(const std::string& systemName) {
  if (AnimatorController* const loaded = FindLoaded(systemName)) return OnLoadEnd(loaded);
  Load(WeaponPath(systemName));
}

void BaseAnimatorHelper::Load(const std::string& path) {
  _load = AnimatorsLoader().LoadAsync<AnimatorController>(path, {this, &BaseAnimatorHelper::OnLoadEnd});
}

void BaseAnimatorHelper::OnHideEnd() {
  if (!_isSwitchingInProgress) return;
  _isHideAnimationComplete = true;
  if (!_isLoadComplete) _weaponAnimator->PauseAnimator();
}

void BaseAnimatorHelper::OnLoadEnd(AnimatorController* controller) {
  _queuenedAnimatorController = controller;
  _isLoadComplete = true;
}

// Sets the new controller when it is loaded and the held item is away. Finishes the change before calling back, because
// a callback may start the next one.
void BaseAnimatorHelper::CustomUpdate() {
  if (!_isHideAnimationComplete || !_isLoadComplete) return;
  AnimatorController* const controller = _queuenedAnimatorController.Get();
  const Done onExchanged = _onAnimatorExchanged, onSwitched = _switchingHandler;
  Cancel();
  if (!controller) Log::Error("_queuenedAnimatorController is null");
  _weaponAnimator->SetCurrentAnimator(controller);
  CurrentAnimatorType = _loadingAnimatorType;
  onExchanged();
  onSwitched();
}

void BaseAnimatorHelper::Cancel() {
  _load.Cancel();
  _isSwitchingInProgress = _isHideAnimationComplete = _isLoadComplete = false;
  _queuenedAnimatorController = nullptr;
  _onAnimatorExchanged = _switchingHandler = nullptr;
}

void BaseAnimatorHelper::WaitForSwitching(Done handler) {
  if (_isSwitchingInProgress) _switchingHandler = std::move(handler);
}

// --- The weapon's controller

void BaseAnimatorHelper::CacheCurrentAnimator() {
  if (!CanCacheAnimator()) return Log::Error("Cant cache mixerAnimator is NULL");
  _cachedAnimator = _weaponAnimator->currentAnimator();
}

void BaseAnimatorHelper::CacheWeaponAnimator(const std::string& systemName) {
  if (_cachedAnimator && _cachedAnimator->Name() == systemName) return;
  _cachedAnimator = AnimatorsLoader().Load<AnimatorController>(WeaponPath(systemName));
}

void BaseAnimatorHelper::ApplyCachedAnimator(const std::string& currentWeaponSystemName, bool clearAfterApply) {
  if (!_cachedAnimator) return;
  if (!currentWeaponSystemName.empty()) CacheWeaponAnimator(currentWeaponSystemName);
  _weaponAnimator->SetCurrentAnimator(_cachedAnimator.Get());
  CurrentAnimatorType = HelperAnimatorType::WeaponAnimator;
  if (clearAfterApply) ClearCachedAnimator();
}
