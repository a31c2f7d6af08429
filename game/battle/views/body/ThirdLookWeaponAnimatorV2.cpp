#include "game/battle/views/body/ThirdLookWeaponAnimatorV2.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorController.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "engine/text/Unicode.h"
#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/flow/RecoilAnimation.h"
#include "game/animation/flow/layers/LCMLayer.h"
#include "game/animation/flow/layers/LookLayer.h"
#include "game/animation/states/AnimationExtension.h"
#include "game/animation/states/PlayerAnimatorKey.h"
#include "game/battle/config/WeaponsConfig.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/views/body/WeaponProceduralAnimationController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/config/Configuration.h"
#include "game/core/utils/SmoothingFactor.h"

using namespace engine;

namespace {

namespace HandsKey {
using namespace PlayerAnimatorKey;
Key Get = "Get", GetSpeed = "GetSpeed", Away = "Away", AwaySpeed = "AwaySpeed", ChangeWeapon = "ChangeWeapon";
Key ReloadSpeed = "ReloadSpeed", ReloadStartSpeed = "ReloadStartSpeed", ReloadEndSpeed = "ReloadEndSpeed";
Key BoltState = "Bolt", ByShell = "ByShell", ReloadIdle = "ReloadIdle", FlameShot = "FlameShot",
    MoveNormalizedTime = "MoveNormalizedTime";
}  // namespace HandsKey

constexpr float kMinActionSeconds = 0.001f;

}  // namespace

// --- Life cycle

void ThirdLookWeaponAnimatorV2::OnCreate() {
  _mainAnimator = GetComponent<Animator>();
  _recoilAnimation = GetComponent<RecoilAnimation>();
  ProceduralAnimationController = GetComponent<WeaponProceduralAnimationController>();
  LoadFlamerAssets();
}

void ThirdLookWeaponAnimatorV2::InitDefaultRecoilData(RecoilData* data) {
  if (_recoilAnimation) _recoilAnimation->Init(data, 0.1f);
}

void ThirdLookWeaponAnimatorV2::Initialize(IAnimatorController& animator, IWeaponController* weapons) {
  _animator = &animator;
  weaponController = weapons;
  ListenToStates(true);
  const AnimationFlowCore& flowCore = *GetComponent<AnimationFlowCore>();
  _lookLayer = flowCore.GetFlowLayer<LookLayer>();
  _lcmLayer = flowCore.GetFlowLayer<LCMLayer>();
  _upSideLookRotation = 0.5f;
  ProceduralAnimationController->SetBendAngle(0);
}

void ThirdLookWeaponAnimatorV2::SetWeaponRecoilAnimation(const std::string& systemName, int shotDurMsec,
                                                         WeaponType type) {
  constexpr const char* kLogPrefix = "[ThirdLookWeaponAnimatorV2.SetWeaponRecoilAnimation]";
  if (!_recoilAnimation) return Log::Error("{0} recoil animation component is missing", kLogPrefix);
  RecoilData* const data = WeaponsConfig::Instance().GetThirdLookRecoilData(systemName, type);
  if (!data) return Log::Error("{0} any recoil animation data is not exist sn={1}", kLogPrefix, systemName);
  _recoilAnimation->Init(data, static_cast<float>(shotDurMsec) * 0.001f);
}

void ThirdLookWeaponAnimatorV2::Kill() {
  ResetStateMachine();
  SetCurrentAnimator(nullptr);
  SetReadyStateLock(false);
  _readySecondsLeft = 0;
}

void ThirdLookWeaponAnimatorV2::Hide() {
  Kill();
  ListenToStates(false);
  OnWeaponRaiseUp = OnWeaponHide = {};
  if (ProceduralAnimationController) ProceduralAnimationController->SetUpdateStateMachineLayer(false);
}

void ThirdLookWeaponAnimatorV2::ResetStateMachine() {
  OnHideWeapon = OnLaunchAnimationInterupt = nullptr;
  InterruptAction();
}

// --- Speed of clips

// Reads the clip from the controller and not from the current state, because a speed is set before its state starts.
// Otherwise the first frame would have the wrong speed.
const AnimationClip* ThirdLookWeaponAnimatorV2::ClipOf(Name state) const {
  const AnimatorController* const controller = currentAnimator();
  if (!controller || std::ssize(controller->layers) <= HandsKey::kUpperLayer) return nullptr;
  const AnimatorController::Layer& layer = controller->layers[HandsKey::kUpperLayer];
  const int index = layer.FindState(state);
  if (index < 0 || layer.states[index].clips.empty()) return nullptr;
  // The reload state has two clips: one for a magazine, one for a single shell.
  const auto& clips = layer.states[index].clips;
  return (_animator->GetBool(HandsKey::ByShell) ? clips.back() : clips.front()).Get();
}

