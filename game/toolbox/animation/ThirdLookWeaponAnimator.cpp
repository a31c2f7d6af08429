/*
 * Turns requests such as raising a weapon, attacking or planting a bomb into animator states and
 * triggers, and reports back when the animation gets there. A request usually stores its callback
 * in a member first; an event from a state handler or a clip later calls it. `Initialize` must run
 * first, since it makes the subscriptions to the state handlers, and `Hide` ends them. The name of
 * the current weapon is remembered throughout, so that it can be raised again after another action
 * and its idle state restored on a reset.
 */
#include "game/toolbox/animation/ThirdLookWeaponAnimator.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/scene/Template.h"
#include "engine/text/Unicode.h"
#include "game/animation/states/AnimationExtension.h"
#include "game/animation/states/AnimatorControllerAdapter.h"
#include "game/animation/states/PlayerAnimatorKey.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"

using namespace engine;
using PlayerAnimatorKey::kUpperLayer;

namespace {

// The lower limit for durations keeps the speed calculations from dividing by zero.
constexpr float kDrawFadeSeconds = 0.25f, kMinActionSeconds = 0.001f;

}  // namespace

// --- life cycle

void ThirdLookWeaponAnimator::Initialize(IWeaponController* weapons) {
  using Self = ThirdLookWeaponAnimator;
  // Maps the `StateName` of a handler to the method that receives its events. Handlers with other
  // names get no subscription, and several handlers may share a name.
  constexpr std::pair<std::string_view, void (Self::*)(StateEventType)> kListeners[] = {
      {"QuickHit", &Self::OnQuickHit}, {"Throw", &Self::OnThrow},
      {"BombAway", &Self::OnBombAway}, {"TabletEnd", &Self::OnTabletEnd},
      {"Plant", &Self::OnPlant},       {"FlameShot", &Self::OnFlameShot},
      {"Heal", &Self::OnHeal}};
  weaponController = weapons;
  const std::vector<BaseStateHandler*> handlers = _animator->Behaviours<BaseStateHandler>();
  allAnimationHandlers.assign(handlers.begin(), handlers.end());
  if (handlers.empty()) Log::Error("ATTENTION!!! Something wron with handlers");
  for (BaseStateHandler* const handler : handlers) {
    for (const auto& [state, listener] : kListeners) {
      if (handler->StateName == state) handler->Subscribe(this, listener);
    }
  }
}

// Unlike `Kill`, this also drops the raise and hide actions and the subscriptions, so `Initialize`
// is needed before the object reacts to state events again.
void ThirdLookWeaponAnimator::Hide() {
  ResetStateMachine();
  OnWeaponRaiseUp = OnWeaponHide = {};
  for (const Ref<BaseStateHandler>& handler : allAnimationHandlers) {
    if (handler) handler->Unsubscribe(*this);
  }
}

void ThirdLookWeaponAnimator::ResetStateMachine() {
  StopFlame();
  // Before any weapon has been set there is no name to build an idle state from, hence the
  // separate default state.
  if (_animator) _animator->Play(currentWeaponSystemName.empty() ? "New State" : currentWeaponSystemName + ".Idle");
  OnHideWeapon = OnBombHide = OnBoosterAnimationEnd = OnKnifeAnimationEnd = OnKillstreakAnimationEnd = nullptr;
}

// --- weapon

// Plays the animation in which the fighter raises the weapon. Sets its speed so that it lasts `duration` seconds. The
// animator has only just started the transition to it, so it is still the next state, not the current one.
void ThirdLookWeaponAnimator::ShowWeapon(Name systemName, float duration) {
  ShowWeapon(systemName);
  if (!IsAnimatorActive()) return;
  const float length =
      AnimationExtension::GetNextSingleClipLenght(AnimatorControllerAdapter(_animator.Get()), kUpperLayer);
  // A clip of 1.2 seconds with a duration of 0.6 gives speed 2. The clip can only be looked up
  // after the call above has started the transition.
  _animator->SetFloat("GetSpeed", length / std::max(duration, kMinActionSeconds));
}

void ThirdLookWeaponAnimator::ShowWeapon(Name systemName) {
  if (IsAnimatorActive()) _animator->CrossFadeInFixedTime(systemName + ".Get", kDrawFadeSeconds);
  // The name is stored even if the animator is inactive, so a later reset or action uses the right
  // weapon. `FinishAction` passes this very member as the argument, which makes the assignment a
  // harmless self-assignment.
  currentWeaponSystemName = systemName;
}

void ThirdLookWeaponAnimator::ForceSetWeapon(Name systemName) {
  if (IsAnimatorActive()) _animator->Play(systemName + ".Idle");
  currentWeaponSystemName = systemName;
}

