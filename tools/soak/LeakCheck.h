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
    // The median slope between neighbouring samples. Loading a map, window or weapon adds a step that stays; between
    // the steps only a leak rises.
    double perMinute = 0;
    // A lower bound of the slope: six of seven short stretches of samples rise at least this fast. In the lobby a
    // player may fit a part or open a list before each sample. Such steps raise the median slope, but not this one.
    double steadily = 0;
    // The slope from the middle sample of the first half to that of the second half.
    double betweenHalves = 0;
    int64_t last = 0;

    // The slope of a real leak. Counts that rise slowly and drop suddenly, such as those of rooms, have a median slope,
    // but do not rise in the long run.
    double Lasting() const { return std::min(perMinute, betweenHalves); }
  };
  // The trend of each count since the time `seconds`. Empty if the samples span less than a minute.
  std::map<std::string, Trend> TrendsSince(double seconds) const;
  // For each count, its growth during each longer gap between two samples since the time `seconds`. Clients take
  // samples only in the lobby, so a gap usually is a battle.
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
