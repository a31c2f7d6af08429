#pragma once

#include <algorithm>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "backend/ProcessStats.h"

namespace soak {

// The counts of one process over time.
class LeakCheck {
 public:
  void Add(double seconds, const backend::ProcessStats& stats);

  struct Trend {
    // The middle one of the slopes between two samples that lie close together. A map, a window or a weapon is loaded
    // once, and kept: that makes steps with rest between them, in which only a leak rises.
    double perMinute = 0;
    // What six of seven short stretches have risen by. A client is in its lobby for moments, in which its player fits a
    // part or opens a list: each makes a step, and a step in every moment looks like a slope to the middle one.
    double steadily = 0;
    // From the middle sample of the first half to that of the second.
    double betweenHalves = 0;
    int64_t last = 0;

    // Without what comes slowly and goes at once, as rooms do: that is a slope at most times, but leads nowhere.
    double Lasting() const { return std::min(perMinute, betweenHalves); }
  };
  // By count, of the samples from then on. None where they span less than a minute.
  std::map<std::string, Trend> TrendsSince(double seconds) const;
  // By count, what each longer pause between two samples has left behind: a client's battle.
  std::map<std::string, std::vector<double>> LeftByPausesSince(double seconds) const;
  std::string ToString() const;  // a line for each count, with its samples

 private:
  struct Sample {
    double seconds;
    int64_t count;
  };
  std::map<std::string, std::vector<Sample>> _samples;
};

}  // namespace soak