float ThirdLookWeaponAnimatorV2::LengthOf(Name state) const {
  const AnimationClip* const clip = ClipOf(state);
  return clip ? clip->length : 0.01f;
}

void ThirdLookWeaponAnimatorV2::SetPace(Name parameter, float clipSeconds, float wantedSeconds) {
  if (CanPlay()) _animator->SetFloat(parameter, clipSeconds / std::max(wantedSeconds, kMinActionSeconds));
}

// --- Changing weapons

AnimatorController* ThirdLookWeaponAnimatorV2::currentAnimator() const {
  return _animator ? _animator->runtimeAnimatorController() : nullptr;
}

void ThirdLookWeaponAnimatorV2::SetCurrentAnimator(AnimatorController* controller) {
  InterruptAction();
  InterruptReloading();
  StopFlame();
  OnHideWeapon = nullptr;
  if (!_animator) return;
  if (controller && controller == currentAnimator()) _animator->SetRuntimeAnimatorController(nullptr);
  _animator->SetRuntimeAnimatorController(controller);
}

void ThirdLookWeaponAnimatorV2::ShowWeapon(float duration) {
  ProceduralAnimationController->SetUpdateStateMachineLayer(true);
  SetPace(HandsKey::GetSpeed, LengthOf(HandsKey::Get), duration);
}

void ThirdLookWeaponAnimatorV2::ShowWeapon() {
  ShowWeapon(LengthOf(HandsKey::Get));
  ProceduralAnimationController->GetWeapon(0.25f);
}

bool ThirdLookWeaponAnimatorV2::HideWeapon(Done onHide, float duration) {
  const AnimationClip* const away = ClipOf(HandsKey::Away);
  const float untilGone = away ? AnimationExtension::GetAnimationClipLengthCroppedByEventTime(*away, "GlobalEvent") : 0;
  return PutAway(std::move(onHide), untilGone / std::max(duration, kMinActionSeconds));
}

bool ThirdLookWeaponAnimatorV2::HideWeapon(Done onHide) {
  return PutAway(std::move(onHide), 1);
}

// Interrupts the current action first. Otherwise the end of the action would show the weapon again while it is being
// put away.
bool ThirdLookWeaponAnimatorV2::PutAway(Done onHide, float speed) {
  InterruptAction();
  InterruptReloading();
  if (!CanPlay() || !ClipOf(HandsKey::Away)) return false;
  OnHideWeapon = std::move(onHide);
  _animator->SetFloat(HandsKey::AwaySpeed, speed);
  _animator->SetTrigger(HandsKey::ChangeWeapon);
  return true;
}

void ThirdLookWeaponAnimatorV2::PauseAnimator() {
  if (_animator) _animator->PauseAnimator();
}

void ThirdLookWeaponAnimatorV2::PlayAnimator() {
  if (_animator) _animator->PlayAnimator();
}

void ThirdLookWeaponAnimatorV2::GlobalEvent(const std::string& data) {
  const std::string word = ToLower(Trim(data));
  if (word != "true" && word != "false") {
    const BattleWeapon* const weapon = weaponController ? weaponController->CurrentWeapon() : nullptr;
    return Log::Error("Error activation data for weapon{0}, data:{1}", weapon ? weapon->SystemName : "", data);
  }
  SetVisualState(word == "true");
}

void ThirdLookWeaponAnimatorV2::SetVisualState(bool isUp) {
  // If the weapon is lowered before it was fully raised, do not show it, because the model may already be the next
  // weapon's.
  if (isUp && OnHideWeapon) return;
  if (OptionalAction& action = isUp ? OnWeaponRaiseUp : OnWeaponHide; action.CanExecute()) action.Execute();
  if (!isUp) std::exchange(OnHideWeapon, nullptr)();
}

// --- Shooting and looking

void ThirdLookWeaponAnimatorV2::PlayShot() {
  if (!CanPlay()) return;
  PlayReadyState(Configuration::LocalPlayerReadyStateDelaySec);
  _animator->SetTrigger(HandsKey::Shot);
  if (_recoilAnimation) {
    _recoilAnimation->Play();
  } else {
    Log::Error("TLWA.PlayShot - try to play RecoilAnimator but it is NULL");
  }
  InterruptReloading();
}

// Plays a shot, so that the shot and the working of the bolt take `durationMSec` together. BoltToShotRatio is the
// bolt's fraction of that time.
void ThirdLookWeaponAnimatorV2::PlayShot(int durationMSec) {
  if (!CanPlay()) return;
  const float shotShare = std::max(1 - _animator->GetFloat(HandsKey::BoltToShotRatio), 0.01f);
  SetPace(HandsKey::ShotSpeed, LengthOf(HandsKey::Shot) / shotShare, static_cast<float>(durationMSec) * 0.001f);
  PlayShot();
}

