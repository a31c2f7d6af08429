#pragma once

namespace engine {

class AudioSource;
class Sound;

// What sounds at the moment, and its way to the device. Behind AudioSource and Audio.
class Mixer {
 public:
  // Counts the openings of a device; 0 while there is none.
  static int Session();
  // Frees a sound's samples on the device once nobody plays them.
  static void DropBuffer(unsigned buffer, int session);

  static void PlayClip(AudioSource& source, float delaySeconds);
  static void PlayOnce(AudioSource& source, Sound& sound, float volumeScale);
  static void SetClipPaused(const AudioSource& source, bool paused);
  static void Stop(const AudioSource& source);
  static bool IsHeard(const AudioSource& source);  // the source has one of the device's voices
  static bool IsPlaying(const AudioSource& source);
  static float PlayedSeconds(const AudioSource& source);
};

}  // namespace engine
