/*
 * Fits a booster's use animation to the requested time, plays the sounds its clips ask for, and
 * places the third-person model in the hand. The sound bank loads asynchronously after
 * SetAudioSource, so animation events that come before the bank are silent.
 */
#include "game/battle/views/items/BoosterViewController.h"

#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/battle/views/items/FirstLookKeys.h"
#include "game/battle/views/items/ItemSounds.h"

using namespace engine;

void BoosterViewController::Launch(Done, float launchDurationSec) {
  // The speed is the length of the clip now on layer 0 over the wanted time: a 3 s clip launched
  // for 1.5 s runs at 2. Launch therefore needs the use clip to be playing already.
  if (!animator() || animator()->CurrentClips(0).empty()) return;
  const float length = animator()->CurrentClips(0).front().clip->length;
  animator()->SetFloat(FirstLookKeys::kLaunchSpeed, length / std::max(launchDurationSec, 0.001f));
}

void BoosterViewController::SetAudioSource(AudioSource* source) {
  _mainSource = source;
  const std::string name = ItemSounds::BankName(SystemName);
  // The new source is stored before this test, so a repeated call can change the source without
  // loading the same bank again.
  if (_boosterAudioAssetData && _boosterAudioAssetData->Name() == name) return;
  // Without this, a late answer for the earlier bank could replace the newer one.
  _soundsLoad.Cancel();
  const IAssetLoader& sounds = *AssetManager::Instance().GetLoader(AssetGroupType::SoundAssets);
  _soundsLoad = sounds.LoadAsync<Asset>("Weapons/Boosters/" + name, {this, &BoosterViewController::OnLoadAsset});
}

void BoosterViewController::OnLoadAsset(Asset* asset) {
  if (!asset) return Log::Error("[BoosterViewController] OnLoadAsset is null");
  // A failed load keeps the previous bank, but an asset of another type clears it.
  _boosterAudioAssetData = dynamic_cast<WeaponAudioAssetData*>(asset);
  if (!_boosterAudioAssetData) Log::Error("[BoosterViewController] OnLoadAsset is not WeaponAudioAssetData");
}

void BoosterViewController::AnimationFrameEventHandler(const std::string& eventIdentName) {
  if (!_mainSource) return Log::Error("Cant play effect sound[{0}] couse audio source is null", eventIdentName);
  if (_boosterAudioAssetData)
    ItemSounds::Play(*_mainSource, _boosterAudioAssetData->GetAudioClip(0, 0, eventIdentName));
}

ENGINE_DESCRIBE(BoosterViewController) {
  is.Base<BaseItemViewController>();
  is.Methods<&BoosterViewController::AnimationFrameEventHandler>();
}

void ThirdLookViewBoosterController::Adjust() {
  Owner().SetLocalPosition(additionalBoosterTransform.position);
  Owner().SetLocalRotation(additionalBoosterTransform.rotation);
}

ENGINE_DESCRIBE(ThirdLookViewBoosterController) {
  is.Base<BaseItemViewController>();
  is.Fields<&ThirdLookViewBoosterController::additionalBoosterTransform>();
}