void ThirdLookWeaponAnimator::HideWeapon(Done onHide, float duration) {
  HideWeapon(std::move(onHide));
  // Stops an earlier wait, so that two routines don't both set the speed for different weapons or
  // durations.
  DurationSettingRoutine.Stop();
  if (IsAnimatorActive())
    DurationSettingRoutine = StartRoutine(SetPutAwaySpeed(currentWeaponSystemName + ".Away", duration));
}

// The state name is taken by value because the routine continues after its caller's temporary
// string is gone. The trigger need not have taken effect yet, so the routine checks once per frame
// until the state appears, either as the transition's target or already as the current state.
Routine ThirdLookWeaponAnimator::SetPutAwaySpeed(std::string state, float duration) {
  const AnimatorName away = state;
  while (!_animator->NextState(kUpperLayer).IsName(away) && !_animator->CurrentState(kUpperLayer).IsName(away)) {
    co_await NextFrame();
  }
  const float length = AnimationExtension::GetCurrentOrNextStateClipLenght(AnimatorControllerAdapter(_animator.Get()),
                                                                           kUpperLayer, away);
  // As with raising, a clip of 0.8 seconds and a duration of 0.4 give speed 2.
  _animator->SetFloat("AwaySpeed", length / std::max(duration, kMinActionSeconds));
}

void ThirdLookWeaponAnimator::HideWeapon(Done onHide) {
  // Stored before the trigger is set; `GlobalEvent` calls it when the clip reports that the weapon
  // is down. A callback still waiting from an earlier call is replaced without being called.
  OnHideWeapon = std::move(onHide);
  _animator->SetTrigger("ChangeWeapon");
}

void ThirdLookWeaponAnimator::GlobalEvent(const std::string& isRaised) {
  // " True " counts as raised. Any other text, including an empty one, counts as hidden.
  const bool raises = ToLower(Trim(isRaised)) == "true";
  OptionalAction& action = raises ? OnWeaponRaiseUp : OnWeaponHide;
  if (action.CanExecute()) action.Execute();
  // Calls a copy, because the callback may start another action that assigns `OnHideWeapon` while
  // it is still running. It runs after `OnWeaponHide`, so the model's hide action has already been
  // executed.
  if (!raises) Done{OnHideWeapon}();
}

void ThirdLookWeaponAnimator::Shot() {
  if (IsAnimatorActive()) _animator->SetTrigger(PlayerAnimatorKey::Shot);
}

void ThirdLookWeaponAnimator::Reload() {
  if (IsAnimatorActive()) _animator->SetTrigger(PlayerAnimatorKey::Reload);
}

void ThirdLookWeaponAnimator::Aim(bool isAiming) {
  if (IsAnimatorActive()) _animator->SetBool("Aiming", isAiming);
}

void ThirdLookWeaponAnimator::ForcedShot(Name systemName, Name stateName, int n) {
  _animator->Play(n < 1 ? systemName + stateName : Format("{0}.{1}{2}", systemName, stateName, n), kUpperLayer, 0);
}

// --- actions

void ThirdLookWeaponAnimator::PlayAction(Name state) {
  _animator->Play(state, kUpperLayer);
}

// Common end of the actions that return to the weapon; events other than the end are ignored.
// `onEnd` is a copy, so it may replace the stored callback. It runs before the weapon is raised:
// if it selects another weapon, that one is raised.
void ThirdLookWeaponAnimator::FinishAction(StateEventType type, Done onEnd) {
  if (type != StateEventType::End) return;
  onEnd();
  ShowWeapon(currentWeaponSystemName);
}

void ThirdLookWeaponAnimator::LaunchQuickShot(Name knifeSystemName, Done onEnd) {
  OnKnifeAnimationEnd = std::move(onEnd);
  PlayAction(Format("{0}.QuickHit{1}", knifeSystemName, Random::Range(1, 3)));
}

void ThirdLookWeaponAnimator::OnQuickHit(StateEventType type) {
  // The type must be checked here although `FinishAction` checks it too: the exchange empties the
  // member, so an earlier event of the state would otherwise discard the callback before the end.
  // Emptying it also means that each attack reports its end only once.
  if (type == StateEventType::End) FinishAction(type, std::exchange(OnKnifeAnimationEnd, nullptr));
}

void ThirdLookWeaponAnimator::LaunchBooster(Name boosterName, Done onEnd) {
  // Called by `OnHeal` when the state handler named "Heal" reports the end.
  OnBoosterAnimationEnd = std::move(onEnd);
  PlayAction(boosterName + ".Heal");
}

