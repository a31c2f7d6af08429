#pragma once

#include <cstdint>
#include <vector>

// This folder plays sounds. It has the sounds, the recipes from which they are synthesised, the sources that play them
// in a scene, and the mixer.

namespace engine {

// The sound device, and the volume of everything. Without a device, sounds are inaudible, but take as long as usual.
class Audio {
 public:
  // Returns false, and logs a warning, if there is no sound device. If one is plugged in later, it is opened then. The
  // same applies after a device was lost.
  static bool Open();
  static void Close();

  // The sample rate of recordings, in hertz.
  static constexpr int kRecordingRate = 44100;
  // Records the sound instead of playing it. The recording follows the game's clock, even if that is a manual one.
  static bool OpenRecorder();
  static std::vector<int16_t> TakeRecording();  // the samples since the last call; left and right ones alternate

  // Colliders on these layers muffle the sounds behind them.
  static void SetWallLayers(int layerMask);

  static float Volume();  // 0..1
  static void SetVolume(float volume);
  // While muted, sounds continue inaudibly.
  static bool IsMuted();
  static void SetMuted(bool muted);
};

}  // namespace engine
