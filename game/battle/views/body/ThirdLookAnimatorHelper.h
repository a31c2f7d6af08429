#pragma once

#include <optional>
#include <string>

#include "engine/base/Enum.h"
#include "engine/storage/Resources.h"
#include "game/battle/views/body/IThirdLookWeaponAnimator.h"

ENGINE_ENUM(HelperAnimatorType, int32_t, WeaponAnimator, BoosterAnimator, GrenadeAnimator, KIllstreakAnimator,
            MiscAnimator, OtherAnimator);

// Swaps the controller that a fighter's hands play. What he holds is put away while the next one loads; when both are
// done, the next CustomUpdate puts it in and calls back. A new swap takes the place of one that still runs, whose
// callback never comes. Names are the items' models; durations are seconds.
class BaseAnimatorHelper : public engine::Object {
 public:
  using Done = engine::Callback<>;
  explicit BaseAnimatorHelper(IThirdLookWeaponAnimator& weaponAnimator) : _weaponAnimator(&weaponAnimator) {}

  void SetWeapon(const std::string& systemName, Done onSet);  // nothing is put away
  void ChangeWeapon(const std::string& systemName, Done onChange, std::optional<float> hideDuration = {});
  void FastChangeWeapon(const std::string& systemName, Done onChange, float hideDuration);  // does not wait for that
  void LaunchGrenade(const std::string& systemName, Done onChange);
  void LaunchBooster(const std::string& systemName, Done onChange);
  void LaunchKillstreak(const std::string& systemName, Done onChange);
  void LaunchPlant(const std::string& systemName, Done onChange);  // nothing is put away

  void CustomUpdate();
  void Cancel();  // the fighter has died
  bool isSwitchingInProgress() const { return _isSwitchingInProgress; }
  // Called once at the end of the swap that runs; dropped where none does.
  void WaitForSwitching(Done handler);
  HelperAnimatorType CurrentAnimatorType = HelperAnimatorType::WeaponAnimator;

  // --- his weapon's controller, which comes back after something else
  bool CanCacheAnimator() const { return _weaponAnimator->currentAnimator() != nullptr; }
  void CacheCurrentAnimator();
  void CacheWeaponAnimator(const std::string& systemName);  // before it plays: its swap may be cut short
  void ClearCachedAnimator() { _cachedAnimator = nullptr; }
  engine::AnimatorController* CachedAnimator() const { return _cachedAnimator.Get(); }
  // With a name, that weapon's, whichever was kept.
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

// Of another player or a bot.
class ThirdLookAnimatorHelper : public BaseAnimatorHelper {
 public:
  using BaseAnimatorHelper::BaseAnimatorHelper;

 private:
  std::string WeaponPath(const std::string& systemName) const override { return "Weapons/thirdlook/" + systemName; }
};
