/*
 * Drives the first-person weapon's animator and turns its events into effects, sounds and
 * callbacks. Actions set triggers and a speed parameter computed from the clip lengths in
 * `stateInfos`. State handlers then report when raising or lowering ends or the bolt state begins,
 * which releases the stored callbacks. InitSkin loads the sound and effect banks asynchronously,
 * so event handlers check for them and stay silent until they arrive. Most actions do nothing
 * while the animator is missing or inactive.
 */
#include "game/battle/views/items/WeaponViewController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/effects/ParticleSystem.h"
#include "game/animation/states/AnimatorEventBehavior.h"
#include "game/assets/AssetManager.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/battle/views/items/FirstLookArms.h"
#include "game/battle/views/items/FirstLookKeys.h"
#include "game/battle/views/items/ItemSounds.h"
#include "game/battle/views/items/parts/MuzzlePartViewController.h"
#include "game/battle/views/wear/WearSlotsControler.h"
#include "game/core/types/LayersHelper.h"
#include "game/core/utils/Utils.h"

using namespace engine;
using namespace FirstLookKeys;

ENGINE_DESCRIBE(WeaponAnimationStateInfo) {
  is.Fields<&WeaponAnimationStateInfo::StateName, &WeaponAnimationStateInfo::AnimationOriginalLenght>();
}

int WeaponViewController::GetWeaponLayer() const {
  return LayersHelper::WEAPON_CAMERA;
}

// --- Life cycle

void WeaponViewController::OnCreate() {
  if (!_animator) _animator = GetComponent<Animator>();
  if (!_animator) return Log::Error("VIEW error: animator is missing");
  // A parameter in the animator's controller overrides the value stored in the field. Without one,
  // the field keeps its value.
  if (_animator->HasParameter("BoltToShotRatio", AnimatorParameterType::Float)) {
    BoltToShotRatio = _animator->GetFloat("BoltToShotRatio");
  }
  if (_animator->HasParameter("BoltToReloadRatio", AnimatorParameterType::Float)) {
    BoltToReloadRatio = _animator->GetFloat("BoltToReloadRatio");
  }
  for (BaseStateHandler* handler : _animator->Behaviours<BaseStateHandler>()) InitEvents(*handler);
}

void WeaponViewController::OnEnable() {
  EnableEventSystem();
  if (_animator) OnInitAnimatorParams();
  // Effects left active when the object was last disabled would otherwise show again with the
  // weapon.
  HideEngagedEffects();
}

void WeaponViewController::OnDisable() {
  SetZoomState(ZoomState::ZoomedOut);
}

// Handlers are matched by exact state name, and those with other names get no subscription here.
void WeaponViewController::InitEvents(BaseStateHandler& handler) {
  if (handler.StateName == "Away") handler.Subscribe(this, &WeaponViewController::OnWeaponAwayEvents);
  if (handler.StateName == "Bolt") handler.Subscribe(this, &WeaponViewController::OnBoltStateEvents);
  if (handler.StateName == "Get") handler.Subscribe(this, &WeaponViewController::OnGetWeaponStateEvent);
}

void WeaponViewController::OnInitAnimatorParams() {
  _animator->SetFloat(kKick, Kick);
  _animator->SetBool(kBoltAfterShot, BoltToShotRatio > 0);
}

void WeaponViewController::OnSendToPool() {
  BaseWeaponViewController::OnSendToPool();
  // Dropping the callbacks keeps a pooled weapon from calling back to whoever used it before.
  OnShowWeapon = OnHideWeapon = OnBolt = {};
  if (AnimatorEventBehavior* const events = animatorEventBehavior()) events->Clear();
  if (auto* const wear = GetComponent<FirstLookWearController>()) wear->CleanSlots();
}

AnimatorEventBehavior* WeaponViewController::animatorEventBehavior() const {
  if (!_animator) return nullptr;
  const std::vector<AnimatorEventBehavior*> behaviours = _animator->Behaviours<AnimatorEventBehavior>();
  return behaviours.empty() ? nullptr : behaviours.front();
}

// --- Timing

Animator* WeaponViewController::AwakeAnimator() const {
  return _animator && _animator->Owner().IsActive() ? _animator.Get() : nullptr;
}

bool WeaponViewController::IsPlaying(AnimatorName state) const {
  if (!AwakeAnimator()) return false;
  // During a transition the target state counts, so a state that is fading out no longer reads as
  // playing.
  return (_animator->IsInTransition(0) ? _animator->NextState(0) : _animator->CurrentState(0)).IsName(state);
}

