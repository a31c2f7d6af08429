#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <vector>

namespace engine {

// A sound described by a few lines of text: a mix of waves with envelopes and filters, and reverberation.
// assets/Sounds/README.md explains the format.
struct Recipe {
  static constexpr int kRate = 44100;  // samples per second

  enum class Wave : uint8_t { Sine, Triangle, Saw, Square, Noise };
  // A frequency in hertz that slides from one value to another during the layer's `glide`. 0: not used.
  struct Sweep {
    float from = 0, to = 0;
  };
  // One wave, played once. Times are in seconds.
  struct Layer {
    Wave wave = Wave::Sine;
    Sweep pitch, low, high, band;
    float at = 0, attack = 0.001f, hold = 0, decay = 0.2f;  // the decay ends at a thousandth of the volume
    float glide = 0.1f;
    float gain = 1, resonance = 0.7f, drive = 0;
    float ringRatio = 0, ringDepth = 0;   // modulation by a second wave, for bells and metal
    float shakeRate = 0, shakeDepth = 0;  // tremolo, for rattles and motors
    float End() const { return at + attack + hold + decay; }
  };

  // Reads a recipe. `text` is the content of the file `file`. If the text contains the word `use`, it refers to sounds
  // in the same folder. Throws RecipeError, whose message contains the line number.
  static Recipe Read(const std::string& text, const std::string& file);

  Recipe Take(int number) const;  // returns variation `number`, counted from 1, as a recipe of its own
  float Seconds() const;
  std::vector<int16_t> Make() const;  // synthesises the samples; the result is the same each time

  std::vector<Layer> layers;
  float roomSeconds = 0, roomShare = 0;
  float peak = 0.8f;      // volume of the loudest sample
  float loopSeconds = 0;  // length of the loop; a sound that is longer continues over the loop's start; 0: no loop
  uint32_t seed = 1;      // seed of the noise
  int takes = 1;          // number of variations, with different noise and slightly different pitches
  float range = 0;        // metres at which the sound has faded out; 0: AudioSource::maxDistance
};

class RecipeError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

}  // namespace engine
