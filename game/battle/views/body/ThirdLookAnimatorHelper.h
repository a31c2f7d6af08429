#pragma once

#include <optional>
#include <string>

#include "engine/base/Enum.h"
#include "engine/storage/Resources.h"
#include "game/battle/views/body/IThirdLookWeaponAnimator.h"

ENGINE_ENUM(HelperAnimatorType, int32_t, WeaponAnimator, BoosterAnimator, GrenadeAnimator, KIllstreakAnimator,
            MiscAnimator, OtherAnimator);

// Changes the controller that animates a fighter's hands. It puts the held item away while the next controller is
// loading. When both are done, the next CustomUpdate sets the controller and calls back. A new change replaces a
// running one, whose callback is not called. Names are those of the items' models; durations are in seconds.
class BaseAnimatorHelper : public engine::Object {
 public:
  using Done = engine::Callback<>;
  explicit BaseAnimatorHelper(IThirdLookWeaponAnimator& weaponAnimator) : _weaponAnimator(&weaponAnimator) {}

  void SetWeapon(const std::string& systemName, Done onSet);  // does not put the held item away first
  void ChangeWeapon(const std::string& systemName, Done onChange, std::optional<float> hideDuration = {});
  // Does not wait until the old weapon is put away.
  void FastChangeWeapon(const std::string& systemName, Done onChange, float hideDuration);
  void LaunchGrenade(const std::string& systemName, Done onChange);
  void LaunchBooster(const std::string& systemName, Done onChange);
  void LaunchKillstreak(const std::string& systemName, Done onChange);
  void LaunchPlant(const std::string& systemName, Done onChange);  // does not put the held item away first

  void CustomUpdate();
  void Cancel();  // ends the running change without calling back
  bool isSwitchingInProgress() const { return _isSwitchingInProgress; }
  // `handler` is called once at the end of the running change, and ignored if there is none.
  void WaitForSwitching(Done handler);
  HelperAnimatorType CurrentAnimatorType = HelperAnimatorType::WeaponAnimator;

  // --- The controller of the fighter's weapon, which is restored after another action
  bool CanCacheAnimator() const { return _weaponAnimator->currentAnimator() != nullptr; }
  void CacheCurrentAnimator();
  // Call it before the change to the weapon, so that the new controller is cached even if the change is interrupted.
  void CacheWeaponAnimator(const std::string& systemName);
  void ClearCachedAnimator() { _cachedAnimator = nullptr; }
  engine::AnimatorController* CachedAnimator() const { return _cachedAnimator.Get(); }
  // If a name is given, applies that weapon's controller instead of the cached one.
  void ApplyCachedAnimator(const std::string& currentWeaponSystemName = {}, bool clearAfterApply = false);

 protected:
  virtual std::string WeaponPath(const std::string& systemName) const = 0;
  virtual engine::AnimatorController* FindLoaded([[maybe_unused]] const std::string& weaponSystemName) {
    return nullptr;
  }

 private:
  void Hide(std::optional<float> duration);
  void BeginSwap(HelperAnimatorType type, Done onExchanged);
  void Load(const std::string& path);
  void LoadWeapon(const std::string& systemName);
  void OnHideEnd();
  void OnLoadEnd(engine::AnimatorController* controller);

  engine::Ref<IThirdLookWeaponAnimator> _weaponAnimator;
  bool _isSwitchingInProgress = false, _isHideAnimationComplete = false, _isLoadComplete = false;
  HelperAnimatorType _loadingAnimatorType = HelperAnimatorType::WeaponAnimator;
  engine::Ref<engine::AnimatorController> _queuenedAnimatorController, _cachedAnimator;
  Done _onAnimatorExchanged, _switchingHandler;
  engine::LoadHandle _load;
};

// Changes the controllers of remote players and bots.
class ThirdLookAnimatorHelper : public BaseAnimatorHelper {
 public:
  using BaseAnimatorHelper::BaseAnimatorHelper;

 private:
  std::string WeaponPath(const std::string& systemName) const override { return "Weapons/thirdlook/" + systemName; }
};
