#pragma once

#include "game/animation/rig/TransformVersion.h"
#include "game/battle/views/items/BaseItemViewController.h"

struct WeaponAudioAssetData;

// A booster in the player's own hands. It begins to be used as soon as it is shown.
class BoosterViewController : public BaseItemViewController {
 public:
  // Makes the use last so long. It never calls back: the booster's clock says when it is over.
  void Launch(Done onComplete, float launchDurationSec) override;
  void SetAudioSource(engine::AudioSource* source) override;
  // From the clip: a sound of the bank "Weapons/Boosters/NAME".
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

// A booster as others see it.
class ThirdLookViewBoosterController : public BaseItemViewController {
 public:
  TransformVersion additionalBoosterTransform;  // within the hand
  void Adjust();

  static void Describe(engine::ClassBuilder<ThirdLookViewBoosterController>& is);

 private:
  AssetGroupType MaterialGroup() const override { return AssetGroupType::BoosterMaterial; }
  std::string_view StateHandleName() const override { return "Heal"; }
};
