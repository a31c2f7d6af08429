#include "engine/audio/AudioSource.h"
#include "engine/base/Format.h"
#include "game/animation/states/AnimationExtension.h"
#include "game/animation/states/PlayerAnimatorKey.h"
#include "game/assets/AssetManager.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/assets/effects/EffectBanks.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/views/body/ThirdLookWeaponAnimatorV2.h"
#include "game/battle/views/body/WeaponProceduralAnimationController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/config/OptionsManager.h"

using namespace engine;

namespace {

namespace ActionKey {
using PlayerAnimatorKey::Key;
using PlayerAnimatorKey::kUpperLayer;
Key LaunchSpeed = "LaunchSpeed", BombHide = "BombHide";
Key Throw = "Throw", BlowUp = "BlowUp", Plant = "Plant", BombAway = "BombAway", AwayNew = "AwayNew";
Key FlameShot = "FlameShot";
}  // namespace ActionKey

constexpr const char* kFlamerAssets = "Weapons/thirdlook/FL_Flamethrower";

}  // namespace

void ThirdLookWeaponAnimatorV2::ListenToStates(bool listens) {
  using Self = ThirdLookWeaponAnimatorV2;
  struct Row {
    const char* state;
    void (Self::*listener)(StateEventType, State, State);
  };
  static constexpr Row kRows[] = {
      {"Throw", &Self::OnActionPlayed},   {"BlowUp", &Self::OnActionPlayed},    {"BlowUp", &Self::OnActionLeft},
      {"Heal", &Self::OnActionPlayed},    {"TabletEnd", &Self::OnActionPlayed}, {"Whistling", &Self::OnActionPlayed},
      {"QuickHit1", &Self::OnActionLeft}, {"QuickHit2", &Self::OnActionLeft},   {"Plant", &Self::OnActionLeft},
      {"BombAway", &Self::OnActionLeft},  {"AwayNew", &Self::OnActionPlayed},   {"FlameShot", &Self::OnFlameShot},
      {"Reload", &Self::OnReload}};
  if (!_animator) return;
  for (const Row& row : kRows) {
    listens ? _animator->AddStateEventListener(row.state, {this, row.listener})
            : _animator->RemoveStateEventListener(row.state, {this, row.listener});
  }
}

// --- Common to all actions

// If the controller has no animation for the action, ends it at once, because the caller waits for the end to restore
// the weapon.
void ThirdLookWeaponAnimatorV2::BeginAction(Name state, Done onEnd, Done onInterrupted) {
  _actionState = state;
  _onActionEnd = std::move(onEnd);
  OnLaunchAnimationInterupt = std::move(onInterrupted);
  if (!CanPlay() || !ClipOf(state)) EndAction();
}

// Plays an action that has its own controller. The first state of this controller is the action.
void ThirdLookWeaponAnimatorV2::BeginTimedAction(Done onEnd, Done onInterrupted, float durationMSec) {
  const Name state = _animator ? _animator->GetCurrentAnimatorStateInfo(ActionKey::kUpperLayer).shortNameHash : 0;
  ProceduralAnimationController->SetUpdateStateMachineLayer(false);
  SetPace(ActionKey::LaunchSpeed, LengthOf(state), durationMSec * 0.001f);
  BeginAction(state, std::move(onEnd), std::move(onInterrupted));
}

void ThirdLookWeaponAnimatorV2::EndAction() {
  const Done onEnd = _onActionEnd;
  OnLaunchAnimationInterupt = nullptr;
  InterruptAction();
  onEnd();
}

void ThirdLookWeaponAnimatorV2::InterruptAction() {
  _actionState.reset();
  _isPartialLaunch = false;
  _onActionEnd = _onSwingFinished = _onShowGrenadeAnimCallback = _onHideGrenadeAnimCallback = nullptr;
  std::exchange(OnLaunchAnimationInterupt, nullptr)();
}

// Called when the state of an action has ended. Ends the current action, unless its own state is playing or about to
// start. In that case, the ended state belonged to an earlier action.
void ThirdLookWeaponAnimatorV2::OnActionLeft(StateEventType type, State current, State next) {
  if (type != StateEventType::End || !_actionState || current.IsName(*_actionState) || next.IsName(*_actionState))
    return;
  EndAction();
}

void ThirdLookWeaponAnimatorV2::OnActionPlayed(StateEventType type, State current, State) {
  if (type == StateEventType::LoopEnd && _actionState && current.IsName(*_actionState)) EndAction();
}

