#pragma once

#include <vector>

#include "engine/audio/AudioSource.h"
#include "engine/storage/Resources.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/core/config/Option.h"
#include "game/core/singletons/SceneSingleton.h"

// This folder plays sounds by event: the events, the banks that say what each sounds like, and their players.

struct GameSoundsAssetData;
struct UISoundsAssetData;

ENGINE_ENUM(AudioPlayMode, int32_t, Play, PlayInEditor, PlayLoop, PlayStop, Stop);

// Plays what has no place in the world: the menu's sounds and music, and a battle's announcements. A sound is asked for
// by its event, and begins in the next frame. What widgets name through Theme::OnSound is heard here, too.
class SoundManager : public SceneSingleton<SoundManager> {
 public:
  static constexpr int DefaultPoolSize = 7;  // sounds at once; one more is dropped
  static constexpr int ERROR_ATTEMPT = 10;   // times that a menu sound waits for its bank

  // Loads the banks that are missing.
  void Init();

  void PlayGameEvent(GameSoundEventType eventType);
  void PlayUIEvent(UISounds::SoundType eventType);

  // On a source of the caller's, as loud as the player wants effects, or music. Nothing starts while sound is muted.
  static void PlayClip(engine::AudioSource* src, engine::Sound* clip, AudioPlayMode playMode);
  static void PlayMusic(engine::AudioSource* src, engine::Sound* clip, AudioPlayMode playMode);
  static void StopCurrentSound(engine::AudioSource* src, bool currClipToNull);
  void StopAllFromPool();
  void StopMusic();  // even one that has yet to begin

  engine::AudioSource* UIMusicSource() const { return _musicSource.Get(); }
  engine::AudioSource* UIEffectsSource() const { return _widgetSource.Get(); }

  void InitializeSingleton() override;

 private:
  engine::AudioSource& AddSource(const char* name);
  engine::Routine PlayWhenLoaded(UISounds::SoundType eventType);
  void CreateAudioEvent(engine::Sound* clip);
  void OnWidgetSound(std::string_view name, const engine::Component& widget);
  void OnOptionChanged(OptionFieldType type, const OptionValue& oldValue);

  engine::Ref<GameSoundsAssetData> _gameSoundsAssetData;
  engine::Ref<UISoundsAssetData> _uiSoundAssetData;
  engine::LoadHandle _gameSoundsLoad, _uiSoundsLoad;
  std::vector<engine::Ref<engine::AudioSource>> _pool;
  engine::Ref<engine::AudioSource> _musicSource, _widgetSource;
  engine::RoutineHandle _comingMusic;
};
