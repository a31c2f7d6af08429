/*
 * Extends the common weapon view for weapons that animate, sound or strike in their own way.
 * InitEvents subscribes handlers to animator states by name, and these handlers then react to what
 * the animation does, while calls such as Shot or PlayPartialReload start it. Both sides meet in
 * animator parameters and in callbacks stored in the view: a flag set when an action starts is
 * cleared by a later state event or by an interruption. The order of steps therefore matters
 * wherever a new action replaces a running one.
 */
#include "game/battle/views/items/WeaponViewKinds.h"

#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/render/LineRenderer.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/battle/views/items/FirstLookKeys.h"
#include "game/battle/views/items/ItemSounds.h"
#include "game/core/config/Configuration.h"

using namespace engine;
using namespace FirstLookKeys;

// --- Shotguns

void ShotgunViewController::InitEvents(BaseStateHandler& handler) {
  WeaponViewController::InitEvents(handler);
  if (handler.StateName == "Reload") handler.Subscribe(this, &ShotgunViewController::OnReloadStateEvents);
}

// Ends the reload loop if this is the last shell.
void ShotgunViewController::OnReloadStateEvents(StateEventType type) {
  // The ammo is unset between SetWeapon and the next OnUpdateAmmo, so the counts of an earlier
  // weapon cannot end the loop.
  if (type != StateEventType::EnterState || !_ammo) return;
  // With 8 of 8 loaded, or 3 of 8 and an empty reserve, the loop ends. With 3 of 8 and 5 in
  // reserve the flag stays set for the next shell.
  if (_ammo->loadedAmmo == _ammo->maxLoadedAmmo || _ammo->ammoReserve <= 0) animator()->SetBool(kReloadIdle, false);
}

int ShotgunViewController::TiltTimeMSec(int iterationMSec) {
  // An iteration of 500 ms gives 150 ms, and one of 1000 ms gives 250 instead of 300. The lower
  // limit keeps the duration above zero even for an iteration of 0.
  return static_cast<int>(Clamp(iterationMSec * 0.3f, 1.0f, 250.0f));
}

// Called once for each shell. The kReloadIdle flag tells the first shell, which has to start the
// reload, from the later ones, which only repeat the shell animation.
void ShotgunViewController::PlayPartialReload(int reloadIterationDurMSec, int loadedAmmo, int maxLoadedAmmo) {
  Animator* const animator = AwakeAnimator();
  if (!animator || IsPlaying(kAway)) return;
  const float whole = reloadIterationDurMSec * 0.001f, edge = TiltTimeMSec(reloadIterationDurMSec) * 0.001f;
  const bool isFirst = !animator->GetBool(kReloadIdle), isLast = loadedAmmo == maxLoadedAmmo;
  FitSpeed(kReloadStartSpeed, "ReloadStart", edge);
  // For an iteration of 500 ms, the tilt takes 0.15 s and leaves 0.35 s for the first shell. A
  // shell in the middle has the whole 0.5 s.
  FitSpeed(kReloadSpeed, "ReloadShell", isFirst || isLast ? whole - edge : whole);
  FitSpeed(kReloadEndSpeed, "ReloadEnd", edge);
  if (!isFirst) {
    animator->CrossFadeInFixedTime(kReloadShell, 0.04f, 0);
    return;
  }
  // Decided only with the first shell, because later calls have returned above. A count of 1 sets
  // the flag, any other count clears it.
  animator->SetBool(kBolt, loadedAmmo == 1);
  // A shot trigger that has not been used yet could otherwise still fire during the reload.
  animator->ResetTrigger(kShot);
  animator->SetTrigger(kReload);
  animator->SetBool(kReloadIdle, true);
}