// --- Melee weapons

void ThirdLookWeaponAnimatorV2::LaunchQuickShot(Done onLaunch, Done onInterrupted) {
  const Name state = Random::Range(0, 2) == 0 ? "QuickHit1" : "QuickHit2";
  if (CanPlay()) _animator->Play(state, ActionKey::kUpperLayer, 0);
  // During the strike, the movement animation must not swing the weapon.
  ProceduralAnimationController->Shot(LengthOf(state), false);
  BeginAction(state, std::move(onLaunch), std::move(onInterrupted));
}

// Does not interrupt a quick strike or a weapon change, because they would never finish.
void ThirdLookWeaponAnimatorV2::ForcedShot(std::string_view shotStateName, int randomNum) {
  if (!CanPlay() || OnHideWeapon || _actionState) return;
  const std::string state = randomNum < 1 ? std::string(shotStateName) : Format("{0}{1}", shotStateName, randomNum);
  if (!ClipOf(state)) return;
  constexpr float kFadeSeconds = 0.06f;
  _animator->CrossFadeInFixedTime(state, kFadeSeconds, ActionKey::kUpperLayer);
  ProceduralAnimationController->Shot(LengthOf(state), false);
  // The strike may have interrupted the animation that raises the weapon, so show the weapon now.
  if (OnWeaponRaiseUp.CanExecute()) OnWeaponRaiseUp.Execute();
}

// --- Boosters and killstreaks

void ThirdLookWeaponAnimatorV2::LaunchBooster(Done onLaunch, Done onInterrupted,
                                              std::optional<float> launchDurationMSec) {
  BeginTimedAction(std::move(onLaunch), std::move(onInterrupted), launchDurationMSec.value_or(900));
}

void ThirdLookWeaponAnimatorV2::LaunchKillStreak(Done onLaunch, Done onInterrupted,
                                                 std::optional<float> launchDurationMSec) {
  BeginTimedAction(std::move(onLaunch), std::move(onInterrupted), launchDurationMSec.value_or(800));
}

void ThirdLookWeaponAnimatorV2::OnWhistle() {
  if (IBattlePlayer* const player = GetComponent<IBattlePlayer>())
    player->PlayVoiceEvent(VoiceEventType::DogActivation);
}

// --- Grenades

void ThirdLookWeaponAnimatorV2::LaunchGrenadeAnimation_Swing(int animDurMSec, Done onSwingFinished, Done onGrenadeShow,
                                                             Done onGrenadeHide) {
  _isPartialLaunch = true;
  _onSwingFinished = std::move(onSwingFinished);
  _onShowGrenadeAnimCallback = std::move(onGrenadeShow);
  _onHideGrenadeAnimCallback = OnLaunchAnimationInterupt = std::move(onGrenadeHide);
  const AnimationClip* const clip = ClipOf(ActionKey::Throw);
  if (!clip) return;
  _animator->SetSpeed(1);
  SetPace(ActionKey::LaunchSpeed,
          AnimationExtension::GetAnimationClipLengthCroppedByEventTime(*clip, "OnGrenadeReadyForThrow"),
          static_cast<float>(animDurMSec) * 0.001f);
}

void ThirdLookWeaponAnimatorV2::OnGrenadeReadyForThrow() {
  if (!_isPartialLaunch) return;
  _animator->SetSpeed(0);
  std::exchange(_onSwingFinished, nullptr)();
}

// Continues from the current point of the swing, because the throw may be reported before the swing is complete.
void ThirdLookWeaponAnimatorV2::FinishGrenadeAnimation_Swing(int animDurMSec, Done onFinished) {
  if (!std::exchange(_isPartialLaunch, false)) return;
  if (CanPlay()) {
    _animator->SetSpeed(1);
    const float done = Clamp01(_animator->GetCurrentAnimatorStateInfo(ActionKey::kUpperLayer).normalizedTime);
    SetPace(ActionKey::LaunchSpeed, LengthOf(ActionKey::Throw) * (1 - done), static_cast<float>(animDurMSec) * 0.001f);
    if (done >= 1) return (BeginAction(ActionKey::Throw, std::move(onFinished), {}), EndAction());
  }
  BeginAction(ActionKey::Throw, std::move(onFinished), _onHideGrenadeAnimCallback);
}

