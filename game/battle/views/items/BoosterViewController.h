#pragma once

#include "game/animation/rig/TransformVersion.h"
#include "game/battle/views/items/BaseItemViewController.h"

struct WeaponAudioAssetData;

// A booster in the local player's first-person hands. Its use starts as soon as it is shown.
class BoosterViewController : public BaseItemViewController {
 public:
  // Sets the duration of the use. Never calls `onComplete`, because the booster's own timer ends the use.
  void Launch(Done onComplete, float launchDurationSec) override;
  void SetAudioSource(engine::AudioSource* source) override;
  // Animation event: plays a sound from the bank "Weapons/Boosters/NAME".
  void AnimationFrameEventHandler(const std::string& eventIdentName);

  static void Describe(engine::ClassBuilder<BoosterViewController>& is);

 private:
  AssetGroupType MaterialGroup() const override { return AssetGroupType::BoosterMaterial; }
  std::string_view StateHandleName() const override { return "Heal"; }
  void OnLoadAsset(engine::Asset* asset);

  engine::Ref<engine::AudioSource> _mainSource;
  engine::Ref<WeaponAudioAssetData> _boosterAudioAssetData;
  engine::LoadHandle _soundsLoad;
};

// A booster in the hand of a fighter that other players see.
class ThirdLookViewBoosterController : public BaseItemViewController {
 public:
  TransformVersion additionalBoosterTransform;  // relative to the hand
  void Adjust();

  static void Describe(engine::ClassBuilder<ThirdLookViewBoosterController>& is);

 private:
  AssetGroupType MaterialGroup() const override { return AssetGroupType::BoosterMaterial; }
  std::string_view StateHandleName() const override { return "Heal"; }
};