float WeaponViewController::GetAnimationLenght(std::string_view stateName) const {
  const auto found = std::ranges::find(stateInfos, stateName, &WeaponAnimationStateInfo::StateName);
  return found != stateInfos.end() ? found->AnimationOriginalLenght : 0;
}

float WeaponViewController::GetWholeReloadLenght() const {
  return GetAnimationLenght("ReloadStart") + GetAnimationLenght("Reload") + GetAnimationLenght("ReloadEnd");
}

// Lets the animation of a state take `durationSec`. Call it before the state starts, so that its first frame has the
// right speed.
void WeaponViewController::FitSpeed(AnimatorName parameter, std::string_view stateName, float durationSec,
                                    float boltShare) {
  constexpr float kMinClipSeconds = 0.01f, kMinSeconds = 0.001f;
  if (!AwakeAnimator()) return;
  // The clip gets only the share that the bolt leaves. With a 0.6 s clip, a share of 0.4 and 2 s
  // in total, length is 0.6 / 0.6 = 1 and the speed 0.5. The clip then takes 1.2 s and leaves 0.8
  // s for the bolt. The minimums prevent a zero speed for an unknown state and a division by zero
  // for a share of 1 or a zero duration.
  const float length = std::max(GetAnimationLenght(stateName), kMinClipSeconds) / std::max(1 - boltShare, 0.01f);
  _animator->SetFloat(parameter, length / std::max(durationSec, kMinSeconds));
}

// --- Visibility

// Starts the animation that raises the weapon. Without an animator controller, its end would never be reported, so
// `onShow` is called at once, and the fighter can fire.
void WeaponViewController::ShowWeapon(Done onShow) {
  OnShowWeapon = std::move(onShow);
  OnHideWeapon = {};
  // Switching the object off and on restarts the animator even if the weapon was already visible,
  // and runs OnDisable and OnEnable again.
  Owner().SetActive(false);
  Owner().SetActive(true);
  if (!EventSystemState()) OnShowWeapon();
}

void WeaponViewController::ShowWeapon(Done onShow, float durationSec) {
  ShowWeapon(std::move(onShow));
  // The speed is set after the call above, because activation resets the animator's parameters and
  // FitSpeed ignores an inactive animator.
  FitSpeed(kGetSpeed, "Get", durationSec);
}

// Skips the raising animation and drops a waiting callback through ResetView.
void WeaponViewController::ShowWeaponImmidiate() {
  Owner().SetActive(true);
  ResetView();
}

// Returns the weapon to its idle state. Cancels raising or lowering it, without calling the callback that waits for
// that.
void WeaponViewController::ResetView() {
  OnShowWeapon = OnHideWeapon = {};
  HideEngagedEffects();
  if (!AwakeAnimator()) return;
  // Restart clears the parameters, so the aiming flag is saved first and restored afterwards.
  // Without this, a reset while aiming would drop the weapon out of its aiming pose.
  const bool isAiming = _animator->GetBool(kAiming);
  _animator->Restart();
  OnInitAnimatorParams();
  _animator->SetBool(kAiming, isAiming);
  _animator->Play(kIdle, 0);
}

void WeaponViewController::HideWeapon(Done onHide) {
  // The lowering animation needs an active object, so even a hidden weapon is activated first.
  Owner().SetActive(true);
  OnHideWeapon = std::move(onHide);
  HideEngagedEffects();
  // With no animation to report the end, the end is handled directly: the object is deactivated
  // and `onHide` runs before this returns.
  if (!AwakeAnimator() || !EventSystemState()) return OnWeaponAwayEvents(StateEventType::End);
  // If the weapon is already being lowered, the running animation continues and only the callback
  // is replaced. The earlier callback is then not called.
  if (!IsPlaying(kAway)) _animator->SetTrigger(kChangeWeapon);
}

void WeaponViewController::HideWeapon(Done onHide, float durationSec) {
  HideWeapon(std::move(onHide));
  // If the call above finished at once, the object is inactive and this does nothing.
  FitSpeed(kAwaySpeed, "Away", durationSec);
}

void WeaponViewController::HideWeaponImmidiate() {
  Owner().SetActive(false);
  HideEngagedEffects();
}

void WeaponViewController::OnGetWeaponStateEvent(StateEventType type) {
  if (type == StateEventType::End) OnShowWeapon();
}