void ShotgunViewController::InterruptReloading() {
  Animator* const animator = AwakeAnimator();
  if (!animator) return;
  const bool isLoadingShells = IsPlaying("ReloadStart") || IsPlaying(kReloadShell);
  // The flag alone is enough to go on: it is set together with the reload trigger, before the
  // animator has entered a reload state.
  if (!isLoadingShells && !animator->GetBool(kReloadIdle)) return;
  animator->SetBool(kReloadIdle, false);
  animator->ResetTrigger(kReload);
  animator->ResetTrigger(kBolt);
  // Other states are left to run on, as the cleared parameters already end the loop.
  if (isLoadingShells) animator->CrossFadeInFixedTime(kIdle, 0.12f, 0);
}

void ShotgunViewController::Shot() {
  // Must come before the shot, since the blend to idle would otherwise replace the shot's
  // animation.
  InterruptReloading();
  WeaponViewController::Shot();
}

void ShotgunViewController::Shot(int durationMSec) {
  InterruptReloading();
  TimedShot(durationMSec);
}

ENGINE_DESCRIBE(ShotgunViewController) {
  is.Base<WeaponViewController>();
}

// --- Sniper rifles and hand guns

void SniperRifleViewController::InitEvents(BaseStateHandler& handler) {
  WeaponViewController::InitEvents(handler);
  // Matching the end of the name covers every shot state, such as "HipShot", with one handler.
  if (handler.StateName.ends_with("Shot")) handler.Subscribe(this, &SniperRifleViewController::OnShotAnimationEvents);
}

void SniperRifleViewController::Shot() {
  WeaponViewController::Shot();
  if (!IsAutomatic && AwakeAnimator()) animator()->SetBool(kEmptyReiciver, true);
}

// Shows an empty chamber after the shot, unless the bolt is being worked already: the event for the end of a shot only
// comes after the bolt state has started.
void SniperRifleViewController::OnShotAnimationEvents(StateEventType type) {
  if (type == StateEventType::End && !IsAutomatic && !IsPlaying(kBolt)) animator()->SetBool(kEmptyReiciver, true);
}

// Working the bolt fills the chamber again. The flag is cleared on entering the state, which is
// why the end of a shot that arrives later must not set it while the bolt state is playing.
void SniperRifleViewController::OnBoltStateEvents(StateEventType type) {
  if (type == StateEventType::EnterState) animator()->SetBool(kEmptyReiciver, false);
  WeaponViewController::OnBoltStateEvents(type);
}

ENGINE_DESCRIBE(SniperRifleViewController) {
  is.Base<WeaponViewController>();
  is.Fields<&SniperRifleViewController::IsAutomatic>();
}

ENGINE_DESCRIBE(HandGunBoltAfterShotViewController) {
  is.Base<WeaponViewController>();
}

// --- Machine guns

void RotationDummy::Rotate() {
  // The step is multiplied on the right, so the axis is in the object's own space and turns with
  // it. With 60 degrees per call, six calls make a full turn. Normalising keeps rounding errors
  // from adding up over many shots.
  Owner().SetLocalRotation(
      (Owner().LocalRotation() * Quat::AngleAxis(AngleRotationPerCall, rotationAxis)).Normalized());
}

ENGINE_DESCRIBE(RotationDummy) {
  is.Fields<&RotationDummy::rotationAxis, &RotationDummy::AngleRotationPerCall>();
}

void FirstLookMachineGunViewController::Shot() {
  if (shotRotationDummy) shotRotationDummy->Rotate();
  if (belt) belt->Feed();
  WeaponViewController::Shot();
}

void FirstLookMachineGunViewController::Shot(int durationMSec) {
  if (shotRotationDummy) shotRotationDummy->Rotate();
  WeaponViewController::Shot(durationMSec);
}

ENGINE_DESCRIBE(FirstLookMachineGunViewController) {
  is.Base<WeaponViewController>();
  is.Fields<&FirstLookMachineGunViewController::shotRotationDummy, &FirstLookMachineGunViewController::belt>();
}

// --- Flamethrowers

void FirstLookFlamerViewController::OnCreate() {
  WeaponViewController::OnCreate();
  if (!shotLoopEffect) return;
  // Collected once, so that Burn need not search the hierarchy in each frame.
  for (ParticleSystem* system : shotLoopEffect->GetComponentsInChildren<ParticleSystem>(true)) {
    shotParticles.emplace_back(system);
  }
}

