#include "engine/audio/Recipe.h"

#include "engine/base/Math.h"

namespace engine {

namespace {

constexpr float kStep = 1.0f / Recipe::kRate;
constexpr int kBlock = 32;  // samples between two updates of the sweeps

size_t SamplesIn(float seconds) {
  return static_cast<size_t>(seconds * Recipe::kRate);
}

// Interpolates logarithmically, because that is how pitch is perceived.
float SweepValueAt(const Recipe::Sweep& sweep, float share) {
  return sweep.to == sweep.from || sweep.from == 0 ? sweep.from : sweep.from * std::pow(sweep.to / sweep.from, share);
}

// A state-variable filter, which stays stable while its cut-off moves.
class Filter {
 public:
  void Tune(float hertz, float resonance) {
    _damping = 1 / std::max(resonance, 0.1f);
    _rate = std::tan(kPi * Clamp(hertz, 10.0f, 20000.0f) * kStep);
    _scale = 1 / (1 + _rate * (_rate + _damping));
  }
  float Low(float in) { return Run(in).low; }
  float Band(float in) { return Run(in).band * _damping; }
  float High(float in) {
    const Out out = Run(in);
    return in - _damping * out.band - out.low;
  }

 private:
  struct Out {
    float band, low;
  };
  Out Run(float in) {
    const float band = _scale * (_first + _rate * (in - _second)), low = _second + _rate * band;
    _first = 2 * band - _first;
    _second = 2 * low - _second;
    return {band, low};
  }
  float _damping = 1, _rate = 0, _scale = 1, _first = 0, _second = 0;
};

// Smooths the jumps of a wave (PolyBLEP). Otherwise they cause aliasing, which is heard as whistling.
float PolyBlep(float phase, float step) {
  if (phase < step) return -(1 - phase / step) * (1 - phase / step);
  const float left = (1 - phase) / step;
  return left < 1 ? (1 - left) * (1 - left) : 0;
}

float WaveAt(Recipe::Wave wave, float phase, float step, uint32_t& seed) {
  switch (wave) {
    case Recipe::Wave::Sine:
      return std::sin(2 * kPi * phase);
    case Recipe::Wave::Triangle:
      return 1 - 4 * std::fabs(phase - 0.5f);
    case Recipe::Wave::Saw:
      return 2 * phase - 1 - PolyBlep(phase, step);
    case Recipe::Wave::Square:
      return (phase < 0.5f ? 1 : -1) + PolyBlep(phase, step) -
             PolyBlep(phase < 0.5f ? phase + 0.5f : phase - 0.5f, step);
    case Recipe::Wave::Noise:
      break;
  }
  seed = seed * 1664525 + 1013904223;
  return static_cast<float>(seed >> 8) / (1 << 23) - 1;
}

void Play(const Recipe::Layer& layer, uint32_t& seed, std::vector<float>& mix) {
  const size_t first = SamplesIn(layer.at), count = std::min(SamplesIn(layer.End()), mix.size()) - first;
  const float falling = std::pow(0.001f, kStep / std::max(layer.decay, kStep));
  Filter low, high, band;
  float phase = 0, ringPhase = 0, step = 0, left = 1, shake = 1;
  for (size_t i = 0; i < count; ++i) {
    const float time = static_cast<float>(i) * kStep;
    if (i % kBlock == 0) {
      const float share = time < layer.glide ? time / layer.glide : 1;
      step = std::min(SweepValueAt(layer.pitch, share) * kStep, 0.5f);
      if (layer.low.from > 0) low.Tune(SweepValueAt(layer.low, share), layer.resonance);
      if (layer.high.from > 0) high.Tune(SweepValueAt(layer.high, share), layer.resonance);
      if (layer.band.from > 0) band.Tune(SweepValueAt(layer.band, share), layer.resonance);
      shake = 1 - layer.shakeDepth * (0.5f - 0.5f * std::cos(2 * kPi * layer.shakeRate * time));
    }
    float bent = phase;
    if (layer.ringDepth > 0) {
      ringPhase += step * layer.ringRatio;
      ringPhase -= std::floor(ringPhase);
      bent += layer.ringDepth * left * std::sin(2 * kPi * ringPhase) / (2 * kPi);
      bent -= std::floor(bent);
    }
    float sample = WaveAt(layer.wave, bent, step, seed);
    phase += phase + step < 1 ? step : step - 1;
    if (layer.low.from > 0) sample = low.Low(sample);
    if (layer.high.from > 0) sample = high.High(sample);
    if (layer.band.from > 0) sample = band.Band(sample);
    if (time > layer.attack + layer.hold) left *= falling;
    sample *= left * shake * (time < layer.attack ? time / layer.attack : 1);
    mix[first + i] += layer.gain * (layer.drive > 0 ? std::tanh(sample * layer.drive) : sample);
  }
}

// Reverberation: four echoes that become duller, diffused by two all-pass filters.
void AddReverberation(std::vector<float>& mix, float seconds, float share) {
  std::vector<float> wet(mix.size());
  for (const size_t length : {1433, 1601, 1867, 2053}) {
    const float feedback = std::pow(0.001f, static_cast<float>(length) * kStep / seconds);
    std::vector<float> line(length);
    float dull = 0;
    for (size_t i = 0; i < mix.size(); ++i) {
      float& old = line[i % length];
      dull += (old - dull) * 0.45f;
      wet[i] += dull;
      old = mix[i] + dull * feedback;
    }
  }
  for (const size_t length : {347, 113}) {
    std::vector<float> line(length);
    for (size_t i = 0; i < wet.size(); ++i) {
      float& old = line[i % length];
      const float in = wet[i] + 0.6f * old;
      wet[i] = old - 0.6f * in;
      old = in;
    }
  }
  for (size_t i = 0; i < mix.size(); ++i) mix[i] += wet[i] * share / 2;
}

// Returns the time in seconds at which the sound and its reverberation have become inaudible. The reverberation is
// counted from the middle of a layer's decay, because the second half of the decay is too quiet to cause any. Silence
// at the end would only occupy a voice of the device.
float ReverberationEnd(const Recipe& recipe) {
  float last = 0;
  for (const Recipe::Layer& layer : recipe.layers) {
    last = std::max(last, layer.End() + std::max(recipe.roomSeconds * 0.7f - layer.decay / 2, 0.0f));
  }
  return last;
}

}  // namespace

Recipe Recipe::Take(int number) const {
  Recipe take = *this;
  take.takes = 1;
  take.seed += 101 * number;
  // Changes the pitch of each layer separately, by up to a semitone. If all layers changed by the same factor, players
  // would recognise the same sound at another speed.
  uint32_t randomState = take.seed;
  const auto randomFactor = [&](float most) { return 1 + most * WaveAt(Wave::Noise, 0, 0, randomState); };
  for (Layer& layer : take.layers) {
    const float tuning = randomFactor(0.05f);
    for (Sweep* sweep : {&layer.pitch, &layer.low, &layer.high, &layer.band})
      *sweep = {sweep->from * tuning, sweep->to * tuning};
    layer.gain *= randomFactor(0.15f);
  }
  return take;
}

float Recipe::Seconds() const {
  return loopSeconds > 0 ? loopSeconds : ReverberationEnd(*this);
}

std::vector<int16_t> Recipe::Make() const {
  const size_t length = std::max<size_t>(SamplesIn(Seconds()), 1);
  std::vector<float> mix(std::max(SamplesIn(ReverberationEnd(*this)), length));
  uint32_t noise = seed * 2654435761u;
  for (const Layer& layer : layers) Play(layer, noise, mix);
  if (roomSeconds > 0) AddReverberation(mix, roomSeconds, roomShare);
  for (size_t i = length; i < mix.size(); ++i) mix[i % length] += mix[i];

  float loudest = 1e-6f;
  for (size_t i = 0; i < length; ++i) loudest = std::max(loudest, std::fabs(mix[i]));
  std::vector<int16_t> samples(length);
  for (size_t i = 0; i < length; ++i) {
    // Fades out the last 200 samples, which avoids a click.
    const float end = loopSeconds > 0 ? 1 : std::min(static_cast<float>(length - i) / 200, 1.0f);
    samples[i] = static_cast<int16_t>(mix[i] / loudest * peak * end * 32767);
  }
  return samples;
}

}  // namespace engine
