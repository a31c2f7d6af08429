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

// The hands of a fighter whom others see. It plays what the server tells of him on the controller of the item that he
// holds, each clip at the pace that makes it last the server's time. Floats are seconds unless they say otherwise.
class ThirdLookWeaponAnimatorV2 : public engine::Component, public IThirdLookWeaponAnimator {
 public:
  using Done = engine::Callback<>;

  // --- His lives
  void InitDefaultRecoilData(RecoilData* data);
  void Initialize(IAnimatorController& animator, IWeaponController* weapons);  // at every spawn; they may be none
  void SetWeaponRecoilAnimation(const std::string& systemName, int shotDurMsec, WeaponType type);
  // After these nothing plays, and nobody who waited is called.
  void Kill();
  void Hide();

  // --- Changing weapons
  engine::AnimatorController* currentAnimator() const override;
  void SetCurrentAnimator(engine::AnimatorController* controller) override;
  void ShowWeapon(float duration);  // for a controller that has just been put in
  void ShowWeapon();
  bool HideWeapon(Done onHide, float duration) override;
  bool HideWeapon(Done onHide) override;
  void PauseAnimator() override;
  void PlayAnimator() override;
  // The moments at which the model is to appear and to vanish.
  OptionalAction OnWeaponRaiseUp, OnWeaponHide;
  void SetVisualState(bool isUp);  // such a moment is now

  // --- Shooting and looking
  void PlayShot();
  void PlayShot(int durationMSec);  // with the bolt that follows it
  void StopShot();
  void PlayReadyState(float seconds);  // for which the weapon stays up
  void SetAim(bool isAiming);
  void SetReadyStateLock(bool isLocked);  // the weapon stays up until further notice
  // The angle over its coefficient is 0 straight up and 1 straight down.
  void SetPlayerRotation(float upSideDownRotation, float coefficient);

  // --- Reloading
  void Reload(float duration);
  void WorkBolt(float duration);  // by itself: an emptied magazine has been changed
  // One round, which the counts include. Without the next one in time he stops.
  void PlayPartialReload(int reloadIterationDurMSec, int loadedAmmo, int maxLoadedAmmo, int ammoReserve);
  void InterruptReloading();

  // --- Actions, each on its item's controller: ThirdLookWeaponAnimatorActions.cpp. One of its two callbacks comes,
  // once: at its end, or when his hands are given something else to do.
  void LaunchQuickShot(Done onLaunch, Done onInterrupted);
  void ForcedShot(std::string_view shotStateName, int randomNum);  // a swing: "Hit" and 2 is "Hit2"
  void LaunchBooster(Done onLaunch, Done onInterrupted, std::optional<float> launchDurationMSec = {});
  void LaunchKillStreak(Done onLaunch, Done onInterrupted, std::optional<float> launchDurationMSec = {});
  // The fighter winds up, and holds the grenade until he is told to finish.
  void LaunchGrenadeAnimation_Swing(int animDurMSec, Done onSwingFinished, Done onGrenadeShow, Done onGrenadeHide);
  void FinishGrenadeAnimation_Swing(int animDurMSec, Done onFinished);
  void LaunchGrenadeBlowAnimation(Done onFinished, Done onInterrupted, float animDurMSec);
  void LaunchPlant(bool useNewLogic, Done onPlant);
  void ShowBomb(bool useNewLogic);
  void HideBomb(Done onHide);

  engine::Ref<engine::AudioSource> _flamerShotAudioSource;
  bool _forceAnyWeaponAimStateForBend = true;  // the look bends him whatever his hands do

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
  engine::Routine FollowRound(float waitSeconds, bool isLast);

  void BeginAction(Name state, Done onEnd, Done onInterrupted);
  void BeginTimedAction(Done onEnd, Done onInterrupted, float durationMSec);
  void EndAction();
  void InterruptAction();
  void LoadFlamerAssets();
  void StartFlame();
  void MakeFlame(const std::string& flamer);
  void StopFlame();

  // The states' listeners.
  void OnActionLeft(StateEventType type, State current, State next);
  void OnActionPlayed(StateEventType type, State current, State next);
  void OnFlameShot(StateEventType type, State current, State next);
  void OnReload(StateEventType type, State current, State next);

  // The clips' events.
  void GlobalEvent(const std::string& data);
  void OnGrenadeReadyForThrow();
  void OnGrenadeShow() { _onShowGrenadeAnimCallback(); }
  void OnGrenadeHide() { _onHideGrenadeAnimCallback(); }
  void OnWhistle();

  engine::Ref<engine::Animator> _mainAnimator;  // the legs'
  engine::Ref<IAnimatorController> _animator;
  engine::Ref<IWeaponController> weaponController;
  engine::Ref<RecoilAnimation> _recoilAnimation;
  engine::Ref<WeaponProceduralAnimationController> ProceduralAnimationController;
  engine::Ref<LookLayer> _lookLayer;
  engine::Ref<LCMLayer> _lcmLayer;

  float _upSideLookRotation = 0.5f;
  float _aimAttachInterp = 0, _aimDetachInterp = 0;  // seconds for which the weapon has followed the look, or not
  bool _isReadyStateLocked = false;
  float _readySecondsLeft = 0;
  engine::RoutineHandle _reloadingDurationRoutine;
  std::optional<float> _secondsToNextRound;

  Done OnHideWeapon;
  Done _onActionEnd, OnLaunchAnimationInterupt;
  std::optional<Name> _actionState;  // the one whose end is awaited
  Done _onSwingFinished, _onShowGrenadeAnimCallback, _onHideGrenadeAnimCallback;
  bool _isPartialLaunch = false;

  engine::Ref<WeaponEffectAssetData> _flamerEffectAssetData;
  engine::Ref<AudioAssetData> _flamerAudioAssetData;
  engine::LoadHandle _flamerEffectLoad, _flamerSoundLoad;
  std::optional<ParticleCollection> _flameEffect;
  engine::Ref<engine::SceneObject> _flameTemplate;
};
