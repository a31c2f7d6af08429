/*
 * Turns animation events of a fighter's body into weapon sounds and muzzle effects. Init stores
 * the weapon controller, the audio source and the owner, and starts loading assets for the weapons
 * in the slots. AnimationFrameEventHandler then picks the weapon for an event and plays its effect
 * and sound, with a separate path for shots because of muzzle attachments. Assets arrive
 * asynchronously and are kept by model name, so an event may come before its sound does. The
 * player's options are read at each event, so a change applies from the next one.
 */
#include "game/battle/hands/carried/WeaponEffectController.h"

#include <algorithm>

#include "engine/audio/AudioSource.h"
#include "game/assets/AssetManager.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/assets/effects/EffectBanks.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/views/items/parts/MuzzlePartViewController.h"
#include "game/battle/weapons/ColdWeapon.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

ENGINE_DESCRIBE(WeaponEffectController) {
  is.Methods<&WeaponEffectController::AnimationFrameEventHandler,
             &WeaponEffectController::GrenadeAnimationFrameEventHandler>();
}

ENGINE_DESCRIBE(TopDownLocalPlayerWeaponEffectController) {
  is.Base<WeaponEffectController>();
}

ENGINE_DESCRIBE(OverralWeaponView) {
  is.Fields<&OverralWeaponView::WeaponEmmiter>();
}

bool WeaponEffectController::AreEffectsWanted() const {
  return OptionsManager::ThirdLookWeaponEffect();
}

bool WeaponEffectController::AreSoundsWanted() const {
  return OptionsManager::ThirdLookSoundWeaponEffect();
}

void WeaponEffectController::Init(IWeaponController& weaponController, AudioSource* audioSource, IBattlePlayer& owner) {
  _weaponController = &weaponController;
  _audioSource = audioSource;
  _owner = &owner;
  // Starts the loading early, so that the assets are likely to be there at the first shot. A
  // weapon that gets into a slot later is loaded at its first event.
  for (const auto& [slotIndex, weapon] : weaponController.Slots()) {
    if (weapon) AssetsOf(*weapon);
  }
}

WeaponEffectController::WeaponAssets& WeaponEffectController::AssetsOf(const BattleWeapon& weapon) {
  const auto known = std::ranges::find(_weaponAssets, weapon.ModelName, &WeaponAssets::modelName);
  if (known != _weaponAssets.end()) return *known;

  // The load callbacks keep a reference to this entry, so _weaponAssets must be a container that
  // does not move its elements when it grows. The entry is added before loading starts, so later
  // events find it and do not load again, even after a failed load.
  WeaponAssets& weaponAssets = _weaponAssets.emplace_back();
  weaponAssets.modelName = weapon.ModelName;
  const std::string path = "Weapons/thirdlook/" + weapon.ModelName;
  const auto onSounds = [this, &weaponAssets](AudioAssetData* sounds) {
    if (!sounds) return Log::Error("[WeaponEffectController] No sounds for {0}", weaponAssets.modelName);
    // Must be set before the call below, or PlaySoundEffect would store the event again instead of
    // playing it.
    weaponAssets.sounds = sounds;
    PlaySoundEffect(weaponAssets, std::exchange(weaponAssets.earlyEvent, {}));
  };
  const auto onEffects = [&weaponAssets](WeaponEffectAssetData* effects) {
    if (!effects) Log::Error("[WeaponEffectController] No effects for {0}", weaponAssets.modelName);
    weaponAssets.effects = effects;
  };
  const AssetManager& assets = AssetManager::Instance();
  assets.GetLoader(AssetGroupType::SoundAssets)->LoadAsync<AudioAssetData>(path, {&weaponAssets, onSounds});
  // Cold weapons have no effects to load. Their `effects` stays null, and PlayEffect then returns
  // early.
  if (!weapon.IsColdWeapon()) {
    assets.GetLoader(AssetGroupType::EffectAssets)->LoadAsync<WeaponEffectAssetData>(path, {&weaponAssets, onEffects});
  }
  return weaponAssets;
}

