/*
 * Keeps a running total for the average, beside a bounded store of samples that is sorted in place
 * for the percentiles.
 */
#include "game/core/diagnostics/StatsDisplay.h"

#include <algorithm>

#include "engine/base/Math.h"

using namespace engine;

void FrameSamples::Add(float value) {
  constexpr size_t kMaxSamples = 7200;
  _total += value;
  ++_count;
  if (_samples.size() < kMaxSamples) {
    _samples.push_back(value);
    return;
  }
  _lastIndex = (_lastIndex + 1) % kMaxSamples;
  _samples[_lastIndex] = value;
}

int FrameSamples::Average() const {
  return _count == 0 ? 0 : RoundToInt(static_cast<float>(_total / _count));
}

float FrameSamples::Percentile(float share) const {
  // With 101 samples, a share of 0.95 gives index 95.
  return _samples.empty() ? 0 : _samples[RoundToInt((_samples.size() - 1) * share)];
}

void FrameSamples::Sort() {
  std::ranges::sort(_samples);
}
