/*
 * Gives muzzle parts their own flash, and silencers their own shot sound as well.
 * InitAdditionalEffects starts asynchronous loads by the part's name, and the load callbacks keep
 * the assets and fill the effects pool. OnShot then uses whatever has arrived, so a shot fired
 * before that simply lacks the part's effects. A silencer runs the muzzle's steps first and then
 * adds its sound.
 */
#include "game/battle/views/items/parts/MuzzlePartViewController.h"

#include "engine/base/Log.h"
#include "game/assets/AssetManager.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/battle/views/items/ItemSounds.h"

using namespace engine;

bool MuzzlePartViewController::IsHaveEffects() const {
  const EffectTemplates* const effects =
      _weaponPartEffectAssetData ? _weaponPartEffectAssetData->GetEffects() : nullptr;
  return effects && !effects->empty();
}

void MuzzlePartViewController::InitAdditionalEffects(WeaponViewStateContext& context) {
  WeaponPartViewController::InitAdditionalEffects(context);
  // Repeated initialisation with the same part keeps the loaded asset instead of loading it again.
  if (_weaponPartEffectAssetData && _weaponPartEffectAssetData->Name() == SystemName) return;
  const std::string path = Format("WeaponParts/{0}/{1}", context.IsfirstLook ? "firstlook" : "thirdlook", SystemName);
  const IAssetLoader& effects = *AssetManager::Instance().GetLoader(AssetGroupType::EffectAssets);
  if (!effects.IsValidAsset(path)) {
    return Log::Error(
        "[InitAdditionalEffects] Failed to load EffectAssets for weapon part '{0}' at path '{1}': The specified path "
        "does not exist.",
        SystemName, path);
  }
  // Cancels a load still under way, so that its late result cannot replace that of the new one.
  _effectLoad.Cancel();
  _effectLoad = effects.LoadAsync<Asset>(path, {this, &MuzzlePartViewController::OnLoadEffectAsset});
}

void MuzzlePartViewController::OnLoadEffectAsset(Asset* asset) {
  if (!asset) return Log::Error("[MuzzlePartViewController] OnLoadEffectAsset is null");
  _weaponPartEffectAssetData = dynamic_cast<WeaponPartEffectAssetData*>(asset);
  if (!_weaponPartEffectAssetData) {
    return Log::Error("[MuzzlePartViewController] OnLoadEffectAsset is not WeaponPartEffectAssetData");
  }
  // Effects of the previous asset must leave the pool before the new templates are added.
  _effectsPool.Clear();
  if (!IsHaveEffects()) return;
  for (const Ref<SceneObject>& effect : *_weaponPartEffectAssetData->GetEffects()) {
    if (effect) _effectsPool.Add(*effect, Target(), Owner().Layer());
  }
}

void MuzzlePartViewController::OnShot(AudioSource*, const EffectTemplates* originWeaponEffects, int layer) {
  // The weapon's effects serve only as a condition: a weapon without a flash gets none from the
  // part either. The templates played below are the part's.
  if (!originWeaponEffects || originWeaponEffects->empty() || !IsHaveEffects()) return;
  for (const Ref<SceneObject>& effect : *_weaponPartEffectAssetData->GetEffects()) {
    if (effect) _effectsPool.Play(*effect, Target(), layer);
  }
}

ENGINE_DESCRIBE(MuzzlePartViewController) {
  is.Base<WeaponPartViewController>();
}

// --- Silencers

void SilencerPartViewController::InitAdditionalEffects(WeaponViewStateContext& context) {
  MuzzlePartViewController::InitAdditionalEffects(context);
  const IAssetLoader& sounds = *AssetManager::Instance().GetLoader(AssetGroupType::SoundAssets);
  const bool hasOwnSound = sounds.IsValidAsset("Weapons/WeaponParts/" + SystemName);
  // The name decides both the path and the check for a loaded asset. A part without its own sound
  // uses the weapon type as the name, so a change of type loads another sound.
  const std::string name = hasOwnSound ? SystemName : ToText(context.weaponType);
  if (_weaponPartAudioAssetData && _weaponPartAudioAssetData->Name() == name) return;
  _soundLoad.Cancel();
  _soundLoad = sounds.LoadAsync<Asset>((hasOwnSound ? "Weapons/WeaponParts/" : "Weapons/WeaponParts/Silencer/") + name,
                                       {this, &SilencerPartViewController::OnLoadAsset});
}

void SilencerPartViewController::OnLoadAsset(Asset* asset) {
  if (!asset) return Log::Error("[WeaponViewController] OnLoadAsset is null");
  _weaponPartAudioAssetData = dynamic_cast<WeaponPartAudioAssetData*>(asset);
  if (!_weaponPartAudioAssetData) Log::Error("[WeaponViewController] OnLoadAsset is not WeaponAudioAssetData");
}

void SilencerPartViewController::OnShot(AudioSource* mainWeaponAudioSource, const EffectTemplates* originWeaponEffects,
                                        int layer) {
  MuzzlePartViewController::OnShot(mainWeaponAudioSource, originWeaponEffects, layer);
  if (!mainWeaponAudioSource) return;
  // Set before the checks below, so the pitch also applies when the silencer has no clip of its
  // own.
  mainWeaponAudioSource->pitch = shotAudioPitch;
  Sound* const shot = _weaponPartAudioAssetData ? _weaponPartAudioAssetData->GetAudioClip() : nullptr;
  if (!shot || !ItemSounds::AreHeard()) return;
  // Reached only when a replacement can be played. In the other cases the source is not stopped
  // and the weapon's own sound goes on.
  mainWeaponAudioSource->Stop();
  ItemSounds::Play(*mainWeaponAudioSource, shot);
}

// Looks the name up by the context's weapon type. Machine guns and gatling guns share one name;
// without a context, or for a type not in the table, the result is empty.
std::string_view SilencerPartViewController::GetSilencerSoundName() const {
  using enum WeaponType;
  constexpr std::pair<WeaponType, const char*> kNames[] = {
      {HAND_GUN, "silencer_pistol"},  {MACHINE_GUN, "silencer_assault"}, {GATLING_GUN, "silencer_assault"},
      {SHOT_GUN, "silencer_shotgun"}, {SNIPER_RIFLE, "silencer_sniper"}, {SUB_MACHINE_GUN, "silencer_submachine"}};
  for (const auto& [type, name] : kNames) {
    if (_context && _context->weaponType == type) return name;
  }
  return {};
}

ENGINE_DESCRIBE(SilencerPartViewController) {
  is.Base<MuzzlePartViewController>();
  is.Fields<&SilencerPartViewController::shotAudioPitch, &SilencerPartViewController::overrideSoundEffectData>();
}
