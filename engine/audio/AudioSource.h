#pragma once

#include "engine/audio/Sound.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Where sounds come from. It plays one clip of its own, and any number of others once each on top.
class AudioSource : public Component {
 public:
  Ref<Sound> clip;
  float volume = 1;  // 0..1; this and the next three are heard at once, while it plays
  float pitch = 1;   // 2: twice as fast and an octave higher
  bool isMuted = false;
  bool isLooping = false;
  bool playsOnWake = true;
  // In the world a sound comes from its object's place and fades with the distance to the AudioListener. Else it is as
  // loud everywhere, like the menu's.
  bool isInWorld = false;
  float minDistance = 1;    // metres up to which it is at full volume; at twice as many it is half as loud
  float maxDistance = 500;  // metres at which it has faded out; on the way it grows dull
  // When more sounds play than the device has voices, the lower numbers are heard, and of equal ones the louder.
  int priority = 128;

  // Plays the clip from its start, after a delay if wanted.
  void Play(float delaySeconds = 0);
  void PlayOnce(Sound* sound, float volumeScale = 1);
  void Pause();  // the clip; Resume goes on where it stood
  void Resume();
  void Stop();  // everything
  // Whether the clip or something played once is to be heard, were there ears to hear it.
  bool IsPlaying() const;
  float PlayedSeconds() const;  // of the clip

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<AudioSource>& is);
};

// The ears in the world: the first active one hears. Without one, sounds in the world are heard at its middle.
class AudioListener : public Component {
 public:
  static AudioListener* Current();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<AudioListener>& is);
};

}  // namespace engine