void ThirdLookWeaponAnimator::LaunchKillStreak(KillStreakType type, Done onEnd) {
  using enum KillStreakType;
  constexpr KillStreakType kByTablet[] = {Radar,   AntiRadar,        Turret,         RCBombCar, HelicopterTurret,
                                          MGPlane, PlaneBombingLine, RocketArtillery};
  // Unknown types are rejected before the callback is stored: the new `onEnd` is dropped, and one
  // already waiting stays in place.
  if (type != Dog && std::ranges::count(kByTablet, type) == 0) {
    return Log::Error("[ThirdLookWeaponAnimator.LaunchKillStreak] Unknown killstreak type '{0}'!", type);
  }
  OnKillstreakAnimationEnd = std::move(onEnd);
  PlayAction(type == Dog ? "Whistle.Use" : "Tablet.Start");
}

void ThirdLookWeaponAnimator::OnWhistle() {
  if (auto* const player = GetComponent<IBattlePlayer>()) player->PlayVoiceEvent(VoiceEventType::DogActivation);
}

// Works in three steps: the weapon is put away, the hide event of its clip starts the throw, and
// the end of the throw raises the weapon again through `OnThrow`.
void ThirdLookWeaponAnimator::LaunchGrenade() {
  HideWeapon({this, [this] { PlayAction("Grenade.Throw"); }});
}

// `OnPlant` calls the callback at the end of planting. Unlike the actions above, planting does not
// raise the weapon afterwards; that is left to the caller.
void ThirdLookWeaponAnimator::LaunchPlant(bool useNewLogic, Done onPlant) {
  OnBombPlant = std::move(onPlant);
  ShowBomb(useNewLogic);
}

void ThirdLookWeaponAnimator::OnPlant(StateEventType type) {
  if (type == StateEventType::End) Done{OnBombPlant}();
}

void ThirdLookWeaponAnimator::ShowBomb(bool useNewLogic) {
  if (IsAnimatorActive()) _animator->CrossFadeInFixedTime(useNewLogic ? "Bomb.GetNew" : "Bomb.Get", kDrawFadeSeconds);
}

// The callback waits for the end reported by the "BombAway" handler, and the weapon is not raised
// here either.
void ThirdLookWeaponAnimator::HideBomb(Done onHide) {
  OnBombHide = std::move(onHide);
  _animator->SetTrigger("BombHide");
}

void ThirdLookWeaponAnimator::OnBombAway(StateEventType type) {
  if (type == StateEventType::End) Done{OnBombHide}();
}

// --- flamethrower

void ThirdLookWeaponAnimator::OnFlameShot(StateEventType type) {
  if (type == StateEventType::EnterState) StartFlame();
  // If the animator is already in the shot state again when the end arrives, the fighter is still
  // firing and the flame keeps burning.
  if (type == StateEventType::End && !_animator->CurrentState(kUpperLayer).IsName(PlayerAnimatorKey::Shot)) StopFlame();
}

void ThirdLookWeaponAnimator::StartFlame() {
  // Equal hashes mean that the state is changing into itself, as in repeated shots; the sound then
  // plays on instead of starting over.
  const bool isContinuing =
      _animator->CurrentState(kUpperLayer).shortNameHash == _animator->NextState(kUpperLayer).shortNameHash;
  if (_flamerShotAudioSource && !isContinuing) _flamerShotAudioSource->Play();
  const BattleWeapon* const weapon = weaponController ? weaponController->CurrentWeapon() : nullptr;
  SceneObject* const muzzle = weapon && weapon->WeaponView() ? weapon->WeaponView()->ShotTarget() : nullptr;
  if (!muzzle) return;
  // The effect is created at the first shot that has a muzzle and then reused. If creation fails,
  // the next shot tries again.
  if (!flameEffect) {
    if (SceneObject* const made = Templates::Instantiate("Effects/FlameStream_enemy", &Owner()))
      flameEffect.emplace(*made);
  }
  // The muzzle is looked up for every start, so the one effect follows a change of weapon.
  if (flameEffect) flameEffect->PlayAt(*muzzle);
}

void ThirdLookWeaponAnimator::StopFlame() {
  if (!flameEffect) return;
  flameEffect->Stop();
  if (_flamerShotAudioSource) _flamerShotAudioSource->Stop();
}

ENGINE_DESCRIBE(ThirdLookWeaponAnimator) {
  using Self = ThirdLookWeaponAnimator;
  is.Fields<&Self::_animator, &Self::_flamerShotAudioSource>();
  // These two are called by events in the clips, so they are registered here; the state handlers'
  // listeners are connected in `Initialize` instead.
  is.Methods<&Self::GlobalEvent, &Self::OnWhistle>();
}
