#pragma once

#include <string_view>
#include <vector>

#include "game/animation/states/BaseStateHandler.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/world/effects/MuzzleEffect.h"

namespace engine {
class ParticleSystem;
}
class AnimatorEventBehavior;
struct AudioAssetData;
class FirstLookWearController;

// The duration of a state of the weapon's animator at normal speed.
struct WeaponAnimationStateInfo {
  std::string StateName;
  float AnimationOriginalLenght = 0;  // seconds
  float GetModifiedSpeed(float mult) const { return AnimationOriginalLenght * mult; }
  static void Describe(engine::ClassBuilder<WeaponAnimationStateInfo>& is);
};

// A shot, with the data that a weapon's model needs to show it.
struct WeaponShotData {
  engine::Ray ray;
  engine::Ref<engine::SceneObject> weapon;
  float rx = 0, ry = 0;
};

// The weapon in the local player's first-person hands, including the arms. It adjusts the speed of each animation so
// that it lasts the given time. Animation events trigger muzzle flashes, cartridge cases and sounds from the banks
// "Weapons/firstlook/NAME". The animator states are those of Animations/FirstLook/Gun.json.
class WeaponViewController : public BaseWeaponViewController {
 public:
  std::vector<WeaponAnimationStateInfo> stateInfos;
  float GetAnimationLenght(std::string_view stateName) const;  // 0 if there is no such state
  float GetWholeReloadLenght() const;
  // The bolt's fraction of the duration of a shot, and of the duration of an empty weapon's reload.
  float BoltToShotRatio = 0, BoltToReloadRatio = 0;
  float Kick = 0;  // strength of the recoil animation, 0 to 1; -1: flamethrower
  // May be null; otherwise the camera rotates with it and does not bob.
  engine::Ref<engine::SceneObject> cameraOffsetTransform;
  bool handleEffects = true;

  std::optional<BoltRatios> FirstLookBoltRatios() const override {
    return BoltRatios{BoltToShotRatio, BoltToReloadRatio};
  }
  void InitSkin() override;

  // Restarts the animation that raises the weapon. `onShow` is called each time this animation ends, until another
  // callback replaces it.
  void ShowWeapon(Done onShow) override;
  void ShowWeapon(Done onShow, float durationSec) override;
  void ShowWeaponImmidiate() override;
  // The callback is called once, when the weapon is out of sight and inactive.
  void HideWeapon(Done onHide) override;
  void HideWeapon(Done onHide, float durationSec) override;
  void HideWeaponImmidiate() override;
  void ResetView();

  void Shot() override;
  void Shot(int) override { Shot(); }
  // `onComplete` is called when the hand reaches the bolt.
  void Bolt(Done onComplete) override;
  void Reload(int durationMSec, bool isNeedBolt, int elapsedMSec) override;
  void Aim(bool state) override;
  void Inspect() override;

  // Animation event. Names starting with "HipShot_" or "AimShot_" are shots.
  void AnimationFrameEventHandler(const std::string& eventIdentName);
  bool IsHaveMuzzleEffects() const;

  engine::Animator* animator() const override { return _animator.Get(); }
  AnimatorEventBehavior* animatorEventBehavior() const;  // null if the animator's controller has none
  int GetWeaponLayer() const override;
  void SetActiveSkin(BattleTeam enableSkinTeam, BattleTeam disableSkinTeam) override;
  void ApplyMaterial(SkinWearType slotType, PaintsAsset* material) override;
  void ApplyMesh(SkinWearType slotType, MeshSetAsset* meshSet) override;
  void OnSendToPool() override;

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override { _effectsPool.Clear(); }
  static void Describe(engine::ClassBuilder<WeaponViewController>& is);

 protected:
  // Called once for each state handler of the animator.
  virtual void InitEvents(BaseStateHandler& handler);
  // Called each time the object is activated, because the animator has reset its parameters.
  virtual void OnInitAnimatorParams();
  virtual void OnBoltStateEvents(StateEventType type);
  virtual void OnSoundsLoaded() {}
  WeaponPartViewController::Look PartsLook() const override { return WeaponPartViewController::Look::kFirst; }
  void OnPartsChanged() override;

  engine::Animator* AwakeAnimator() const;
  bool IsPlaying(engine::AnimatorName state) const;  // also while fading to this state
  // Sets `parameter` so that the state lasts `durationSec`. That time includes a bolt, which takes the fraction
  // `boltShare`.
  void FitSpeed(engine::AnimatorName parameter, std::string_view stateName, float durationSec, float boltShare = 0);
  // A shot that lasts `durationMSec`, including its bolt.
  void TimedShot(int durationMSec);

  engine::Ref<AudioAssetData> _weaponAudioAssetData;

 private:
  void OnGetWeaponStateEvent(StateEventType type);
  void OnWeaponAwayEvents(StateEventType type);
  void HideEngagedEffects();
  void FindShotSource();
  void OnLoadAsset(engine::Asset* asset);
  void OnLoadEffectAsset(engine::Asset* asset);
  void HandleShot(const std::string& eventIdentName);
  void PlayEffects(const std::string& eventIdentName);
  void PlayShell(const std::string& eventIdentName);
  void PlaySound(const std::string& eventIdentName);
  FirstLookWearController* WearOrError() const;

  engine::Ref<engine::Animator> _animator;
  Done OnShowWeapon, OnHideWeapon, OnBolt;
  engine::Ref<WeaponEffectAssetData> _weaponEffectAssetData;
  engine::LoadHandle _soundsLoad, _effectsLoad;
  engine::Ref<engine::SceneObject> _shotSource;
  MuzzleEffectsPool _effectsPool;
  engine::Ref<engine::ParticleSystem> bulletShellParticleSystem;
};
