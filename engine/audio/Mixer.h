#pragma once

namespace engine {

class AudioSource;
class Sound;

// The sounds that are playing, and their output to the device. AudioSource and Audio use it.
class Mixer {
 public:
  // Identifies the opened device by a number that changes each time a device is opened. 0: none is open.
  static int Session();
  // Frees a sound's samples on the device. This happens in the next frame, because they may still be playing.
  static void DropBuffer(unsigned buffer, int session);

  static void PlayClip(AudioSource& source, float delaySeconds);
  static void PlayOnce(AudioSource& source, Sound& sound, float volumeScale);
  static void SetClipPaused(const AudioSource& source, bool paused);
  static void Stop(const AudioSource& source);
  static bool IsAudible(const AudioSource& source);  // the source has one of the device's voices
  static bool IsPlaying(const AudioSource& source);
  static float PlayedSeconds(const AudioSource& source);
};

}  // namespace engine
