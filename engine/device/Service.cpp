#include "engine/device/Service.h"

#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace engine {

namespace {

struct Deadline {
  double time;  // real seconds since the start
  Callback<> call;
};
std::vector<Deadline> deadlines;

// Runs in each frame while there are deadlines.
void WatchDeadlines() {
  std::vector<Deadline> due;
  std::erase_if(deadlines, [&](const Deadline& each) {
    const bool isDue = each.time <= Time::RealSinceStart();
    if (isDue) due.push_back(each);
    return isDue || !each.call;
  });
  if (!deadlines.empty()) TaskQueue::Post(&WatchDeadlines);
  for (const Deadline& each : due) Log::Guard("CallAfter", each.call);
}

}  // namespace

void CallAfter(double seconds, Callback<> call) {
  if (deadlines.empty()) TaskQueue::Post(&WatchDeadlines);
  deadlines.push_back({Time::RealSinceStart() + seconds, std::move(call)});
}

}  // namespace engine