void ThirdLookWeaponAnimatorV2::StopShot() {
  if (!_recoilAnimation) return Log::Error("TDLPWA.StopShot - RecoilAnimator is NULL");
  _recoilAnimation->Stop();
}

void ThirdLookWeaponAnimatorV2::PlayReadyState(float seconds) {
  _readySecondsLeft = seconds;
}

void ThirdLookWeaponAnimatorV2::SetAim(bool isAiming) {
  if (_recoilAnimation) _recoilAnimation->isAiming = isAiming;
}

void ThirdLookWeaponAnimatorV2::SetReadyStateLock(bool isLocked) {
  _isReadyStateLocked = isLocked;
  SetAim(isLocked);
}

void ThirdLookWeaponAnimatorV2::SetPlayerRotation(float upSideDownRotation, float coefficient) {
  if (coefficient > 0) _upSideLookRotation = Clamp01(upSideDownRotation / coefficient);
}

// --- Reloading

void ThirdLookWeaponAnimatorV2::Reload(float duration) {
  ProceduralAnimationController->Reload(duration);
  if (!CanPlay()) return;
  _animator->SetTrigger(HandsKey::Reload);
  _animator->ResetTrigger(HandsKey::Shot);
  SetPace(HandsKey::ReloadSpeed, LengthOf(HandsKey::ReloadState), duration);
}

void ThirdLookWeaponAnimatorV2::WorkBolt(float duration) {
  ProceduralAnimationController->Bolt(duration);
  if (!CanPlay() || !ClipOf(HandsKey::BoltState)) return;
  constexpr float kFadeSeconds = 0.05f;
  SetPace(HandsKey::ShotSpeed, LengthOf(HandsKey::BoltState), duration);
  _animator->CrossFadeInFixedTime(HandsKey::BoltState, kFadeSeconds, HandsKey::kUpperLayer);
}

// Plays the loading of one round. The movements at the start and end of a reload take no additional time: the first and
// the last round are loaded faster.
void ThirdLookWeaponAnimatorV2::PlayPartialReload(int reloadIterationDurMSec, int loadedAmmo, int maxLoadedAmmo,
                                                  int ammoReserve) {
  if (!CanPlay()) return;
  const float edge = static_cast<float>(Clamp(reloadIterationDurMSec * 3 / 10, 1, 250)) * 0.001f;
  const bool isFirst = !_animator->GetBool(HandsKey::ReloadIdle);
  const bool isLast = loadedAmmo >= maxLoadedAmmo || ammoReserve <= 0;
  const float round = static_cast<float>(reloadIterationDurMSec) * 0.001f - (isFirst || isLast ? edge : 0);
  SetPace(HandsKey::ReloadStartSpeed, LengthOf(HandsKey::ReloadStartState), edge);
  SetPace(HandsKey::ReloadSpeed, LengthOf(HandsKey::ReloadState), round);
  SetPace(HandsKey::ReloadEndSpeed, LengthOf(HandsKey::ReloadEndState), edge);

  if (isFirst) {
    _animator->ResetTrigger(HandsKey::Shot);
    _animator->SetTrigger(HandsKey::Reload);
    _animator->SetBool(HandsKey::ReloadIdle, true);
  } else {
    constexpr float kFadeSeconds = 0.05f;
    _animator->CrossFadeInFixedTime(HandsKey::ReloadState, kFadeSeconds, HandsKey::kUpperLayer);
  }
  constexpr float kLeewaySeconds = 0.25f;
  _secondsToNextCartridge.reset();
  _reloadingDurationRoutine.Stop();
  _reloadingDurationRoutine = StartRoutine(AwaitReloadState(round + kLeewaySeconds, isLast));
}

Routine ThirdLookWeaponAnimatorV2::AwaitReloadState(float waitSeconds, bool isLast) {
  while (!_animator->GetCurrentAnimatorStateInfo(HandsKey::kUpperLayer).IsName(HandsKey::ReloadState) &&
         !_animator->GetNextAnimatorStateInfo(HandsKey::kUpperLayer).IsName(HandsKey::ReloadState)) {
    co_await NextFrame();
  }
  if (isLast) {
    _animator->SetBool(HandsKey::ReloadIdle, false);
  } else {
    _secondsToNextCartridge = waitSeconds;
  }
}

void ThirdLookWeaponAnimatorV2::InterruptReloading() {
  _reloadingDurationRoutine.Stop();
  _secondsToNextCartridge.reset();
  if (_animator) _animator->SetBool(HandsKey::ReloadIdle, false);
}

