#pragma once

// ThirdLookWeaponAnimator is for models whose own animator has the states of all items. Fighters use
// ThirdLookWeaponAnimatorV2.

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "game/animation/states/BaseStateHandler.h"
#include "game/animation/states/OptionalAction.h"
#include "game/assets/effects/ParticleCollection.h"
#include "game/core/types/ItemTypes.h"

class IWeaponController;
namespace engine {
class AudioSource;
}

// Animates a fighter's hands with the animator of the body. Its states are named after item and action, such as
// "MG_Badger.Get". Times are in seconds.
class ThirdLookWeaponAnimator : public engine::Component {
 public:
  using Done = engine::Callback<>;
  using Name = const std::string&;
  engine::Animator* animator() const { return _animator.Get(); }
  void SetAnimator(engine::Animator* animator) { _animator = animator; }

  // --- life cycle
  void Initialize(IWeaponController* weapons);
  void Hide();
  void Kill() { ResetStateMachine(); }
  void ResetStateMachine();  // pending callbacks are not called

  // --- weapon
  void ShowWeapon(Name systemName, float duration);
  void ShowWeapon(Name systemName);
  void ForceSetWeapon(Name systemName);  // skips the animation in which the fighter raises the weapon
  void HideWeapon(Done onHide, float duration);
  void HideWeapon(Done onHide);
  OptionalAction OnWeaponRaiseUp, OnWeaponHide;  // raised when the weapon model must be shown or hidden

  void Shot();
  void Reload();
  void Aim(bool isAiming);
  // Plays a numbered state: the arguments "MG_Badger", "Shot" and 2 play "MG_Badger.Shot2". If `n` is below 1, no
  // number is added, and `stateName` must begin with the dot.
  void ForcedShot(Name systemName, Name stateName, int n);

  // --- actions. After a knife attack, a booster, a killstreak or a grenade, the fighter raises the weapon again.
  void LaunchQuickShot(Name knifeSystemName, Done onEnd);
  void LaunchBooster(Name boosterName, Done onEnd);
  void LaunchKillStreak(KillStreakType type, Done onEnd);
  void LaunchGrenade();
  void LaunchPlant(bool useNewLogic, Done onPlant);
  void ShowBomb(bool useNewLogic);
  void HideBomb(Done onHide);

  static void Describe(engine::ClassBuilder<ThirdLookWeaponAnimator>& is);

 private:
  bool IsAnimatorActive() const { return _animator && _animator->Owner().IsActive(); }
  void PlayAction(Name state);
  engine::Routine SetPutAwaySpeed(std::string state, float duration);
  void FinishAction(StateEventType type, Done onEnd);
  void StartFlame();
  void StopFlame();

  // Handlers of state events.
  void OnQuickHit(StateEventType type);
  void OnThrow(StateEventType type) { FinishAction(type, {}); }
  void OnTabletEnd(StateEventType type) { FinishAction(type, OnKillstreakAnimationEnd); }
  void OnHeal(StateEventType type) { FinishAction(type, OnBoosterAnimationEnd); }
  void OnBombAway(StateEventType type);
  void OnPlant(StateEventType type);
  void OnFlameShot(StateEventType type);

  // Handlers of the clips' events.
  void GlobalEvent(const std::string& isRaised);
  void OnWhistle();

  engine::Ref<engine::Animator> _animator;
  Done OnHideWeapon, OnBombHide, OnBombPlant, OnKillstreakAnimationEnd, OnBoosterAnimationEnd, OnKnifeAnimationEnd;
  std::string currentWeaponSystemName;
  std::vector<engine::Ref<BaseStateHandler>> allAnimationHandlers;
  std::optional<ParticleCollection> flameEffect;
  engine::Ref<IWeaponController> weaponController;
  engine::Ref<engine::AudioSource> _flamerShotAudioSource;
  engine::RoutineHandle DurationSettingRoutine;
};
