/*
 * Keeps a thinned history of counts under their names and turns it into growth rates that tell
 * lasting growth from single jumps. Add fills the history, and the other methods only read it.
 * Since Add drops a sample that comes too soon after the last one kept, the times in a history
 * rise strictly, which the search and the divisions in TrendsSince rely on.
 */
#include "tools/soak/LeakCheck.h"

#include <algorithm>
#include <span>

#include "engine/base/Format.h"

namespace soak {

namespace {

// Returns a quantile: the lowest 1 / `parts` of the values are below the result. With two parts it is the median.
double LowerQuantile(std::vector<double> values, int parts) {
  if (values.empty()) return 0;
  // With 20 values and 7 parts the index is 2, so two values sort before the result. `values` is a
  // copy, because nth_element reorders it.
  const auto least = values.begin() + values.size() / parts;
  std::ranges::nth_element(values, least);
  return *least;
}

}  // namespace

void LeakCheck::Add(double seconds, const backend::ProcessStats& stats) {
  constexpr double kIntervalSeconds = 3;
  for (const auto& [name, count] : stats.counts) {
    std::vector<Sample>& samples = _samples[name];
    if (samples.empty() || seconds >= samples.back().seconds + kIntervalSeconds) samples.push_back({seconds, count});
  }
}

std::map<std::string, LeakCheck::Trend> LeakCheck::TrendsSince(double seconds) const {
  constexpr size_t kMinSamples = 20;
  constexpr double kRestSeconds = 15, kStretchSeconds = 7;
  std::map<std::string, Trend> trends;
  for (const auto& [name, all] : _samples) {
    const std::span samples(std::ranges::lower_bound(all, seconds, {}, &Sample::seconds), all.end());
    if (samples.size() < kMinSamples || samples.back().seconds - samples.front().seconds < 60) continue;
    std::vector<double> slopesAtRest, slopesOfStretches;
    for (size_t i = 0; i < samples.size(); ++i) {
      for (const Sample& before : samples.first(i)) {
        const double passed = samples[i].seconds - before.seconds;
        if (passed > kRestSeconds) continue;
        // `passed` is at least the 3 s that Add keeps between samples, so it is never 0. A single
        // step of 1 counts as 20 per minute over 3 s, but only as 4 over 15 s.
        slopesAtRest.push_back(60 * (samples[i].count - before.count) / passed);
        if (passed >= kStretchSeconds) slopesOfStretches.push_back(slopesAtRest.back());
      }
    }
    const auto middleOf = [](std::span<const Sample> half, auto member) {
      std::vector<double> values;
      for (const Sample& sample : half) values.push_back(static_cast<double>(sample.*member));
      return LowerQuantile(std::move(values), 2);
    };
    // For an odd number the second half is the longer one: 21 samples give 10 and 11.
    const auto first = samples.first(samples.size() / 2), second = samples.subspan(samples.size() / 2);
    const auto between = [&](auto member) { return middleOf(second, member) - middleOf(first, member); };
    trends[name] = {.perMinute = LowerQuantile(slopesAtRest, 2),
                    .steadily = LowerQuantile(slopesOfStretches, 7),
                    .betweenHalves = 60 * between(&Sample::count) / between(&Sample::seconds),
                    .last = samples.back().count};
  }
  return trends;
}

std::string LeakCheck::ToString() const {
  std::string text;
  for (const auto& [name, samples] : _samples) {
    text += name;
    for (const Sample& sample : samples) text += engine::Format(" {0:F0}:{1}", sample.seconds, sample.count);
    text += '\n';
  }
  return text;
}

std::map<std::string, std::vector<double>> LeakCheck::GrowthInGapsSince(double seconds) const {
  constexpr double kPauseSeconds = 6;
  std::map<std::string, std::vector<double>> left;
  for (const auto& [name, samples] : _samples) {
    // Starts at 1, since a gap needs a sample before it. A count without long gaps gets no entry,
    // and a drop is stored as a negative growth.
    for (size_t i = 1; i < samples.size(); ++i) {
      const Sample &before = samples[i - 1], &after = samples[i];
      if (before.seconds >= seconds && after.seconds - before.seconds > kPauseSeconds)
        left[name].push_back(static_cast<double>(after.count - before.count));
    }
  }
  return left;
}

}  // namespace soak