void WeaponEffectController::AnimationFrameEventHandler(const std::string& eventIdentName) {
  if (!_weaponController) return;
  // The state is the text before the first underscore: "Shot_1" gives "Shot". Without an
  // underscore, find returns npos and the whole name is used.
  const std::string_view state = std::string_view(eventIdentName).substr(0, eventIdentName.find('_'));
  const bool isStrike = state == "Hit1" || state == "Hit2" || state == "QuickHit1" || state == "QuickHit2";
  // Strikes belong to the knife even while another weapon is the current one.
  const BattleWeapon* const weapon = isStrike ? _weaponController->CurrentKnife() : _weaponController->CurrentWeapon();
  if (!weapon) return;
  if (state == "Shot") return HandleShot(*weapon, eventIdentName);
  PlayEffect(*weapon, eventIdentName);
  PlaySoundEffect(AssetsOf(*weapon), eventIdentName);
}

// Plays the muzzle flash and the sound of a shot. A muzzle attachment may have its own flash. A silencer also has its
// own sound.
void WeaponEffectController::HandleShot(const BattleWeapon& weapon, const std::string& eventIdentName) {
  if (!_owner || _owner->IsDead() || !weapon.WeaponView()) return;
  WeaponAssets& weaponAssets = AssetsOf(weapon);
  auto* const part = dynamic_cast<MuzzlePartViewController*>(weapon.WeaponView()->AttachedPart(WeaponPartType::MUZZLE));
  const bool isSilenced = dynamic_cast<SilencerPartViewController*>(part);
  // A silencer is found by a cast from `part`, so `part` is not null in this branch.
  if (isSilenced || (part && part->IsHaveEffects())) {
    const bool isSeen = AreEffectsWanted() && weaponAssets.effects;
    // This path bypasses PlayEffect and PlaySound, so the options are applied here by passing null
    // for whatever is switched off.
    part->OnShot(AreSoundsWanted() ? _audioSource.Get() : nullptr,
                 isSeen ? weaponAssets.effects->GetEffects(eventIdentName) : nullptr, LayersHelper::DEFAULT);
  } else {
    PlayEffect(weapon, eventIdentName);
  }
  if (!isSilenced) PlaySoundEffect(weaponAssets, eventIdentName);
}

void WeaponEffectController::PlayEffect(const BattleWeapon& weapon, const std::string& eventIdentName) {
  if (!AreEffectsWanted() || !weapon.WeaponView()) return;
  const WeaponEffectAssetData* const bank = AssetsOf(weapon).effects.Get();
  const EffectTemplates* const effects = bank ? bank->GetEffects(eventIdentName) : nullptr;
  if (!effects) return;
  // The pool holds the effects of one weapon at a time and is emptied when another weapon plays.
  // This comes after the check for effects, so a weapon without any leaves the pool as it is.
  if (std::exchange(_pooledWeapon, &weapon) != &weapon) _effectsPool.Clear();
  for (const Ref<SceneObject>& effect : *effects) {
    if (effect) _effectsPool.Play(*effect, weapon.WeaponView()->ShotTarget(), LayersHelper::DEFAULT);
  }
}

void WeaponEffectController::PlaySoundEffect(WeaponAssets& weaponAssets, const std::string& eventIdentName) {
  if (weaponAssets.sounds) return PlaySound(weaponAssets.sounds->GetAudioClip(eventIdentName));
  // There is room for one event only. If two arrive before the sounds are loaded, the first is
  // overwritten and only the second is played.
  weaponAssets.earlyEvent = eventIdentName;
}

void WeaponEffectController::GrenadeAnimationFrameEventHandler(const std::string& eventIdentName) {
  // Loaded synchronously at the first grenade event and then kept. If the load fails, the next
  // event tries again.
  if (!_granadeAudioAssetData) {
    _granadeAudioAssetData = AssetManager::Instance()
                                 .GetLoader(AssetGroupType::SoundAssets)
                                 ->Load<WeaponAudioAssetData>("Weapons/Grenade/Grenade");
  }
  if (_granadeAudioAssetData) PlaySound(_granadeAudioAssetData->GetAudioClip(0, 0, eventIdentName));
}

void WeaponEffectController::PlaySound(Sound* clip) const {
  const float volume = OptionsManager::SoundVolumeEffect();
  // A volume of 0.01 or less counts as muted.
  if (!clip || !AreSoundsWanted() || !_audioSource || volume <= 0.01f) return;
  // The source comes from outside through Init, so pitch and volume are set again for each sound.
  _audioSource->pitch = 1;
  _audioSource->volume = volume;
  _audioSource->PlayOnce(clip);
}
