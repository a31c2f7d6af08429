#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "backend/Census.h"

namespace soak {

// The counts of one process over time.
class Growth {
 public:
  void Add(double seconds, const backend::Census& census);

  struct Trend {
    // The middle one of the slopes between two samples that lie close together. A map, a window or a weapon is loaded
    // once, and kept: that makes steps with rest between them, in which only a leak rises.
    double perMinute = 0;
    int64_t last = 0;
  };
  // By count, of the samples from then on. None where they span less than a minute.
  std::map<std::string, Trend> TrendsSince(double seconds) const;
  // By count, what each longer pause between two samples has left behind: a client's battle.
  std::map<std::string, std::vector<double>> LeftByPausesSince(double seconds) const;

 private:
  struct Sample {
    double seconds;
    int64_t count;
  };
  std::map<std::string, std::vector<Sample>> _samples;
};

}  // namespace soak
