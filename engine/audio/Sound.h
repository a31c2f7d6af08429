#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/storage/Asset.h"

namespace engine {

struct Recipe;

// A recording, or a sound that is synthesised from a recipe when it is needed. The samples of a recording stay in
// memory; those of a recipe are freed when the device has them.
class Sound : public Asset {
 public:
  // With two channels, left and right samples alternate.
  Sound(std::vector<int16_t> samples, int rate, int channels = 1);
  explicit Sound(Recipe recipe);
  // WAV, Ogg or FLAC; null for a damaged file.
  static std::unique_ptr<Sound> FromFile(const std::string& bytes);
  ~Sound() override;
  Sound(const Sound&) = delete;
  Sound& operator=(const Sound&) = delete;

  const std::vector<int16_t>& Samples();
  std::string ToWav();
  int Rate() const { return _rate; }  // samples per second and channel
  int Channels() const { return _channels; }
  float Seconds() const { return _seconds; }
  float Range() const { return _range; }  // metres at which the sound has faded out; 0: AudioSource::maxDistance
  // Returns this sound or one of its variations: at each call the next one, so that no two successive shots sound the
  // same.
  Sound& NextTake();

  // The device's buffer with the samples. Only for the mixer, and while a device is open. 0 while a long recipe is
  // being synthesised.
  unsigned DeviceBuffer();

 private:
  void MakeInBackground();
  bool HasDeviceBuffer() const;

  std::vector<int16_t> _samples;
  int _rate, _channels;
  float _seconds, _range = 0;
  std::shared_ptr<const Recipe> _recipe;
  std::vector<std::unique_ptr<Sound>> _otherTakes;
  size_t _playings = 0;
  bool _isBeingMade = false;
  unsigned _buffer = 0;
  int _deviceSession = 0;  // Mixer::Session() when `_buffer` was created; the buffer is only valid in this session
};

}  // namespace engine
