/*
 * Routes sound requests to three kinds of audio sources: a pool for short event sounds, one source
 * for music and one for widgets. Event requests are deferred, then look up a clip in a loaded bank
 * and end in CreateAudioEvent or, for the music, in PlayMusic. Menu events wait a limited time for
 * their bank, while battle events need it when their task runs. InitializeSingleton must run
 * before any request because it creates the sources, and Init starts loading the banks.
 */
#include "game/assets/audio/SoundManager.h"

#include "engine/base/TaskQueue.h"
#include "engine/ui/Theme.h"
#include "game/assets/AssetManager.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/core/config/OptionsManager.h"

using namespace engine;

namespace {

void Play(AudioSource* src, Sound* clip, float volume, AudioPlayMode playMode) {
  // The mute check comes first, so a muted call leaves the source as it is and logs nothing about
  // null arguments.
  if (OptionsManager::SoundIsMute()) return;
  if (!src) return Log::Error("[SoundManager.Play(...)] AudioSource 'src' is null!");
  if (!clip) return Log::Error("[SoundManager.Play(...)] AudioClip 'clip' is null!");
  // Set before the activity check, so an inactive source still takes the new volume although
  // nothing starts.
  src->volume = volume;
  if (!src->Owner().IsActive()) return;
  if (playMode == AudioPlayMode::PlayLoop) {
    src->clip = clip;
    src->isLooping = true;
    // A source that is already playing is not started again, so repeated requests do not restart
    // the music.
    if (!src->IsPlaying()) src->Play();
    return;
  }
  // PlayStop replaces the current sound, Stop just ends it, and the remaining modes play the clip
  // without stopping the source first.
  if (playMode == AudioPlayMode::PlayStop || playMode == AudioPlayMode::Stop) SoundManager::StopCurrentSound(src, true);
  if (playMode != AudioPlayMode::Stop) src->PlayOnce(clip);
}

template <class Bank>
void LoadBank(const Object& owner, const char* name, Ref<Bank>& bank, LoadHandle& load, const char* error) {
  if (bank) return;
  // Drops an earlier request for the same bank, so that just the newest one can fill it.
  load.Cancel();
  const IAssetLoader& loader = *AssetManager::Instance().GetLoader(AssetGroupType::SoundAssets);
  // The callback keeps a reference to `bank`, which must therefore live as long as the owner; Init
  // passes members of the owner. `error` is kept as a pointer, so it has to be a string literal or
  // live equally long.
  load = loader.LoadAsync<Bank>(name, {&owner, [&bank, error](Bank* loaded) {
                                         bank = loaded;
                                         if (!loaded) Log::Error(error);
                                       }});
}

}  // namespace

void SoundManager::InitializeSingleton() {
  SceneSingleton::InitializeSingleton();
  _musicSource = &CreateAudioSource("UIMusicSource");
  _widgetSource = &CreateAudioSource("UIEffectsSource");
  for (int i = 0; i < DefaultPoolSize; ++i) _pool.push_back(&CreateAudioSource("AudioEvent"));
  // Subscribes after the sources exist, because the handlers use the music and widget sources
  // without a null check.
  OptionsManager::OnOptionChanged.Add(this, &SoundManager::OnOptionChanged);
  Theme::OnSound.Add(this, &SoundManager::OnWidgetSound);
}

AudioSource& SoundManager::CreateAudioSource(const char* name) {
  AudioSource& source = SceneObject::Create(name, &Owner()).AddComponent<AudioSource>();
  source.priority = 0;  // highest priority, so that battle sounds cannot displace menu sounds and music
  return source;
}

// Can be called again at any time: LoadBank skips a bank that is present and restarts the load of
// one that is not.
void SoundManager::Init() {
  LoadBank(*this, "Game/GameSoundsAsset", _gameSoundsAssetData, _gameSoundsLoad, "[SoundManager] OnLoadAsset is null");
  LoadBank(*this, "UI/UISoundAsset", _uiSoundAssetData, _uiSoundsLoad, "[SoundManager] UISoundAsset is null");
}

void SoundManager::PlayGameEvent(GameSoundEventType eventType) {
  TaskQueue::Post({this, [this, eventType] {
                     // Checked inside the task and not when the event is requested, so a bank that
                     // arrives in between is still used.
                     if (!_gameSoundsAssetData) return Log::Error("GameSoundsAssetData is NULL");
                     CreateAudioEvent(_gameSoundsAssetData->GetAudioClip(eventType));
                   }});
}

