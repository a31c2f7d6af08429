#pragma once

#include "engine/audio/Sound.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Plays its own clip, and at the same time any number of other sounds, once each.
class AudioSource : public Component {
 public:
  Ref<Sound> clip;
  float volume = 1;  // 0..1; changes of volume, pitch, isMuted and isLooping apply at once
  float pitch = 1;   // 2: twice as fast and an octave higher
  bool isMuted = false;
  bool isLooping = false;
  bool playsOnWake = true;
  // If true, the sound comes from its object's position, and becomes quieter with the distance to the AudioListener. If
  // false, it is equally loud everywhere, like the menu's sounds.
  bool isInWorld = false;
  // Metres. Up to this distance, the sound has its full volume. At twice this distance, it has half of it.
  float minDistance = 1;
  float maxDistance = 500;  // metres; the sound has faded out at this distance, and becomes duller on the way there
  // If more sounds play than the device has voices, those with the lower numbers are audible, and among equals the
  // louder ones.
  int priority = 128;

  // Plays the clip from its start, after an optional delay.
  void Play(float delaySeconds = 0);
  void PlayOnce(Sound* sound, float volumeScale = 1);
  void Pause();  // pauses only the clip; Resume continues at the same position
  void Resume();
  void Stop();  // stops the clip and all other sounds of this source
  // Whether the clip or another sound is playing, audible or not.
  bool IsPlaying() const;
  float PlayedSeconds() const;  // position in the clip

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<AudioSource>& is);
};

// The position from which sounds in the world are heard. If there are several, the first active one is used; without
// one, the origin of the world.
class AudioListener : public Component {
 public:
  static AudioListener* Current();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<AudioListener>& is);
};

}  // namespace engine
