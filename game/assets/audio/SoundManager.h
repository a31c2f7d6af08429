#pragma once

#include <vector>

#include "engine/audio/AudioSource.h"
#include "engine/storage/Resources.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/core/config/Option.h"
#include "game/core/singletons/SceneSingleton.h"

// This folder plays sounds by event: it has the events, the banks that define their sounds, and the players.

struct GameSoundsAssetData;
struct UISoundsAssetData;

ENGINE_ENUM(AudioPlayMode, int32_t, Play, PlayInEditor, PlayLoop, PlayStop, Stop);

// Plays sounds without a position in the world: the menu's sounds and music, and the announcements of a battle. Sounds
// are requested by event and start in the next frame. Also plays the sounds that widgets request through
// Theme::OnSound.
class SoundManager : public SceneSingleton<SoundManager> {
 public:
  static constexpr int DefaultPoolSize = 7;  // maximum number of simultaneous sounds; further ones are dropped
  static constexpr int ERROR_ATTEMPT = 10;   // how many times a menu sound waits 0.2 seconds for its sound bank

  // Loads the sound banks that are not loaded yet.
  void Init();

  void PlayGameEvent(GameSoundEventType eventType);
  void PlayUIEvent(UISounds::SoundType eventType);

  // Play the clip on the given source, with the player's volume for effects or music. Ignored while sound is muted.
  static void PlayClip(engine::AudioSource* src, engine::Sound* clip, AudioPlayMode playMode);
  static void PlayMusic(engine::AudioSource* src, engine::Sound* clip, AudioPlayMode playMode);
  static void StopCurrentSound(engine::AudioSource* src, bool currClipToNull);
  void StopAllFromPool();
  void StopMusic();  // also cancels music that is about to start

  engine::AudioSource* UIMusicSource() const { return _musicSource.Get(); }
  engine::AudioSource* UIEffectsSource() const { return _widgetSource.Get(); }

  void InitializeSingleton() override;

 private:
  engine::AudioSource& CreateAudioSource(const char* name);
  engine::Routine PlayWhenLoaded(UISounds::SoundType eventType);
  void CreateAudioEvent(engine::Sound* clip);
  void OnWidgetSound(std::string_view name, const engine::Component& widget);
  void OnOptionChanged(OptionFieldType type, const OptionValue& oldValue);

  engine::Ref<GameSoundsAssetData> _gameSoundsAssetData;
  engine::Ref<UISoundsAssetData> _uiSoundAssetData;
  engine::LoadHandle _gameSoundsLoad, _uiSoundsLoad;
  std::vector<engine::Ref<engine::AudioSource>> _pool;
  engine::Ref<engine::AudioSource> _musicSource, _widgetSource;
  engine::RoutineHandle _pendingMusic;
};