void SoundManager::PlayUIEvent(UISounds::SoundType eventType) {
  // Ends an earlier music request that is still waiting, so that at most one is pending. Its
  // handle is kept for StopMusic; the handles of other sounds are not kept, so those cannot be
  // cancelled.
  if (eventType == UISounds::SoundType::GameMusicTheme) _pendingMusic.Stop();
  const RoutineHandle coming = StartRoutine(PlayWhenLoaded(eventType));
  if (eventType == UISounds::SoundType::GameMusicTheme) _pendingMusic = coming;
}

Routine SoundManager::PlayWhenLoaded(UISounds::SoundType eventType) {
  co_await NextFrame();
  // A load that is done without having set the bank is started again. The loop below then waits up
  // to 10 times 0.2 seconds, 2 seconds in all, and leaves early once the bank is there.
  if (!_uiSoundAssetData && _uiSoundsLoad.IsDone()) Init();
  for (int attempt = 0; !_uiSoundAssetData && attempt < ERROR_ATTEMPT; ++attempt) co_await WaitRealSeconds(0.2f);
  Sound* const clip = _uiSoundAssetData ? _uiSoundAssetData->GetAudioClip(eventType) : nullptr;
  if (!clip) {
    _uiSoundAssetData ? Log::Error("[SoundManager] The clip of {0} is missing", eventType)
                      : Log::Error("UISoundsAssetData is NULL");
  } else if (eventType == UISounds::SoundType::GameMusicTheme) {
    PlayMusic(_musicSource.Get(), clip, AudioPlayMode::PlayLoop);
  } else {
    CreateAudioEvent(clip);
  }
}

void SoundManager::CreateAudioEvent(Sound* clip) {
  // Takes the first idle source. If all 7 are busy, the new sound is dropped and no running sound
  // is cut off.
  const auto free = std::ranges::find_if(_pool, [](const Ref<AudioSource>& source) { return !source->IsPlaying(); });
  if (!clip || free == _pool.end()) return;
  (*free)->volume = OptionsManager::SoundVolumeEffect();
  (*free)->PlayOnce(clip);
}

// Plays the sound of a widget immediately, and on an audio source of its own. Otherwise, moving the pointer over many
// buttons would occupy all sources of the pool.
void SoundManager::OnWidgetSound(std::string_view name, const Component& widget) {
  // Names of SoundType values take the event route, so an entry in `widgets` with such a name is
  // not reached.
  if (const auto event = ParseEnum<UISounds::SoundType>(name)) return PlayUIEvent(*event);
  if (!_uiSoundAssetData) return;
  const auto clips = _uiSoundAssetData->widgets.find(std::string(name));
  if (clips == _uiSoundAssetData->widgets.end()) {
    return Log::Error("[SoundManager] There is no sound \"{0}\" for {1}", name, widget.Owner().Name());
  }
  PlayClip(_widgetSource.Get(), PickClip(clips->second), AudioPlayMode::Play);
}

// Applies a new volume to the two long-lived sources at once. Pool sources read the option in
// CreateAudioEvent, so it takes effect there with the next sound.
void SoundManager::OnOptionChanged(OptionFieldType type, const OptionValue&) {
  if (type == OptionFieldType::SoundVolumeEffect) _widgetSource->volume = OptionsManager::SoundVolumeEffect();
  if (type == OptionFieldType::SoundVolumeMusic) _musicSource->volume = OptionsManager::SoundVolumeMusic();
}

void SoundManager::PlayClip(AudioSource* src, Sound* clip, AudioPlayMode playMode) {
  Play(src, clip, OptionsManager::SoundVolumeEffect(), playMode);
}

void SoundManager::PlayMusic(AudioSource* src, Sound* clip, AudioPlayMode playMode) {
  Play(src, clip, OptionsManager::SoundVolumeMusic(), playMode);
}

void SoundManager::StopCurrentSound(AudioSource* src, bool currClipToNull) {
  if (!src) return;
  src->Stop();
  if (currClipToNull) src->clip = nullptr;
}

void SoundManager::StopAllFromPool() {
  for (const Ref<AudioSource>& source : _pool) StopCurrentSound(source.Get(), true);
}

void SoundManager::StopMusic() {
  // A pending request has to be stopped too, or the music would start after this call.
  _pendingMusic.Stop();
  StopCurrentSound(_musicSource.Get(), false);
}

void UISounds::PlaySoundByEvent(SoundType type) {
  SoundManager::Instance().PlayUIEvent(type);
}

void UISounds::PlayMusic() {
  PlaySoundByEvent(SoundType::GameMusicTheme);
}

void UISounds::StopMusic() {
  SoundManager::Instance().StopMusic();
}
