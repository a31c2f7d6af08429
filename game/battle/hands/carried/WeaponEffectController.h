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

// Turns the animation events of another fighter's weapon into effects and sounds. The assets "Weapons/thirdlook/MODEL"
// list them. The text of an event begins with its state: "Shot_0", "Reload_In", "Hit1_0".
class WeaponEffectController : public engine::Component {
 public:
  // Starts loading the effects and sounds of all carried weapons, so that they are available for the first shot.
  void Init(IWeaponController& weaponController, engine::AudioSource* audioSource, IBattlePlayer& owner);
  void AnimationFrameEventHandler(const std::string& eventIdentName);
  // Plays the sound for an animation event of a grenade. All grenades have the same sounds.
  void GrenadeAnimationFrameEventHandler(const std::string& eventIdentName);

  void OnDisable() override { _effectsPool.Clear(); }
  static void Describe(engine::ClassBuilder<WeaponEffectController>& is);

 protected:
  // Whether the player's options allow the effects and sounds of other fighters.
  virtual bool AreEffectsWanted() const;
  virtual bool AreSoundsWanted() const;

 private:
  struct WeaponAssets : engine::Object {
    std::string modelName;
    engine::Ref<AudioAssetData> sounds;
    engine::Ref<WeaponEffectAssetData> effects;
    std::string earlyEvent;  // an event that was raised before the sounds were loaded; played as soon as they are
  };
  WeaponAssets& AssetsOf(const BattleWeapon& weapon);
  void HandleShot(const BattleWeapon& weapon, const std::string& eventIdentName);
  void PlayEffect(const BattleWeapon& weapon, const std::string& eventIdentName);
  void PlaySoundEffect(WeaponAssets& weaponAssets, const std::string& eventIdentName);
  void PlaySound(engine::Sound* clip) const;

  engine::Ref<IWeaponController> _weaponController;
  engine::Ref<engine::AudioSource> _audioSource;
  engine::Ref<IBattlePlayer> _owner;
  std::list<WeaponAssets> _weaponAssets;
  engine::Ref<WeaponAudioAssetData> _granadeAudioAssetData;
  MuzzleEffectsPool _effectsPool;
  engine::Ref<const BattleWeapon> _pooledWeapon;
};

// For the local player seen over the shoulder, whose effects and sounds are always played.
class TopDownLocalPlayerWeaponEffectController : public WeaponEffectController {
 public:
  static void Describe(engine::ClassBuilder<TopDownLocalPlayerWeaponEffectController>& is);

 private:
  bool AreEffectsWanted() const override { return true; }
  bool AreSoundsWanted() const override { return true; }
};

// Stores the point of a weapon's model from which effects are emitted. No model uses it yet.
class OverralWeaponView : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> WeaponEmmiter;
  static void Describe(engine::ClassBuilder<OverralWeaponView>& is);
};
