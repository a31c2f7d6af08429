#include "engine/device/Service.h"

#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace engine {

namespace {

struct Deadline {
  float time;  // when `call` is due, in seconds of frame time, which stops while the player is in another app
  Callback<> call;
};
std::vector<Deadline> deadlines;

// Makes the calls that are due. Runs in each frame while there are deadlines.
void WatchDeadlines() {
  std::vector<Deadline> due;
  std::erase_if(deadlines, [&](const Deadline& each) {
    const bool isDue = each.time <= Time::UnscaledNow();
    if (isDue) due.push_back(each);
    return isDue || !each.call;
  });
  if (!deadlines.empty()) TaskQueue::Post(&WatchDeadlines);
  for (const Deadline& each : due) Log::Guard("CallAfter", each.call);
}

}  // namespace

void CallAfter(double seconds, Callback<> call) {
  if (deadlines.empty()) TaskQueue::Post(&WatchDeadlines);
  deadlines.push_back({Time::UnscaledNow() + static_cast<float>(seconds), std::move(call)});
}

}  // namespace engine
