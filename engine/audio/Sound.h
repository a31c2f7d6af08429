#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/storage/Asset.h"

namespace engine {

struct Recipe;

// A piece of sound, whole in memory: a recording, or what a recipe makes once somebody wants to hear it. What a recipe
// has made is left to the device.
class Sound : public Asset {
 public:
  // With two channels, left and right samples take turns.
  Sound(std::vector<int16_t> samples, int rate, int channels = 1);
  explicit Sound(Recipe recipe);
  // WAV, Ogg or FLAC; null for a damaged file.
  static std::unique_ptr<Sound> FromFile(const std::string& bytes);
  ~Sound() override;
  Sound(const Sound&) = delete;
  Sound& operator=(const Sound&) = delete;

  const std::vector<int16_t>& Samples();
  std::string ToWav();
  int Rate() const { return _rate; }  // samples a second and channel
  int Channels() const { return _channels; }
  float Seconds() const { return _seconds; }
  float Range() const { return _range; }  // metres; 0: as far as its source carries
  // Itself and its other takes in turn, so that no two shots in a row are the same.
  Sound& NextTake();

  // The sound device's name for the samples; for the mixer, while it is open. 0 while a long recipe is being made.
  unsigned OnDevice();

 private:
  void MakeInBackground();
  bool IsOnDevice() const;

  std::vector<int16_t> _samples;
  int _rate, _channels;
  float _seconds, _range = 0;
  std::shared_ptr<const Recipe> _recipe;
  std::vector<std::unique_ptr<Sound>> _otherTakes;
  size_t _playings = 0;
  bool _isBeingMade = false;
  unsigned _buffer = 0;
  int _deviceSession = 0;  // in which the buffer was made: it dies with the device
};

}  // namespace engine
