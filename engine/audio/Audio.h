#pragma once

#include <cstdint>
#include <vector>

// This folder makes what is heard: sounds, the recipes that they are made from, their sources in a scene, and the
// mixer.

namespace engine {

// The player's ears as a whole: the device, the volume of everything, and silence. Without a device every sound still
// takes its time.
class Audio {
 public:
  // False, with the reason in the log, when there is no sound device.
  static bool Open();
  static void Close();

  // In place of a device: what it would be given is kept, frame by frame, on whatever clock the game runs.
  static constexpr int kRecordingRate = 44100;
  static bool OpenRecorder();
  static std::vector<int16_t> TakeRecording();  // since the last call; left and right in turn

  // A sound in the world is dull and softer where a collider on one of these layers stands before the ears.
  static void SetWallLayers(int layerMask);

  static float Volume();  // 0..1
  static void SetVolume(float volume);
  // Silence, while every sound goes on taking its time.
  static bool IsMuted();
  static void SetMuted(bool muted);
};

}  // namespace engine