void FirstLookFlamerViewController::OnEnable() {
  WeaponViewController::OnEnable();
  PlayLoop(idleAudioSource.Get(), "FirstLookIdle");
}

// Sounds may arrive before or after the view is enabled. If they come later, OnEnable found no
// data and the loop starts here; if they come while the view is inactive, the next OnEnable starts
// it.
void FirstLookFlamerViewController::OnSoundsLoaded() {
  if (Owner().IsActive()) PlayLoop(idleAudioSource.Get(), "FirstLookIdle");
}

// The volume is read only when playback starts, so a changed option is heard from the next start
// on.
void FirstLookFlamerViewController::PlayLoop(AudioSource* source, std::string_view eventIdentName) const {
  if (!source || !_weaponAudioAssetData || !OptionsManager::FirstLookSoundWeaponEffect()) return;
  source->clip = _weaponAudioAssetData->GetAudioClip(eventIdentName);
  source->volume = OptionsManager::SoundVolumeEffect();
  source->Play();
}

void FirstLookFlamerViewController::InitEvents(BaseStateHandler& handler) {
  WeaponViewController::InitEvents(handler);
  if (handler.StateName == "HipShot") handler.Subscribe(this, &FirstLookFlamerViewController::OnWeaponShotEvents);
}

// The start and exit events leave out transitions of the state to itself, so sustained fire does
// not restart the sound with each repetition.
void FirstLookFlamerViewController::OnWeaponShotEvents(StateEventType type) {
  if (type == StateEventType::NoSelfTransitionStart) {
    ParentEffect();
    PlayLoop(shotAudioSource.Get(), "FirstLookShot");
  } else if (type == StateEventType::Update) {
    Burn();
  } else if (type == StateEventType::NoSelfTransitionExit && shotAudioSource) {
    shotAudioSource->Stop();
  }
}

void FirstLookFlamerViewController::Burn() {
  constexpr float kParticlesASecond = 60, kAimMetres = 7;
  if (!shotLoopEffect) return;
  shotLoopEffect->SetActive(true);
  // The weapon is held at an angle, but the flame must go in the look direction.
  shotLoopEffect->LookAt(Owner().TransformPoint(Vec3::Forward() * kAimMetres));
  // Carries the fraction of a particle over to the next frame, which keeps the rate independent of
  // the frame rate. Frames of 0.025 s owe 1.5 particles each and emit 1, 2, 1, 2 and so on.
  _particlesOwed += Time::Delta() * kParticlesASecond;
  const int count = static_cast<int>(_particlesOwed);
  _particlesOwed -= count;
  for (const Ref<ParticleSystem>& system : shotParticles) {
    // Each system emits the full count, so the rate applies per system and is not shared between
    // them.
    if (system) system->Emit(count);
  }
}

void FirstLookFlamerViewController::ParentEffect() {
  SceneObject* const muzzle = slotController ? slotController->ShotTarget() : nullptr;
  if (!muzzle) return Log::Error("Flamer! cant init parent for effect becouse slotController or shotTarget is NULL");
  // Runs at each start of firing, so the flame moves along when the slot controller reports
  // another muzzle.
  if (shotLoopEffect && shotLoopEffect->Parent() != muzzle) shotLoopEffect->SetParent(muzzle, false);
}

ENGINE_DESCRIBE(FirstLookFlamerViewController) {
  using Self = FirstLookFlamerViewController;
  is.Base<WeaponViewController>();
  is.Fields<&Self::shotLoopEffect, &Self::idleAudioSource, &Self::shotAudioSource>();
}

// --- Melee weapons

void KnifeWeaponViewController::InitEvents(BaseStateHandler& handler) {
  WeaponViewController::InitEvents(handler);
  if (handler.StateName == "QuickHit") handler.Subscribe(this, &KnifeWeaponViewController::OnQuickShot);
}

