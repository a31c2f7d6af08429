#pragma once

#include <algorithm>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "backend/ProcessStats.h"

namespace soak {

// Samples of one process's resource counts over time, and how fast they grow.
class LeakCheck {
 public:
  void Add(double seconds, const backend::ProcessStats& stats);

  struct Trend {
    // The growth per minute: the median over all pairs of samples that are close in time. The median ignores the single
    // steps that loading a map, window or weapon causes.
    double perMinute = 0;
    // The growth per minute that six of seven pairs of samples reach or exceed. If a player in the lobby often fits
    // parts or opens lists, this value stays low, although the median rises.
    double steadily = 0;
    // The growth per minute from the median of the first half of the samples to the median of the second half.
    double betweenHalves = 0;
    int64_t last = 0;

    // The growth rate without temporary growth. Some counts, such as that of rooms, rise slowly and drop suddenly:
    // their `perMinute` is high, but `betweenHalves` is not.
    double Lasting() const { return std::min(perMinute, betweenHalves); }
  };
  // The trend of each count since the time `seconds`. Empty if the samples span less than a minute.
  std::map<std::string, Trend> TrendsSince(double seconds) const;
  // Returns how much each count has grown in each long gap between two samples since the time `seconds`. Clients take
  // samples only in the lobby, so a long gap usually is a battle.
  std::map<std::string, std::vector<double>> GrowthInGapsSince(double seconds) const;
  std::string ToString() const;  // one line for each count, with its samples

 private:
  struct Sample {
    double seconds;
    int64_t count;
  };
  std::map<std::string, std::vector<Sample>> _samples;
};

}  // namespace soak
