#pragma once

#include <string_view>

#include "game/battle/views/items/parts/WeaponPartViewController.h"
#include "game/battle/world/effects/MuzzleEffect.h"

struct WeaponPartAudioAssetData;

// A part on the muzzle. It shows its own muzzle flash instead of the weapon's.
class MuzzlePartViewController : public WeaponPartViewController {
 public:
  bool IsHaveEffects() const;

  void InitAdditionalEffects(WeaponViewStateContext& context) override;
  void OnShot(engine::AudioSource* mainWeaponAudioSource, const EffectTemplates* originWeaponEffects,
              int layer) override;

  void OnDestroy() override { _effectsPool.Clear(); }
  static void Describe(engine::ClassBuilder<MuzzlePartViewController>& is);

 private:
  void OnLoadEffectAsset(engine::Asset* asset);

  engine::Ref<WeaponPartEffectAssetData> _weaponPartEffectAssetData;
  MuzzleEffectsPool _effectsPool;
  engine::LoadHandle _effectLoad;
};

// A silencer. It also has its own sound: that of this part, or else that of all silencers for this weapon type.
class SilencerPartViewController : public MuzzlePartViewController {
 public:
  float shotAudioPitch = 1;
  std::vector<AnimationEffectData> overrideSoundEffectData;
  std::span<const AnimationEffectData> GetEffects() const override { return overrideSoundEffectData; }
  std::string_view GetSilencerSoundName() const;

  void InitAdditionalEffects(WeaponViewStateContext& context) override;
  void OnShot(engine::AudioSource* mainWeaponAudioSource, const EffectTemplates* originWeaponEffects,
              int layer) override;

  static void Describe(engine::ClassBuilder<SilencerPartViewController>& is);

 private:
  void OnLoadAsset(engine::Asset* asset);

  engine::Ref<WeaponPartAudioAssetData> _weaponPartAudioAssetData;
  engine::LoadHandle _soundLoad;
};
