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

// How long a state of a weapon's animator lasts at its own speed.
struct WeaponAnimationStateInfo {
  std::string StateName;
  float AnimationOriginalLenght = 0;  // seconds
  float GetModifiedSpeed(float mult) const { return AnimationOriginalLenght * mult; }
  static void Describe(engine::ClassBuilder<WeaponAnimationStateInfo>& is);
};

// A shot, as a weapon's model would show it.
struct WeaponShotData {
  engine::Ray ray;
  engine::Ref<engine::SceneObject> weapon;
  float rx = 0, ry = 0;
};

// The weapon in the player's own hands, with its arms. It plays each action so fast that it lasts the time that it is
// given; the clips' events bring flashes, cases and sounds from the banks "Weapons/firstlook/NAME". The states are
// those of Animations/FirstLook/Gun.json.
class WeaponViewController : public BaseWeaponViewController {
 public:
  std::vector<WeaponAnimationStateInfo> stateInfos;
  float GetAnimationLenght(std::string_view stateName) const;  // 0 where there is no such state
  float GetWholeReloadLenght() const;
  // The bolt's share of a shot's time, and of the time to reload an empty weapon.
  float BoltToShotRatio = 0, BoltToReloadRatio = 0;
  float Kick = 0;                                          // how hard a shot throws it: 0..1, and -1 for a flame
  engine::Ref<engine::SceneObject> cameraOffsetTransform;  // if there is one, the camera turns with it and does not bob
  bool handleEffects = true;

  std::optional<BoltRatios> FirstLookBoltRatios() const override {
    return BoltRatios{BoltToShotRatio, BoltToReloadRatio};
  }
  void InitSkin() override;

  // Begins to draw the weapon anew. The callback comes at the end of this draw and of later ones, until it is replaced.
  void ShowWeapon(Done onShow) override;
  void ShowWeapon(Done onShow, float durationSec) override;
  void ShowWeaponImmidiate() override;
  // The callback comes once, when it is out of sight and asleep.
  void HideWeapon(Done onHide) override;
  void HideWeapon(Done onHide, float durationSec) override;
  void HideWeaponImmidiate() override;
  void ResetView();

  void Shot() override;
  void Shot(int) override { Shot(); }
  // The callback comes when the hand goes to the bolt.
  void Bolt(Done onComplete) override;
  void Reload(int durationMSec, bool isNeedBolt) override;
  void Aim(bool state) override;
  void Inspect() override;

  // From the clips. What begins with "HipShot_" or "AimShot_" is a shot.
  void AnimationFrameEventHandler(const std::string& eventIdentName);
  bool IsHaveMuzzleEffects() const;

  engine::Animator* animator() const override { return _animator.Get(); }
  AnimatorEventBehavior* animatorEventBehavior() const;  // null where its controller has none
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
  // Once for each handler of the animator.
  virtual void InitEvents(BaseStateHandler& handler);
  // At each waking, when the animator has forgotten them.
  virtual void OnInitAnimatorParams();
  virtual void OnBoltStateEvents(StateEventType type);
  virtual void OnSoundsLoaded() {}
  WeaponPartViewController::Look PartsLook() const override { return WeaponPartViewController::Look::kFirst; }
  void OnPartsChanged() override;

  engine::Animator* AwakeAnimator() const;
  bool IsPlaying(engine::AnimatorName state) const;  // or going over to it
  // Sets the parameter so that the state lasts this long, together with a bolt that has this share of the time.
  void FitSpeed(engine::AnimatorName parameter, std::string_view stateName, float durationSec, float boltShare = 0);
  // A shot that lasts this long with its bolt.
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