void ThirdLookWeaponAnimatorV2::LaunchGrenadeBlowAnimation(Done onFinished, Done onInterrupted, float animDurMSec) {
  if (CanPlay()) {
    _animator->SetSpeed(1);
    _animator->Play(ActionKey::BlowUp, ActionKey::kUpperLayer, 0);
    SetPace(ActionKey::LaunchSpeed, LengthOf(ActionKey::BlowUp), animDurMSec * 0.001f);
  }
  BeginAction(ActionKey::BlowUp, std::move(onFinished), std::move(onInterrupted));
}

// --- The bomb

void ThirdLookWeaponAnimatorV2::LaunchPlant(bool useNewLogic, Done onPlant) {
  ShowBomb(useNewLogic);
  BeginAction(ActionKey::Plant, std::move(onPlant), {});
}

void ThirdLookWeaponAnimatorV2::ShowBomb(bool useNewLogic) {
  ProceduralAnimationController->SetUpdateStateMachineLayer(false);
  if (CanPlay()) _animator->Play(useNewLogic ? "GetNew" : "Get");
}

void ThirdLookWeaponAnimatorV2::HideBomb(Done onHide) {
  if (CanPlay()) _animator->SetTrigger(ActionKey::BombHide);
  BeginAction(ClipOf(ActionKey::AwayNew) ? ActionKey::AwayNew : ActionKey::BombAway, std::move(onHide), {});
}

// --- The flamethrower

void ThirdLookWeaponAnimatorV2::LoadFlamerAssets() {
  const AssetManager& assets = AssetManager::Instance();
  if (!_flamerEffectAssetData) {
    _flamerEffectLoad.Cancel();
    _flamerEffectLoad =
        assets.GetLoader(AssetGroupType::EffectAssets)
            ->LoadAsync<WeaponEffectAssetData>(
                kFlamerAssets, {this, [this](WeaponEffectAssetData* effects) { _flamerEffectAssetData = effects; }});
  }
  if (!_flamerAudioAssetData) {
    _flamerSoundLoad.Cancel();
    _flamerSoundLoad =
        assets.GetLoader(AssetGroupType::SoundAssets)
            ->LoadAsync<AudioAssetData>(kFlamerAssets,
                                        {this, [this](AudioAssetData* sounds) { _flamerAudioAssetData = sounds; }});
  }
}

void ThirdLookWeaponAnimatorV2::OnFlameShot(StateEventType type, State current, State) {
  if (type == StateEventType::EnterState) StartFlame();
  if (type == StateEventType::End && !current.IsName(ActionKey::FlameShot)) StopFlame();
}

// Starts the flame and its sound. The effect is a child of the body, which exists longer than its weapons. It follows
// the muzzle of the current weapon.
void ThirdLookWeaponAnimatorV2::StartFlame() {
  const BattleWeapon* const weapon = weaponController ? weaponController->CurrentWeapon() : nullptr;
  SceneObject* const muzzle = weapon && weapon->WeaponView() ? weapon->WeaponView()->ShotTarget() : nullptr;
  if (!muzzle) return;
  if (_flamerShotAudioSource && _flamerAudioAssetData) {
    Sound* const own = _flamerAudioAssetData->GetAudioClip(weapon->SystemName);
    _flamerShotAudioSource->clip = own ? own : _flamerAudioAssetData->GetAudioClip("ThirdLookShot");
    _flamerShotAudioSource->volume = OptionsManager::SoundVolumeEffect();
    _flamerShotAudioSource->Play();
  }
  if (_flamerEffectAssetData) MakeFlame(weapon->SystemName);
  if (_flameEffect) _flameEffect->PlayAt(*muzzle);
}

void ThirdLookWeaponAnimatorV2::MakeFlame(const std::string& flamer) {
  const EffectTemplates* effects = _flamerEffectAssetData->GetEffects(flamer);
  if (!effects) effects = _flamerEffectAssetData->GetEffects("ThirdLookShot");
  SceneObject* const wanted = effects && !effects->empty() ? effects->front().Get() : nullptr;
  if (!wanted || wanted == _flameTemplate) return;
  _flameTemplate = wanted;
  if (_flameEffect) SceneObject::Destroy(_flameEffect->Source());
  _flameEffect.emplace(SceneObject::Clone(*wanted, &Owner()));
}

void ThirdLookWeaponAnimatorV2::StopFlame() {
  if (_flameEffect) _flameEffect->Stop();
  if (_flamerShotAudioSource) _flamerShotAudioSource->Stop();
}