void WeaponViewController::OnWeaponAwayEvents(StateEventType type) {
  if (type != StateEventType::End) return;
  Owner().SetActive(false);
  // The member is emptied before the callback runs, so a callback that starts another hide does
  // not have its new callback erased.
  std::exchange(OnHideWeapon, {})();
}

// --- Actions

void WeaponViewController::Shot() {
  if (!AwakeAnimator()) return;
  // A bolt trigger that was not consumed yet would otherwise fire after this shot.
  _animator->ResetTrigger(kBolt);
  _animator->SetTrigger(kShot);
}

void WeaponViewController::TimedShot(int durationMSec) {
  // The qualified name runs this class's Shot even if a derived class overrides it, so an override
  // can call TimedShot without recursion.
  WeaponViewController::Shot();
  // Without a bolt, do not slow the recoil animation down, even if the weapon cannot fire again for a while.
  const float seconds = durationMSec * 0.001f;
  // With no bolt, a 0.3 s HipShot clip and 1000 ms, the time is cut to 0.3 s and the speed is 1;
  // with 100 ms it is 3. With a bolt ratio of 0.5 and 1000 ms, the speed is 0.3 / 0.5 / 1 = 0.6.
  FitSpeed(kShotSpeed, "HipShot", BoltToShotRatio > 0 ? seconds : std::min(seconds, GetAnimationLenght("HipShot")),
           BoltToShotRatio);
}

void WeaponViewController::Bolt(Done onComplete) {
  if (!AwakeAnimator()) return;
  // The weapon's timer and the animation may differ by a frame, so the hand may already be at the bolt.
  if (IsPlaying(kBoltAfterReload)) return onComplete();
  // The callback waits until the animator enters the bolt state, where OnBoltStateEvents takes it
  // out and calls it once.
  OnBolt = std::move(onComplete);
  _animator->SetTrigger(kBolt);
  _animator->ResetTrigger(kShot);
}

void WeaponViewController::OnBoltStateEvents(StateEventType type) {
  if (type == StateEventType::EnterState) std::exchange(OnBolt, {})();
}

void WeaponViewController::Reload(int durationMSec, bool isNeedBolt, int elapsedMSec) {
  // A weapon that is being lowered does not start a reload.
  if (!AwakeAnimator() || IsPlaying(kAway)) return;
  // The bolt takes part only if the caller asks for it and the weapon has a reload bolt. Otherwise
  // the clip fills the whole duration.
  const bool bolts = isNeedBolt && BoltToReloadRatio > 0;
  _animator->ResetTrigger(kShot);
  _animator->SetBool(kBolt, bolts);
  FitSpeed(kReloadSpeed, "Reload", durationMSec * 0.001f, bolts ? BoltToReloadRatio : 0);
  if (elapsedMSec <= 0) return _animator->SetTrigger(kReload);
  constexpr float kFadeSeconds = 0.15f;
  // A reload already under way is joined partway. The elapsed time is converted to clip time: 1000
  // ms at speed 0.5 starts the clip at 0.5 s. This reads the speed that FitSpeed has just set, so
  // the order matters.
  _animator->CrossFadeInFixedTime(kReload, kFadeSeconds, 0, elapsedMSec * 0.001f * _animator->GetFloat(kReloadSpeed));
}

void WeaponViewController::Aim(bool state) {
  BaseWeaponViewController::Aim(state);
  if (AwakeAnimator()) _animator->SetBool(kAiming, state);
}

void WeaponViewController::Inspect() {
  // Starting only from idle or moving keeps the inspection from cutting off a shot, a reload or a
  // weapon change.
  if (IsPlaying(kIdle) || IsPlaying(kMove)) _animator->CrossFadeInFixedTime(kInspect, 0.12f, 0);
}

// --- Sound and effect banks

void WeaponViewController::InitSkin() {
  // The shot source is looked up before loading, because OnLoadEffectAsset hands it to the effects
  // pool.
  FindShotSource();
  const std::string name = ItemSounds::BankName(SystemName), path = "Weapons/firstlook/" + name;
  const AssetManager& assets = AssetManager::Instance();
  // A bank with the same name is kept. Otherwise the pending load is cancelled first, so that an
  // older request cannot deliver its bank after the newer one.
  if (!_weaponAudioAssetData || _weaponAudioAssetData->Name() != name) {
    _soundsLoad.Cancel();
    _soundsLoad = assets.GetLoader(AssetGroupType::SoundAssets)
                      ->LoadAsync<Asset>(path, {this, &WeaponViewController::OnLoadAsset});
  }
  if (!_weaponEffectAssetData || _weaponEffectAssetData->Name() != name) {
    _effectsLoad.Cancel();
    _effectsLoad = assets.GetLoader(AssetGroupType::EffectAssets)
                       ->LoadAsync<Asset>(path, {this, &WeaponViewController::OnLoadEffectAsset});
  }
}

