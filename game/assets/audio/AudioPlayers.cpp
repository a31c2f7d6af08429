/*
 * Plays footsteps, voices and bomb beeps at the volume from the options. The first two load a
 * sound bank in the background, keep it in OnLoadAsset and play its clips through PlayOn; until
 * the bank arrives, PlayClip does nothing. The bomb needs no bank: a routine repeats the sound of
 * its own source.
 */
#include "game/assets/audio/AudioPlayers.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/assets/AssetManager.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/core/config/OptionsManager.h"

using namespace engine;

namespace {

const IAssetLoader& Banks() {
  return *AssetManager::Instance().GetLoader(AssetGroupType::SoundAssets);
}

void PlayOn(const Component& player, Sound* clip, float pitch, float volume) {
  constexpr float kMaxInaudibleVolume = 0.01f;
  AudioSource* const source = player.GetComponent<AudioSource>();
  if (!source || !clip || OptionsManager::SoundVolumeEffect() <= kMaxInaudibleVolume) return;
  source->pitch = pitch;
  // The two volumes are multiplied: 0.5 in the options and 0.8 from the caller give 0.4.
  source->volume = OptionsManager::SoundVolumeEffect() * volume;
  source->PlayOnce(clip);
}

}  // namespace

void FootstepAudioPlayer::OnCreate() {
  Banks().LoadAsync<FootstepAudioAssetData>("Footsteps", {this, &FootstepAudioPlayer::OnLoadAsset});
}

void FootstepAudioPlayer::OnLoadAsset(FootstepAudioAssetData* bank) {
  _footstepAudioAssetData = bank;
  if (!bank) Log::Error("[FootstepAudioPlayer] OnLoadAsset is null");
}

void FootstepAudioPlayer::PlayClip(const std::string& tag, bool leftLeg, float volume) {
  if (!_footstepAudioAssetData) return;
  // With the default range of 0.2, the pitch lies between 0.8 and 1.2.
  const float pitch = _randomizePitch ? Random::Range(1 - _pitchRandomRange, 1 + _pitchRandomRange) : 1;
  PlayOn(*this, _footstepAudioAssetData->GetAudioClip(tag, leftLeg), pitch, volume);
}

ENGINE_DESCRIBE(FootstepAudioPlayer) {
  is.Fields<&FootstepAudioPlayer::_randomizePitch, &FootstepAudioPlayer::_pitchRandomRange>();
}

void VoiceAudioPlayer::Init(const std::string& skinSystemName) {
  // The skin's name is compared, not the bank's, so a skin that fell back to "Default" is not
  // loaded again.
  if (_voiceAudioAssetData && _skin == skinSystemName) return;
  _skin = skinSystemName;
  _voiceAudioAssetData = nullptr;
  // Without this, a slow load for the previous skin could finish later and replace the bank of the
  // new one.
  _load.Cancel();
  _load = Banks().LoadAsync<VoiceAudioAssetData>(_skin, {this, &VoiceAudioPlayer::OnLoadAsset});
}

void VoiceAudioPlayer::OnLoadAsset(VoiceAudioAssetData* bank) {
  _voiceAudioAssetData = bank ? bank : Banks().Load<VoiceAudioAssetData>("Default");
  if (!_voiceAudioAssetData) Log::Error("[VoiceAudioPlayer] OnLoadAsset is null");
}

// A fighter who is hit again while still crying out does not start a new cry: the pellets of a shotgun hit at the same
// time, and a machine gun hits ten times a second.
void VoiceAudioPlayer::PlayClip(VoiceEventType eventType) {
  AudioSource* const source = GetComponent<AudioSource>();
  Sound* const clip = _voiceAudioAssetData ? _voiceAudioAssetData->GetAudioClip(eventType) : nullptr;
  if (!source || !clip) return;
  using enum VoiceEventType;
  const bool isHit = eventType == FirstHit || eventType == Hit || eventType == HitHalfHealth || eventType == KnifeHit ||
                     eventType == JuggernautHit;
  // The exchange comes first so that the flag is updated for other events too. After a hit, a
  // second hit is dropped while the cry plays; after any other sound, a hit interrupts it.
  if (std::exchange(_isHitCry, isHit) && isHit && source->IsPlaying()) return;
  source->Stop();
  PlayOn(*this, clip, 1, 1);
}

ENGINE_DESCRIBE(VoiceAudioPlayer) {}

void BombBeepSoundPlayer::Play(float durationSec) {
  // Ends a running countdown first; otherwise two routines would beep at the same time.
  Stop();
  _beeping = StartRoutine(Beep(durationSec));
}

Routine BombBeepSoundPlayer::Beep(float durationSec) {
  // The pause between two beeps always lasts slightly too long, because it ends with a frame. Reading the remaining
  // time from the clock keeps these delays from adding up.
  const auto end = Time::Now() + durationSec;
  // A duration of zero or less skips the loop, so the division below never gets a zero.
  for (auto left = end - Time::Now(); left > 0; left = end - Time::Now()) {
    const float share = left / durationSec;
    // The smallest fraction is tested first, because a small share also meets the larger limits.
    // With the defaults and 40 seconds, the pause is 0.5 until 20 seconds are left, 0.3 until 6,
    // 0.15 until 2, and then 0.05.
    const float wait = share <= _transition_3   ? _delaySec_3
                       : share <= _transition_2 ? _delaySec_2
                       : share <= _transition_1 ? _delaySec_1
                                                : _delaySec_0;
    co_await WaitSeconds(wait);
    // Read again for each beep, so a change of the option takes effect during the countdown.
    _audioSource->volume = OptionsManager::SoundVolumeEffect();
    _audioSource->Play();
  }
}

ENGINE_DESCRIBE(BombBeepSoundPlayer) {
  using Self = BombBeepSoundPlayer;
  is.Fields<&Self::_audioSource, &Self::_transition_1, &Self::_transition_2, &Self::_transition_3, &Self::_delaySec_0,
            &Self::_delaySec_1, &Self::_delaySec_2, &Self::_delaySec_3>();
}
