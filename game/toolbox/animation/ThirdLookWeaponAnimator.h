#pragma once

// For bodies whose own animator holds every state. Fighters have ThirdLookWeaponAnimatorV2.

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

// Plays a fighter's hands on his body's own animator, whose states are named after item and action: "MG_Badger.Get".
// Floats are seconds.
class ThirdLookWeaponAnimator : public engine::Component {
 public:
  using Done = engine::Callback<>;
  using Name = const std::string&;
  engine::Animator* animator() const { return _animator.Get(); }
  void SetAnimator(engine::Animator* animator) { _animator = animator; }

  // --- His lives
  void Initialize(IWeaponController* weapons);
  void Hide();
  void Kill() { ResetStateMachine(); }
  void ResetStateMachine();  // nobody who waited is called

  // --- His weapon
  void ShowWeapon(Name systemName, float duration);
  void ShowWeapon(Name systemName);
  void ForceSetWeapon(Name systemName);  // without drawing it
  void HideWeapon(Done onHide, float duration);
  void HideWeapon(Done onHide);
  OptionalAction OnWeaponRaiseUp, OnWeaponHide;  // the moments at which the model is to appear and to vanish

  void Shot();
  void Reload();
  void Aim(bool isAiming);
  void ForcedShot(Name systemName, Name stateName, int n);  // below 1, the state's name brings its own dot

  // --- Actions. After the first four he draws his weapon again.
  void LaunchQuickShot(Name knifeSystemName, Done onEnd);
  void LaunchBooster(Name boosterName, Done onEnd);
  void LaunchKillStreak(KillStreakType type, Done onEnd);
  void LaunchGrenade();
  void LaunchPlant(bool useNewLogic, Done onPlant);
  void ShowBomb(bool useNewLogic);
  void HideBomb(Done onHide);

  static void Describe(engine::ClassBuilder<ThirdLookWeaponAnimator>& is);

 private:
  bool IsAwake() const { return _animator && _animator->Owner().IsActive(); }
  void PlayAction(Name state);
  engine::Routine SetAwaySpeed(std::string state, float duration);
  void FinishAction(StateEventType type, Done onEnd);
  void StartFlame();
  void StopFlame();

  // The states' listeners.
  void OnQuickHit(StateEventType type);
  void OnThrow(StateEventType type) { FinishAction(type, {}); }
  void OnTabletEnd(StateEventType type) { FinishAction(type, OnKillstreakAnimationEnd); }
  void OnHeal(StateEventType type) { FinishAction(type, OnBoosterAnimationEnd); }
  void OnBombAway(StateEventType type);
  void OnPlant(StateEventType type);
  void OnFlameShot(StateEventType type);

  // The clips' events.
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