void WeaponViewController::FindShotSource() {
  if (!slotController) return Log::Error("cant init shotSource couse slotController is NULL");
  _shotSource = slotController->ShotTarget();
}

void WeaponViewController::OnPartsChanged() {
  // Flashes are attached to and scaled through the cached `_shotSource`, so it is looked up again
  // when the parts change.
  FindShotSource();
  if (auto* const arms = GetComponent<FirstLookArms>()) arms->Refit();
}

void WeaponViewController::OnLoadAsset(Asset* asset) {
  if (!asset) return Log::Error("[WeaponViewController] OnLoadAsset is null");
  // The cast gives null for another asset type, which PlaySound treats as having no sounds.
  _weaponAudioAssetData = dynamic_cast<AudioAssetData*>(asset);
  if (!_weaponAudioAssetData) return Log::Error("[WeaponViewController] OnLoadAsset is not WeaponAudioAssetData");
  OnSoundsLoaded();
}

void WeaponViewController::OnLoadEffectAsset(Asset* asset) {
  if (!asset) return Log::Error("[WeaponViewController] OnLoadEffectAsset is null");
  _weaponEffectAssetData = dynamic_cast<WeaponEffectAssetData*>(asset);
  if (!_weaponEffectAssetData) {
    return Log::Error("[WeaponViewController] OnLoadEffectAsset is not WeaponEffectAssetData");
  }
  // Effects of the previous bank are removed before the new ones are added.
  _effectsPool.Clear();
  for (const WeaponEffectAssetData::EffectBank& bank : _weaponEffectAssetData->EffectsBank) {
    for (const Ref<SceneObject>& effect : bank.effectsClips) {
      if (effect) _effectsPool.Add(*effect, _shotSource.Get(), GetWeaponLayer());
    }
    // One shell emitter serves the weapon: the first bank with a bullet effect creates it, and an
    // emitter that already exists is kept.
    if (bulletShellParticleSystem || !bank.bulletEffect || !BulletTarget()) continue;
    SceneObject& shells = SceneObject::Clone(*bank.bulletEffect, BulletTarget());
    Utils::SetLayerRecursively(shells, GetWeaponLayer());
    bulletShellParticleSystem = shells.GetComponent<ParticleSystem>();
  }
}

// --- Animation events

void WeaponViewController::AnimationFrameEventHandler(const std::string& eventIdentName) {
  if (!handleEffects) return;
  if (eventIdentName.empty()) return Log::Error("animation handle data is NULL");
  // Shells come before the branch for shots, since that branch returns early and shots can eject
  // shells too.
  PlayShell(eventIdentName);
  using States = FirstLookWeaponAnimatorStates;
  // The state is the text before the first underscore: "HipShot_0" gives "HipShot". Without an
  // underscore, the whole name is used.
  const auto state = ParseEnum<States>(std::string_view(eventIdentName).substr(0, eventIdentName.find('_')));
  if (state == States::HipShot || state == States::AimShot) return HandleShot(eventIdentName);
  PlayEffects(eventIdentName);
  PlaySound(eventIdentName);
}

bool WeaponViewController::IsHaveMuzzleEffects() const {
  const auto* const muzzle = dynamic_cast<MuzzlePartViewController*>(AttachedPart(WeaponPartType::MUZZLE));
  // A silencer counts even without effects of its own, so the shot goes to the part and not to the
  // weapon's normal flash.
  return muzzle && (dynamic_cast<const SilencerPartViewController*>(muzzle) || muzzle->IsHaveEffects());
}

