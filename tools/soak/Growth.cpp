/*
 * Keeps thinned samples of a process's counts and derives from them how fast each count rises,
 * using medians so that single jumps weigh little.
 */
#include "tools/soak/Growth.h"

#include <algorithm>
#include <span>

namespace soak {

namespace {

// The values must not be empty. Of an even number it takes the upper middle: 3 of 1, 2, 3, 4.
double Median(std::vector<double> values) {
  const auto middle = values.begin() + values.size() / 2;
  std::ranges::nth_element(values, middle);
  return *middle;
}

}  // namespace

void Growth::Add(double seconds, const backend::Census& census) {
  constexpr double kInterval = 3;
  for (const auto& [name, count] : census.counts) {
    std::vector<Sample>& samples = _samples[name];
    // Calls must come in order of time, because TrendsSince searches by it.
    if (samples.empty() || seconds >= samples.back().seconds + kInterval) samples.push_back({seconds, count});
  }
}

std::map<std::string, Growth::Trend> Growth::TrendsSince(double seconds) const {
  constexpr size_t kFewest = 9;
  std::map<std::string, Trend> trends;
  for (const auto& [name, all] : _samples) {
    const std::span samples(std::ranges::lower_bound(all, seconds, {}, &Sample::seconds), all.end());
    if (samples.size() < kFewest || samples.back().seconds - samples.front().seconds < 60) continue;
    std::vector<double> slopes, first;
    for (size_t i = 0; i < samples.size(); ++i) {
      for (const Sample& before : samples.first(i)) {
        // From 500 to 530 within 15 seconds is 120 a minute.
        slopes.push_back(60 * (samples[i].count - before.count) / (samples[i].seconds - before.seconds));
      }
    }
    const size_t third = samples.size() / 3;
    for (const Sample& sample : samples.first(third)) first.push_back(sample.count);
    // Nine samples at least make each third three or more.
    const int64_t lowestAtLast = std::ranges::min(samples.last(third), {}, &Sample::count).count;
    trends[name] = {Median(slopes), lowestAtLast > Median(first), samples.back().count};
  }
  return trends;
}

}  // namespace soak
