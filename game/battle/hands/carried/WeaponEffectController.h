#pragma once

#include <list>
#include <string>

#include "engine/scene/SceneObject.h"
#include "game/battle/world/effects/MuzzleEffect.h"

namespace engine {
class AudioSource;
class Sound;
}  // namespace engine
class BattleWeapon;
class IBattlePlayer;
class IWeaponController;
struct AudioAssetData;
struct WeaponAudioAssetData;
struct WeaponEffectAssetData;

// On a fighter whom the player sees: makes the events of his weapon's clips seen and heard, from the banks
// "Weapons/thirdlook/MODEL". An event's text begins with its state: "Shot_0", "Reload_In", "Hit1_0".
class WeaponEffectController : public engine::Component {
 public:
  // Begins to load the banks of all that he holds, so that his first shot has them.
  void Init(IWeaponController& weaponController, engine::AudioSource* audioSource, IBattlePlayer& owner);
  void AnimationFrameEventHandler(const std::string& eventIdentName);
  void GrenadeAnimationFrameEventHandler(const std::string& eventIdentName);  // of all grenades' one bank

  void OnDisable() override { _effectsPool.Clear(); }
  static void Describe(engine::ClassBuilder<WeaponEffectController>& is);

 protected:
  // The player may do without those of others.
  virtual bool AreEffectsWanted() const;
  virtual bool AreSoundsWanted() const;

 private:
  struct Banks : engine::Object {
    std::string modelName;
    engine::Ref<AudioAssetData> sounds;
    engine::Ref<WeaponEffectAssetData> effects;
    std::string earlyEvent;  // an event that came before the sounds, and is heard when they are there
  };
  Banks& BanksOf(const BattleWeapon& weapon);
  void HandleShot(const BattleWeapon& weapon, const std::string& eventIdentName);
  void PlayEffect(const BattleWeapon& weapon, const std::string& eventIdentName);
  void PlaySoundEffect(Banks& banks, const std::string& eventIdentName);
  void PlaySound(engine::Sound* clip) const;

  engine::Ref<IWeaponController> _weaponController;
  engine::Ref<engine::AudioSource> _audioSource;
  engine::Ref<IBattlePlayer> _owner;
  std::list<Banks> _banks;
  engine::Ref<WeaponAudioAssetData> _granadeAudioAssetData;
  MuzzleEffectsPool _effectsPool;
  engine::Ref<const BattleWeapon> _pooledFor;
};

// Of the local player's own figure: his effects are always seen and heard.
class TopDownLocalPlayerWeaponEffectController : public WeaponEffectController {
 public:
  static void Describe(engine::ClassBuilder<TopDownLocalPlayerWeaponEffectController>& is);

 private:
  bool AreEffectsWanted() const override { return true; }
  bool AreSoundsWanted() const override { return true; }
};

// On a weapon's model: where it emits.
class OverralWeaponView : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> WeaponEmmiter;
  static void Describe(engine::ClassBuilder<OverralWeaponView>& is);
};