void WeaponViewController::HandleShot(const std::string& eventIdentName) {
  // An optic magnifies the muzzle flash, which would fill the whole view.
  constexpr float kFlashScaleInOptic = 0.3f;
  const bool isMagnified = HasAttachedAim() && _animator && _animator->GetBool(kAiming);
  // The scale stays on the object between shots, so it is written each time, which also restores 1
  // after aiming through an optic.
  if (_shotSource) _shotSource->SetLocalScale(Vec3::One() * (isMagnified ? kFlashScaleInOptic : 1));
  WeaponPartViewController* const muzzle = AttachedPart(WeaponPartType::MUZZLE);
  if (IsHaveMuzzleEffects()) {
    const bool flashes = OptionsManager::FirstLookWeaponEffect() && _weaponEffectAssetData;
    // `muzzle` cannot be null here, because IsHaveMuzzleEffects requires one. A disabled option is
    // passed on as a null source or null effects, so the part is still told about the shot.
    muzzle->OnShot(OptionsManager::FirstLookSoundWeaponEffect() ? weaponAudioSource.Get() : nullptr,
                   flashes ? _weaponEffectAssetData->GetEffects(eventIdentName) : nullptr, GetWeaponLayer());
  } else {
    PlayEffects(eventIdentName);
  }
  // A silencer suppresses the weapon's own shot sound. With no muzzle part the cast gives null,
  // and the sound plays.
  if (!dynamic_cast<SilencerPartViewController*>(muzzle)) PlaySound(eventIdentName);
}

void WeaponViewController::PlayEffects(const std::string& eventIdentName) {
  if (!OptionsManager::FirstLookWeaponEffect() || !_weaponEffectAssetData) return;
  const EffectTemplates* const effects = _weaponEffectAssetData->GetEffects(eventIdentName);
  if (!effects) return;
  for (const Ref<SceneObject>& effect : *effects) {
    if (effect) _effectsPool.Play(*effect, _shotSource.Get(), GetWeaponLayer());
  }
}

void WeaponViewController::PlayShell(const std::string& eventIdentName) {
  constexpr int kMinQuality = 2;
  // Shells are skipped at quality levels 0 and 1, or when weapon effects are turned off.
  if (!OptionsManager::FirstLookWeaponEffect() || OptionsManager::QualityLevelIndex() < kMinQuality) return;
  if (bulletShellParticleSystem && _weaponEffectAssetData && _weaponEffectAssetData->GetBulletEffects(eventIdentName)) {
    bulletShellParticleSystem->Emit(1);
  }
}

void WeaponViewController::PlaySound(const std::string& eventIdentName) {
  if (!OptionsManager::FirstLookSoundWeaponEffect() || !_weaponAudioAssetData || !weaponAudioSource) return;
  ItemSounds::Play(*weaponAudioSource, _weaponAudioAssetData->GetAudioClip(eventIdentName));
}

void WeaponViewController::HideEngagedEffects() {
  // The target is read from the slot controller and not from `_shotSource`, so this also works
  // before InitSkin has run.
  const SceneObject* const muzzle = slotController ? slotController->ShotTarget() : nullptr;
  if (!muzzle) return;
  // The effects are only deactivated, not destroyed, so the pool can use them again.
  for (SceneObject& effect : muzzle->Children()) effect.SetActive(false);
}

// --- Arms

FirstLookWearController* WeaponViewController::WearOrError() const {
  auto* const wear = GetComponent<FirstLookWearController>();
  if (!wear) Log::Error("item {0} wear controller is null", SystemName);
  return wear;
}

void WeaponViewController::SetActiveSkin(BattleTeam enableSkinTeam, BattleTeam disableSkinTeam) {
  if (FirstLookWearController* const wear = WearOrError()) wear->SetActiveSkin(enableSkinTeam, disableSkinTeam);
}

void WeaponViewController::ApplyMaterial(SkinWearType slotType, PaintsAsset* material) {
  // The permission flag is checked before the wear controller is looked up, so a refused call logs
  // one error and changes nothing.
  if (!IsAllowUpdateMeshAndMaterial) {
    return Log::Error("ApplyMaterial > {0} apply material is not allowed", Owner().Name());
  }
  if (FirstLookWearController* const wear = WearOrError()) wear->ApplyMaterial(slotType, material);
}

void WeaponViewController::ApplyMesh(SkinWearType slotType, MeshSetAsset* meshSet) {
  if (!IsAllowUpdateMeshAndMaterial) return Log::Error("ApplyMesh > {0} apply mesh is not allowed", Owner().Name());
  if (FirstLookWearController* const wear = WearOrError()) wear->ApplyMesh(slotType, meshSet);
}

ENGINE_DESCRIBE(WeaponViewController) {
  using Self = WeaponViewController;
  is.Base<BaseWeaponViewController>();
  is.Fields<&Self::stateInfos, &Self::BoltToShotRatio, &Self::BoltToReloadRatio, &Self::Kick,
            &Self::cameraOffsetTransform, &Self::_animator, &Self::bulletShellParticleSystem>();
  is.Methods<&Self::AnimationFrameEventHandler>();
}
