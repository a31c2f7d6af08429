/*
 * Forwards playback calls to the Mixer, which holds the playing sounds, and keeps the enabled
 * listeners in the order in which they were enabled.
 */
#include "engine/audio/AudioSource.h"

#include "engine/audio/Mixer.h"
#include "engine/describe/ClassInfo.h"

namespace engine {

namespace {

std::vector<AudioListener*> listeners;

}  // namespace

void AudioSource::Play(float delaySeconds) {
  // Calling this during playback restarts the clip, because the mixer first removes the source's
  // clip voice.
  if (IsActiveAndEnabled()) Mixer::PlayClip(*this, delaySeconds);
}
void AudioSource::PlayOnce(Sound* sound, float volumeScale) {
  if (sound && IsActiveAndEnabled()) Mixer::PlayOnce(*this, *sound, volumeScale);
}
void AudioSource::Pause() {
  Mixer::SetClipPaused(*this, true);
}
void AudioSource::Resume() {
  Mixer::SetClipPaused(*this, false);
}
void AudioSource::Stop() {
  Mixer::Stop(*this);
}
bool AudioSource::IsPlaying() const {
  return Mixer::IsPlaying(*this);
}
float AudioSource::PlayedSeconds() const {
  return Mixer::PlayedSeconds(*this);
}

void AudioSource::OnEnable() {
  if (playsOnWake) Play();
}
void AudioSource::OnDisable() {
  // The mixer does not check whether a source is enabled, so its sounds would otherwise play on.
  Stop();
}

ENGINE_DESCRIBE(AudioSource) {
  is.Base<Component>();
  is.Fields<&AudioSource::clip, &AudioSource::volume, &AudioSource::pitch, &AudioSource::isMuted,
            &AudioSource::isLooping, &AudioSource::playsOnWake, &AudioSource::isInWorld, &AudioSource::minDistance,
            &AudioSource::maxDistance, &AudioSource::priority>();
}

AudioListener* AudioListener::Current() {
  // With A and B enabled in turn, A is current; disabling and re-enabling A leaves B current.
  return listeners.empty() ? nullptr : listeners.front();
}
void AudioListener::OnEnable() {
  listeners.push_back(this);
}
void AudioListener::OnDisable() {
  std::erase(listeners, this);
}

ENGINE_DESCRIBE(AudioListener) {
  is.Base<Component>();
}

}  // namespace engine
