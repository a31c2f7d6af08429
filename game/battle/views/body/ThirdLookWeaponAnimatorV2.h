#pragma once

#include <optional>
#include <string>

#include "engine/scene/SceneObject.h"
#include "engine/storage/Resources.h"
#include "game/animation/states/IAnimatorController.h"
#include "game/animation/states/OptionalAction.h"
#include "game/assets/effects/ParticleCollection.h"
#include "game/battle/views/body/IThirdLookWeaponAnimator.h"

class IWeaponController;
class LCMLayer;
class LookLayer;
class RecoilAnimation;
class RecoilData;
class WeaponProceduralAnimationController;
struct AudioAssetData;
struct WeaponEffectAssetData;
enum class WeaponType : uint8_t;
namespace engine {
class Animator;
class AudioSource;
}  // namespace engine

// Animates the hands of a fighter that other players see. It plays the actions that the server reports, on the
// controller of the held item, and adjusts the speed of each clip so that it lasts as long as the action on the server.
// Floats are in seconds unless stated otherwise.
class ThirdLookWeaponAnimatorV2 : public engine::Component, public IThirdLookWeaponAnimator {
 public:
  using Done = engine::Callback<>;

  // --- Life cycle
  void InitDefaultRecoilData(RecoilData* data);
  // Call it at every spawn; `weapons` may be null.
  void Initialize(IAnimatorController& animator, IWeaponController* weapons);
  void SetWeaponRecoilAnimation(const std::string& systemName, int shotDurMsec, WeaponType type);
  // Both functions stop all animations without calling any pending callback.
  void Kill();
  void Hide();

  // --- Changing weapons
  engine::AnimatorController* currentAnimator() const override;
  void SetCurrentAnimator(engine::AnimatorController* controller) override;
  void ShowWeapon(float duration);  // call it after the weapon's controller was set
  void ShowWeapon();
  bool HideWeapon(Done onHide, float duration) override;
  bool HideWeapon(Done onHide) override;
  void PauseAnimator() override;
  void PlayAnimator() override;
  // Called at the moment when the weapon's model must appear or disappear.
  OptionalAction OnWeaponRaiseUp, OnWeaponHide;
  void SetVisualState(bool isUp);  // calls OnWeaponRaiseUp or OnWeaponHide

  // --- Shooting and looking
  void PlayShot();
  void PlayShot(int durationMSec);  // the time includes working the bolt
  void StopShot();
  void PlayReadyState(float seconds);  // keeps the weapon raised for this time
  void SetAim(bool isAiming);
  void SetReadyStateLock(bool isLocked);  // keeps the weapon raised until it is unlocked
  // `upSideDownRotation / coefficient` is the normalised pitch: 0 is up, 1 is down.
  void SetPlayerRotation(float upSideDownRotation, float coefficient);

  // --- Reloading
  void Reload(float duration);
  void WorkBolt(float duration);  // only the bolt, after an empty magazine was changed
  // Loads one round, which `loadedAmmo` already includes. If the next one does not follow in time, the reload animation
  // stops.
  void PlayPartialReload(int reloadIterationDurMSec, int loadedAmmo, int maxLoadedAmmo, int ammoReserve);
  void InterruptReloading();

  // --- Actions, each on its item's controller: ThirdLookWeaponAnimatorActions.cpp. If another action interrupts this
  // one, `onInterrupted` is called. Otherwise the first callback is called at the end of the action.
  void LaunchQuickShot(Done onLaunch, Done onInterrupted);
  // Plays a melee strike. The state is `shotStateName`, followed by `randomNum` if that is above 0: "Hit2".
  void ForcedShot(std::string_view shotStateName, int randomNum);
  void LaunchBooster(Done onLaunch, Done onInterrupted, std::optional<float> launchDurationMSec = {});
  void LaunchKillStreak(Done onLaunch, Done onInterrupted, std::optional<float> launchDurationMSec = {});
  // The fighter swings back, and holds the grenade until FinishGrenadeAnimation_Swing is called.
  void LaunchGrenadeAnimation_Swing(int animDurMSec, Done onSwingFinished, Done onGrenadeShow, Done onGrenadeHide);
  void FinishGrenadeAnimation_Swing(int animDurMSec, Done onFinished);
  void LaunchGrenadeBlowAnimation(Done onFinished, Done onInterrupted, float animDurMSec);
  void LaunchPlant(bool useNewLogic, Done onPlant);
  void ShowBomb(bool useNewLogic);
  void HideBomb(Done onHide);