void KnifeWeaponViewController::Shot() {
  if (!AwakeAnimator() || IsPlaying(kAway)) return;
  // Set before each strike, so a changed configuration applies from the next one.
  animator()->SetFloat(kShotSpeed, Configuration::KnifeSpeed);
  animator()->CrossFadeInFixedTime(Random::Range(0, 2) == 0 ? "Hit1" : "Hit2", 0.06f, 0);
}

void KnifeWeaponViewController::Launch(Done onShotHit) {
  // Without its completion callback, the late end of a quick strike is ignored by OnQuickShot and
  // cannot deactivate the view during this strike.
  _onQuickShotAnimCompleted = _onQuickShotHit = {};
  _onShotHit = std::move(onShotHit);
  Shot();
}

void KnifeWeaponViewController::LaunchQuickShot(Done onQuickShotAnimCompleted, Done onQuickShotHit) {
  // Discards the callbacks of an interrupted animation. Otherwise its end could be taken for the end of this strike.
  ShowWeapon({});
  _onQuickShotAnimCompleted = std::move(onQuickShotAnimCompleted);
  _onQuickShotHit = std::move(onQuickShotHit);
  _onShotHit = {};
  const AnimatorName strike = Random::Range(0, 2) == 0 ? "QuickHit1" : "QuickHit2";
  if (AwakeAnimator() && animator()->CrossFadeInFixedTime(strike, 0.08f, 0)) return;
  // No animation means no events, so the hit and then the end are reported at once. Otherwise the
  // caller would wait for them forever.
  OnHitEventHandler(1);
  OnQuickShot(StateEventType::End);
}

// The member is emptied before the callback runs. A callback may thus launch a new strike without
// losing the new callbacks, and a repeated event cannot report the same hit twice.
void KnifeWeaponViewController::OnHitEventHandler(int hitType) {
  if (hitType == 0) return std::exchange(_onShotHit, {})();
  if (hitType == 1) return std::exchange(_onQuickShotHit, {})();
  Log::Error("[KnifeWeaponViewController.OnHitEventHandler] Unknown hitType = {0}!", hitType);
}

// Deactivates the view before the callback, which may show it again.
void KnifeWeaponViewController::OnQuickShot(StateEventType type) {
  if (type != StateEventType::End || !_onQuickShotAnimCompleted) return;
  Owner().SetActive(false);
  std::exchange(_onQuickShotAnimCompleted, {})();
}

ENGINE_DESCRIBE(KnifeWeaponViewController) {
  is.Base<WeaponViewController>();
  is.Methods<&KnifeWeaponViewController::OnHitEventHandler>();
}

// --- Grenade launchers and other weapons

void GrenadeLauncherWeaponViewController::UpdateLaunchTrajectoryLineRendererMaterial() {
  if (!_lrComp) return;
  // The line's visibility follows the configuration on each call; layer and material matter only
  // while it is shown.
  _lrComp->Owner().SetActive(Configuration::ShowLineRendererForGrenadeLaunchers);
  if (!Configuration::ShowLineRendererForGrenadeLaunchers) return;
  _lrComp->Owner().SetLayer(_lrLayer);
  _lrComp->SetSharedMaterial(_lrMat.Get());
}

void GrenadeLauncherWeaponViewController::OnSendToPool() {
  // A pooled view must not keep showing the trajectory of its last use.
  if (_lrComp) _lrComp->Owner().SetActive(false);
  WeaponViewController::OnSendToPool();
}

ENGINE_DESCRIBE(GrenadeLauncherWeaponViewController) {
  using Self = GrenadeLauncherWeaponViewController;
  is.Base<WeaponViewController>();
  is.Fields<&Self::_lrComp, &Self::_lrMat, &Self::_lrLayer>();
}

ENGINE_DESCRIBE(FirstLookHandGunShieldViewController) {
  is.Base<WeaponViewController>();
  is.Fields<&FirstLookHandGunShieldViewController::ShieldContainer>();
}

ENGINE_DESCRIBE(BulletExtractor) {}
ENGINE_DESCRIBE(CopterViewController) {}
