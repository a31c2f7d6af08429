#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/storage/Resources.h"
#include "game/assets/audio/SoundEvents.h"

struct FootstepAudioAssetData;
struct VoiceAudioAssetData;

// Plays a fighter's footsteps on the AudioSource of its object.
class FootstepAudioPlayer : public engine::Component {
 public:
  // `tag` is the tag of the ground under the foot.
  void PlayClip(const std::string& tag, bool leftLeg, float volume = 1);

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<FootstepAudioPlayer>& is);

 private:
  void OnLoadAsset(FootstepAudioAssetData* bank);

  bool _randomizePitch = true;
  float _pitchRandomRange = 0.2f;
  engine::Ref<FootstepAudioAssetData> _footstepAudioAssetData;
};

// Plays a fighter's voice on the AudioSource of its object. A skin may have its own sound bank; the others use
// "Default".
class VoiceAudioPlayer : public engine::Component {
 public:
  // Loads the sound bank of the skin, unless it is loaded already. Called at every spawn. The voice is silent during
  // the loading.
  void Init(const std::string& skinSystemName);
  // Plays a sound for this event, and stops the previous sound of this fighter. A cry of pain is not interrupted by
  // another one.
  void PlayClip(VoiceEventType eventType);

  static void Describe(engine::ClassBuilder<VoiceAudioPlayer>& is);

 private:
  void OnLoadAsset(VoiceAudioAssetData* bank);

  std::string _skin;
  engine::Ref<VoiceAudioAssetData> _voiceAudioAssetData;
  engine::LoadHandle _load;
  bool _isHitCry = false;  // whether the latest sound was a cry of pain after a hit
};

// Plays the beeps of a planted bomb, which become faster until it explodes.
class BombBeepSoundPlayer : public engine::Component {
 public:
  void Play(float durationSec);  // restarts the countdown
  void Stop() { _beeping.Stop(); }

  static void Describe(engine::ClassBuilder<BombBeepSoundPlayer>& is);

 private:
  engine::Routine Beep(float durationSec);

  engine::Ref<engine::AudioSource> _audioSource;
  // The beeps become faster when these fractions of the countdown are left.
  float _transition_1 = 0.5f, _transition_2 = 0.15f, _transition_3 = 0.05f;
  // Seconds between two beeps: at first, and after each of these changes.
  float _delaySec_0 = 0.5f, _delaySec_1 = 0.3f, _delaySec_2 = 0.15f, _delaySec_3 = 0.05f;
  engine::RoutineHandle _beeping;
};