  engine::Ref<engine::AudioSource> _flamerShotAudioSource;
  bool _forceAnyWeaponAimStateForBend = true;  // the upper body follows the look direction during all actions

  void OnCreate() override;
  void OnFrame() override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<ThirdLookWeaponAnimatorV2>& is);

 private:
  using Name = engine::AnimatorName;
  using State = const engine::AnimatorStateInfo&;

  bool CanPlay() const { return _animator && _animator->IsValid() && _animator->IsObjectActive(); }
  const engine::AnimationClip* ClipOf(Name state) const;
  float LengthOf(Name state) const;
  void SetPace(Name parameter, float clipSeconds, float wantedSeconds);
  bool PutAway(Done onHide, float speed);
  void ResetStateMachine();
  void ListenToStates(bool listens);

  void UpdateAim();
  void UpdateReadyState();
  void UpdateMoveState();
  bool IsMoveAnimationPlaying() const;
  engine::Routine AwaitReloadState(float waitSeconds, bool isLast);

  void BeginAction(Name state, Done onEnd, Done onInterrupted);
  void BeginTimedAction(Done onEnd, Done onInterrupted, float durationMSec);
  void EndAction();
  void InterruptAction();
  void LoadFlamerAssets();
  void StartFlame();
  void MakeFlame(const std::string& flamer);
  void StopFlame();

  // Listeners of animator states.
  void OnActionLeft(StateEventType type, State current, State next);
  void OnActionPlayed(StateEventType type, State current, State next);
  void OnFlameShot(StateEventType type, State current, State next);
  void OnReload(StateEventType type, State current, State next);

  // Animation events.
  void GlobalEvent(const std::string& data);
  void OnGrenadeReadyForThrow();
  void OnGrenadeShow() { _onShowGrenadeAnimCallback(); }
  void OnGrenadeHide() { _onHideGrenadeAnimCallback(); }
  void OnWhistle();

  engine::Ref<engine::Animator> _mainAnimator;  // the animator of the legs
  engine::Ref<IAnimatorController> _animator;
  engine::Ref<IWeaponController> weaponController;
  engine::Ref<RecoilAnimation> _recoilAnimation;
  engine::Ref<WeaponProceduralAnimationController> ProceduralAnimationController;
  engine::Ref<LookLayer> _lookLayer;
  engine::Ref<LCMLayer> _lcmLayer;

  float _upSideLookRotation = 0.5f;
  // Seconds since the weapon began to follow the look direction, and since it stopped.
  float _aimAttachInterp = 0, _aimDetachInterp = 0;
  bool _isReadyStateLocked = false;
  float _readySecondsLeft = 0;  // how long PlayReadyState still keeps the weapon raised
  engine::RoutineHandle _reloadingDurationRoutine;
  std::optional<float> _secondsToNextCartridge;

  Done OnHideWeapon;
  Done _onActionEnd, OnLaunchAnimationInterupt;
  std::optional<Name> _actionState;  // the state whose end is awaited
  Done _onSwingFinished, _onShowGrenadeAnimCallback, _onHideGrenadeAnimCallback;
  bool _isPartialLaunch = false;

  engine::Ref<WeaponEffectAssetData> _flamerEffectAssetData;
  engine::Ref<AudioAssetData> _flamerAudioAssetData;
  engine::LoadHandle _flamerEffectLoad, _flamerSoundLoad;
  std::optional<ParticleCollection> _flameEffect;
  engine::Ref<engine::SceneObject> _flameTemplate;
};