void ThirdLookWeaponAnimatorV2::OnReload(StateEventType type, State, State) {
  const BattleWeapon* const weapon = weaponController ? weaponController->CurrentWeapon() : nullptr;
  if (type != StateEventType::EnterState || OnHideWeapon || !weapon || !weapon->WeaponView()) return;
  weapon->WeaponView()->SetVisualState(true);
}

// --- Updates

void ThirdLookWeaponAnimatorV2::OnFrame() {
  if (!CanPlay()) return;
  UpdateAim();
  UpdateReadyState();
  UpdateMoveState();
  // Stop repeating the recoil, because each reported shot causes only one.
  if (_recoilAnimation) _recoilAnimation->Stop();
  if (_secondsToNextCartridge && (*_secondsToNextCartridge -= Time::Delta()) <= 0) InterruptReloading();
}

void ThirdLookWeaponAnimatorV2::OnLateFrame() {
  if (!CanPlay()) return;
  ProceduralAnimationController->SetMoveState(IsMoveAnimationPlaying(), _mainAnimator->GetFloat(HandsKey::DeltaX),
                                              _mainAnimator->GetFloat(HandsKey::DeltaZ));
}

// Tilts the weapon towards the look direction, or back to level while the hands are busy. The smoothing gets weaker
// during the first second.
void ThirdLookWeaponAnimatorV2::UpdateAim() {
  const AnimatorStateInfo state = _animator->GetCurrentAnimatorStateInfo(HandsKey::kUpperLayer);
  const bool isInAim =
      state.IsName(HandsKey::Shot) || state.IsName(HandsKey::FlameShot) || state.IsName(HandsKey::Ready);
  if (_lookLayer) _lookLayer->SetAimState(isInAim || _forceAnyWeaponAimStateForBend);
  if (_lcmLayer) _lcmLayer->IsAim = isInAim || _forceAnyWeaponAimStateForBend;

  const bool followsLook = isInAim || state.IsName(HandsKey::Idle);
  (followsLook ? _aimDetachInterp : _aimAttachInterp) = 0;
  const float strictness = (followsLook ? _aimAttachInterp : _aimDetachInterp) += Time::Delta();
  WeaponProceduralAnimationController& body = *ProceduralAnimationController;
  body.SetBendNormalizedAngle(
      Lerp(body.BendNormalizedAngle(), followsLook ? _upSideLookRotation : 0.5f, SmoothingFactor(strictness)));
}

void ThirdLookWeaponAnimatorV2::UpdateReadyState() {
  _readySecondsLeft = std::max(_readySecondsLeft - Time::Delta(), 0.0f);
  if (!_animator->ContainParam(HandsKey::Ready, AnimatorParameterType::Bool)) return;
  const bool isReady = _readySecondsLeft > 0 || _isReadyStateLocked;
  _animator->SetBool(HandsKey::Ready, isReady);
  _mainAnimator->SetBool(HandsKey::Ready, isReady);
  ProceduralAnimationController->SetLCMReady(isReady);
}

void ThirdLookWeaponAnimatorV2::UpdateMoveState() {
  if (!_animator->ContainParam(HandsKey::MoveNormalizedTime, AnimatorParameterType::Float)) return;
  constexpr int kLegsLayer = HandsKey::kLocomotionLayer;
  const AnimatorStateInfo gait = _mainAnimator->IsInTransition(kLegsLayer) ? _mainAnimator->NextState(kLegsLayer)
                                                                           : _mainAnimator->CurrentState(kLegsLayer);
  _animator->SetBool(HandsKey::IsMove, IsMoveAnimationPlaying());
  _animator->SetFloat(HandsKey::MoveNormalizedTime,
                      gait.IsName(HandsKey::MoveStateHash) ? std::fmod(gait.normalizedTime, 1.0f) : 0);
}

bool ThirdLookWeaponAnimatorV2::IsMoveAnimationPlaying() const {
  const Animator& legs = *_mainAnimator;
  return !legs.GetBool(HandsKey::Crouch) && legs.GetBool(HandsKey::IsGrounded) && legs.GetBool(HandsKey::IsMove);
}

ENGINE_DESCRIBE(ThirdLookWeaponAnimatorV2) {
  using Self = ThirdLookWeaponAnimatorV2;
  is.Fields<&Self::_flamerShotAudioSource, &Self::_forceAnyWeaponAimStateForBend>();
  is.Methods<&Self::GlobalEvent, &Self::OnGrenadeReadyForThrow, &Self::OnGrenadeShow, &Self::OnGrenadeHide,
             &Self::OnWhistle>();
}
