#include "engine/audio/Mixer.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/physics/Physics.h"
#include "engine/scene/FrameLoop.h"
#include "engine/storage/Resources.h"

namespace engine {

namespace {

// A sound that is playing. Its position follows the game's clock; the device only makes it audible.
struct Voice {
  Ref<AudioSource> source;
  Ref<Sound> sound;
  double played = 0;  // position in seconds; negative during the delay before the start
  double lastUpdate = Time::RealSinceStart();
  float volumeScale = 1;
  bool isClip = false, isPaused = false;
  bool hasBegun = false;  // false until the device has the samples; until then, `played` stays at 0 or less
  unsigned handle = 0;    // the device's voice; 0: inaudible
  bool isBehindWall = false;
  double nextWallCheck = 0;
};

struct State {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  int session = 0, lastSession = 0;
  bool canPlaceStereo = false;
  float relativeRadius = 0;  // how wide sources sound: their radius as a fraction of their distance
  std::vector<unsigned> freeHandles, droppedBuffers;
  unsigned lowPass = 0;  // low-pass filter; 0: the device has none
  std::optional<double> recordedUntil;
  double nextDeviceCheck = 0;
  bool isDeviceLost = false;
  std::vector<int16_t> recording;

  std::vector<Voice> voices;
  float volume = 1;
  bool isMuted = false;
  int wallLayers = 0;
} state;

void ReleaseHandle(Voice& voice) {
  if (!voice.handle) return;
  // Rewinds the device's voice instead of stopping it. UpdateHandle would not play a stopped one, because that state
  // means that the sound has ended.
  alSourceRewind(voice.handle);
  alSourcei(voice.handle, AL_BUFFER, 0);
  state.freeHandles.push_back(std::exchange(voice.handle, 0));
}

template <class Matches>
void Remove(Matches matches) {
  std::erase_if(state.voices, [&](Voice& voice) {
    if (!matches(voice)) return false;
    ReleaseHandle(voice);
    return true;
  });
}

// Sets the position, range and size of the device's voice. The device uses right-handed coordinates, so z is negated.
void SetPlace(unsigned handle, const AudioSource& source, float distance) {
  const Vec3 at = source.isInWorld ? source.Owner().Position() : Vec3();
  alSourcei(handle, AL_SOURCE_RELATIVE, !source.isInWorld);
  alSource3f(handle, AL_POSITION, at.x, at.y, -at.z);
  alSourcef(handle, AL_REFERENCE_DISTANCE, source.minDistance);
  alSourcef(handle, AL_MAX_DISTANCE, source.maxDistance);
  if (state.relativeRadius > 0) alSourcef(handle, AL_SOURCE_RADIUS, state.relativeRadius * distance);
  if (state.canPlaceStereo) alSourcei(handle, AL_SOURCE_SPATIALIZE_SOFT, source.isInWorld ? AL_TRUE : AL_AUTO_SOFT);
}

// The listener's position, or the origin if there is no listener.
Vec3 PositionOfEars() {
  const AudioListener* listener = AudioListener::Current();
  return listener ? listener->Owner().Position() : Vec3();
}

void PlaceListener() {
  const AudioListener* listener = AudioListener::Current();
  const Vec3 at = PositionOfEars();
  const Vec3 forward = listener ? listener->Owner().Forward() : Vec3::Forward();
  const Vec3 up = listener ? listener->Owner().Up() : Vec3::Up();
  const float orientation[] = {forward.x, forward.y, -forward.z, up.x, up.y, -up.z};
  alListener3f(AL_POSITION, at.x, at.y, -at.z);
  alListenerfv(AL_ORIENTATION, orientation);
}

float DistanceToEars(const AudioSource& source) {
  return source.isInWorld ? Distance(source.Owner().Position(), PositionOfEars()) : 0;
}

float RangeOf(const Voice& voice) {
  const float ofSound = voice.sound ? voice.sound->Range() : 0, ofSource = std::max(voice.source->maxDistance, 0.01f);
  return ofSound > 0 ? std::min(ofSound, ofSource) : ofSource;
}

// The gain without the attenuation by distance, which the device adds. The sound fades out in the last third of its
// range.
float GainOf(const Voice& voice, float distance) {
  const AudioSource& source = *voice.source;
  if (source.isMuted) return 0;
  return Clamp01(source.volume * voice.volumeScale) * Clamp01(3 * (1 - distance / RangeOf(voice)));
}

// The rank of a sound depends on its priority, and then on its volume. If there are too many sounds for the device,
// those with the highest rank are audible.
std::pair<int, float> Rank(const Voice& voice) {
  const AudioSource& source = *voice.source;
  const float distance = DistanceToEars(source);
  return {-source.priority,
          GainOf(voice, distance) * (distance > source.minDistance ? source.minDistance / distance : 1)};
}

// Reduces the high frequencies, which air and walls absorb.
void Muffle(Voice& voice, float distance) {
  constexpr float kHalvingDistance = 14,
                  kIgnoredAtSource = 0.6f;  // metres; colliders this close to the source do not muffle it
  constexpr double kWallCheckSeconds = 0.2;
  if (!state.lowPass) return;
  if (const double now = Time::RealSinceStart(); now >= voice.nextWallCheck) {
    voice.nextWallCheck = now + kWallCheckSeconds;
    voice.isBehindWall = false;
    if (state.wallLayers && distance > kIgnoredAtSource) {
      const Vec3 ears = PositionOfEars();
      const Ray way{ears, (voice.source->Owner().Position() - ears) / distance};
      voice.isBehindWall = bool(Physics::Raycast(way, distance - kIgnoredAtSource, state.wallLayers, Triggers::Ignore));
    }
  }
  const float highFrequencyGain = std::exp2(-std::max(distance - voice.source->minDistance, 0.0f) / kHalvingDistance);
  alFilterf(state.lowPass, AL_LOWPASS_GAIN, voice.isBehindWall ? 0.65f : 1);
  alFilterf(state.lowPass, AL_LOWPASS_GAINHF, std::max(highFrequencyGain * (voice.isBehindWall ? 0.12f : 1), 0.01f));
  alSourcei(voice.handle, AL_DIRECT_FILTER, static_cast<int>(state.lowPass));
}

// If the device has no free voice, takes the one of the sound with the lowest rank, which continues inaudibly. Returns
// false if no rank is lower than that of `wanted`.
bool FreeHandleFor(const Voice& wanted) {
  if (!state.freeHandles.empty()) return true;
  Voice* lowest = nullptr;
  for (Voice& voice : state.voices) {
    if (voice.handle && Rank(voice) < Rank(lowest ? *lowest : wanted)) lowest = &voice;
  }
  if (lowest) ReleaseHandle(*lowest);
  return lowest;
}

// Applies the source's settings to the device's voice. Requests a voice first if the sound has none.
void UpdateHandle(Voice& voice) {
  const AudioSource& source = *voice.source;
  const bool isSounding = voice.played >= 0 && !voice.isPaused;
  const float distance = DistanceToEars(source);
  if (!voice.handle) {
    if (!isSounding || !voice.sound->DeviceBuffer()) return;
    if (!std::exchange(voice.hasBegun, true)) voice.lastUpdate = Time::RealSinceStart();
    if (distance >= RangeOf(voice) || !FreeHandleFor(voice)) return;
    voice.handle = state.freeHandles.back();
    state.freeHandles.pop_back();
    alSourcei(voice.handle, AL_BUFFER, static_cast<int>(voice.sound->DeviceBuffer()));
    alSourcef(voice.handle, AL_SEC_OFFSET, static_cast<float>(voice.played));
  }
  alSourcei(voice.handle, AL_LOOPING, voice.isClip && source.isLooping);
  alSourcef(voice.handle, AL_GAIN, GainOf(voice, distance));
  alSourcef(voice.handle, AL_PITCH, std::max(source.pitch, 0.01f));
  SetPlace(voice.handle, source, distance);
  Muffle(voice, distance);
  int playState = 0;
  alGetSourcei(voice.handle, AL_SOURCE_STATE, &playState);
  if (isSounding && playState != AL_PLAYING && playState != AL_STOPPED) alSourcePlay(voice.handle);
  if (!isSounding && playState == AL_PLAYING) alSourcePause(voice.handle);
}

bool HasEnded(const Voice& voice) {
  return !voice.source || !voice.sound || voice.played >= voice.sound->Seconds();
}

void Advance(Voice& voice) {
  const double now = Time::RealSinceStart();
  const double seconds = now - std::exchange(voice.lastUpdate, now);
  if (!voice.source || !voice.sound || voice.isPaused) return;
  voice.played += voice.played < 0 ? seconds : seconds * voice.source->pitch;
  // A sound only starts when the device has its samples. Otherwise a slow frame or a slow synthesis would skip its
  // beginning, and a very short sound, such as that of a button, would not be heard at all.
  if (state.session && !voice.hasBegun) voice.played = std::min(voice.played, 0.0);
  const float length = voice.sound->Seconds();
  if (voice.isClip && voice.source->isLooping && length > 0 && voice.played >= length) {
    voice.played = std::fmod(voice.played, length);
  }
}

// Appends the sound since the last frame to the recording.
void Record() {
  const auto frames = static_cast<int>((Time::RealSinceStart() - *state.recordedUntil) * Audio::kRecordingRate);
  *state.recordedUntil += static_cast<double>(frames) / Audio::kRecordingRate;
  const size_t end = state.recording.size();
  state.recording.resize(end + 2 * frames);
  alcRenderSamplesSOFT(state.device, state.recording.data() + end, frames);
}

void Update() {
  if (state.recordedUntil) Record();
  for (Voice& voice : state.voices) Advance(voice);
  Remove(HasEnded);
  if (!state.session) return;
  PlaceListener();
  for (Voice& voice : state.voices) UpdateHandle(voice);
  if (!state.droppedBuffers.empty()) {
    alDeleteBuffers(static_cast<int>(state.droppedBuffers.size()), state.droppedBuffers.data());
    state.droppedBuffers.clear();
  }
}

[[maybe_unused]] const bool isHooked = (FrameLoop::OnDraw.Add(&Update), true);

Voice* ClipOf(const AudioSource& source) {
  const auto found =
      std::ranges::find_if(state.voices, [&](const Voice& voice) { return voice.isClip && voice.source == &source; });
  return found != state.voices.end() ? &*found : nullptr;
}

// Returns the radius of all sources as a fraction of their distance. In plain stereo, a sound beside the player would
// only be audible in one ear, which is unnatural, so sources are wide and audible in both. A device that simulates the
// head (HRTF) does not need this.
float RelativeRadiusFor(ALCdevice* device) {
  // The relative radius with which the volumes at the two ears differ by at most 14 dB.
  constexpr float kWideSourceRadius = 0.95f;
  ALCint hasHead = ALC_FALSE;
  if (alcIsExtensionPresent(device, "ALC_SOFT_HRTF")) alcGetIntegerv(device, ALC_HRTF_SOFT, 1, &hasHead);
  return !hasHead && alIsExtensionPresent("AL_EXT_SOURCE_RADIUS") ? kWideSourceRadius : 0;
}

bool BeginSession(ALCdevice* device, const int* attributes) {
  constexpr int kVoices = 48;  // maximum number of sounds that are audible at the same time
  state.device = device;
  state.context = device ? alcCreateContext(device, attributes) : nullptr;
  if (!state.context || !alcMakeContextCurrent(state.context)) {
    Audio::Close();
    return false;
  }
  state.session = ++state.lastSession;
  state.canPlaceStereo = alIsExtensionPresent("AL_SOFT_source_spatialize");
  state.relativeRadius = RelativeRadiusFor(device);
  alDistanceModel(AL_INVERSE_DISTANCE_CLAMPED);
  state.freeHandles.resize(kVoices);
  alGenSources(kVoices, state.freeHandles.data());
  if (alcIsExtensionPresent(device, "ALC_EXT_EFX")) {
    alGenFilters(1, &state.lowPass);
    alFilteri(state.lowPass, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
  }
  Audio::SetVolume(state.volume);
  return true;
}

bool OpenDevice() {
  // The library reads this file at its first call, after the player's own settings.
  setenv("ALSOFT_CONF", (Resources::Root() + "/alsoft.conf").c_str(), 0);
  return BeginSession(alcOpenDevice(nullptr), nullptr);
}

// Opens the sound device if there was none at the start, or if it was lost: the player has unplugged it, or the
// system's sound service has restarted.
void ReopenLostDevice() {
  constexpr double kCheckSeconds = 3;
  constexpr double kRetrySeconds = 15;  // longer, because the system's libraries report each failure on the terminal
  const double now = Time::RealSinceStart();
  if (state.recordedUntil || now < state.nextDeviceCheck) return;
  state.nextDeviceCheck = now + kCheckSeconds;
  ALCint isConnected = ALC_TRUE;
  if (state.session) alcGetIntegerv(state.device, ALC_CONNECTED, 1, &isConnected);
  if (isConnected && !state.isDeviceLost) return;
  if (!isConnected) Log::Warning("[Audio] The sound device has been disconnected");
  Audio::Close();
  state.isDeviceLost = !OpenDevice();
  if (state.isDeviceLost) {
    state.nextDeviceCheck = now + kRetrySeconds;
  } else {
    Log::Info("[Audio] The sound device is back");
  }
}

[[maybe_unused]] const bool isDeviceWatched = (FrameLoop::OnDraw.Add(&ReopenLostDevice), true);

}  // namespace

int Mixer::Session() {
  return state.session;
}

void Mixer::DropBuffer(unsigned buffer, int madeIn) {
  if (buffer && madeIn == state.session) state.droppedBuffers.push_back(buffer);
}

void Mixer::PlayClip(AudioSource& source, float delaySeconds) {
  Remove([&](const Voice& voice) { return voice.isClip && voice.source == &source; });
  if (!source.clip) return;
  state.voices.push_back(
      {.source = &source, .sound = &source.clip->NextTake(), .played = -delaySeconds, .isClip = true});
}

void Mixer::PlayOnce(AudioSource& source, Sound& sound, float volumeScale) {
  state.voices.push_back({.source = &source, .sound = &sound.NextTake(), .volumeScale = volumeScale});
}

void Mixer::SetClipPaused(const AudioSource& source, bool paused) {
  if (Voice* voice = ClipOf(source)) voice->isPaused = paused;
}

void Mixer::Stop(const AudioSource& source) {
  Remove([&](const Voice& voice) { return voice.source == &source; });
}

bool Mixer::IsPlaying(const AudioSource& source) {
  return std::ranges::any_of(
      state.voices, [&](const Voice& voice) { return voice.source == &source && !voice.isPaused && !HasEnded(voice); });
}

bool Mixer::IsAudible(const AudioSource& source) {
  return std::ranges::any_of(state.voices, [&](const Voice& voice) { return voice.source == &source && voice.handle; });
}

float Mixer::PlayedSeconds(const AudioSource& source) {
  const Voice* voice = ClipOf(source);
  return voice ? static_cast<float>(std::max(voice->played, 0.0)) : 0;
}

// Without a device, ReopenLostDevice keeps trying, because the player may switch his headset on later.
bool Audio::Open() {
  if (state.session) return true;
  state.isDeviceLost = !OpenDevice();
  if (state.isDeviceLost) Log::Warning("[Audio] No sound: there is no device for it");
  return !state.isDeviceLost;
}

bool Audio::OpenRecorder() {
  constexpr int kFormat[] = {ALC_FORMAT_CHANNELS_SOFT,
                             ALC_STEREO_SOFT,
                             ALC_FORMAT_TYPE_SOFT,
                             ALC_SHORT_SOFT,
                             ALC_FREQUENCY,
                             kRecordingRate,
                             0};
  Close();
  if (!BeginSession(alcLoopbackOpenDeviceSOFT(nullptr), kFormat)) {
    Log::Warning("[Audio] The sound cannot be recorded");
    return false;
  }
  state.recordedUntil = Time::RealSinceStart();
  return true;
}

std::vector<int16_t> Audio::TakeRecording() {
  return std::exchange(state.recording, {});
}

void Audio::SetWallLayers(int layerMask) {
  state.wallLayers = layerMask;
}

void Audio::Close() {
  for (Voice& voice : state.voices) ReleaseHandle(voice);
  if (state.session) alDeleteSources(static_cast<int>(state.freeHandles.size()), state.freeHandles.data());
  if (state.lowPass) alDeleteFilters(1, &state.lowPass);
  state.lowPass = 0;
  state.recordedUntil.reset();
  state.freeHandles.clear();
  state.droppedBuffers.clear();
  state.isDeviceLost = false;
  state.session = 0;
  alcMakeContextCurrent(nullptr);
  if (state.context) alcDestroyContext(std::exchange(state.context, nullptr));
  if (state.device) alcCloseDevice(std::exchange(state.device, nullptr));
}

float Audio::Volume() {
  return state.volume;
}
void Audio::SetVolume(float volume) {
  state.volume = Clamp01(volume);
  if (state.session) alListenerf(AL_GAIN, state.isMuted ? 0 : state.volume);
}
bool Audio::IsMuted() {
  return state.isMuted;
}
void Audio::SetMuted(bool muted) {
  state.isMuted = muted;
  SetVolume(state.volume);
}

}  // namespace engine
