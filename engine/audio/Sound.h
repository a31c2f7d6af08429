#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/storage/Asset.h"

namespace engine {

// A piece of recorded sound, whole in memory.
class Sound : public Asset {
 public:
  // With two channels, left and right samples take turns.
  Sound(std::vector<int16_t> samples, int rate, int channels = 1);
  // WAV, Ogg or FLAC; null for a damaged file.
  static std::unique_ptr<Sound> FromFile(const std::string& bytes);
  ~Sound() override;
  Sound(const Sound&) = delete;
  Sound& operator=(const Sound&) = delete;

  const std::vector<int16_t>& Samples() const { return _samples; }
  int Rate() const { return _rate; }  // samples a second and channel
  int Channels() const { return _channels; }
  float Seconds() const { return static_cast<float>(_samples.size()) / static_cast<float>(_rate * _channels); }

  // Small sounds made of waves, for buttons and weapons that have no recorded ones. They stay until the process ends.
  static Sound& Click();
  static Sound& Confirm();
  static Sound& Shot();

  // The sound device's name for the samples; for the mixer, while it is open.
  unsigned OnDevice();

 private:
  std::vector<int16_t> _samples;
  int _rate, _channels;
  unsigned _buffer = 0;
  int _deviceSession = 0;  // in which the buffer was made: it dies with the device
};

}  // namespace engine
