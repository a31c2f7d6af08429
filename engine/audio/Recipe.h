#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <vector>

namespace engine {

// A sound as a few lines of text: waves with envelopes and filters, laid over each other, in a room.
// assets/Sounds/README.md teaches the form.
struct Recipe {
  static constexpr int kRate = 44100;  // samples a second

  enum class Wave : uint8_t { Sine, Triangle, Saw, Square, Noise };
  // Hertz that glide from one value to another over the layer's `glide`; 0: there is none.
  struct Sweep {
    float from = 0, to = 0;
  };
  // One stroke of one wave. Times are seconds.
  struct Layer {
    Wave wave = Wave::Sine;
    Sweep pitch, low, high, band;
    float at = 0, attack = 0.001f, hold = 0, decay = 0.2f;  // the decay ends at a thousandth
    float glide = 0.1f;
    float gain = 1, resonance = 0.7f, drive = 0;
    float ringRatio = 0, ringDepth = 0;   // a second wave that bends this one: bells and metal
    float shakeRate = 0, shakeDepth = 0;  // of the loudness: rattles and motors
    float End() const { return at + attack + hold + decay; }
  };

  // `file` is where the text came from: `use` finds its neighbours. RecipeError names the line.
  static Recipe Read(const std::string& text, const std::string& file);

  Recipe Take(int number) const;  // from 1; it has no takes of its own
  float Seconds() const;
  std::vector<int16_t> Make() const;  // the same samples every time

  std::vector<Layer> layers;
  float roomSeconds = 0, roomShare = 0;
  float peak = 0.8f;      // the loudest sample
  float loopSeconds = 0;  // what rings beyond this is laid over the start; 0: it is no loop
  uint32_t seed = 1;      // of the noise
  int takes = 1;          // so many versions take turns, each with other noise and a slightly other pitch
  float range = 0;        // metres at which it has faded out; 0: as its source says
};

class RecipeError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

}  // namespace engine
