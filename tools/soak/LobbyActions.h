#pragma once

#include <string_view>

// A player's actions in the lobby. Each returns its name for the report, or nothing if it was impossible.
namespace soak {

std::string_view DoSomething();  // a random action
std::string_view LeaveSquad();
// Loads one more model per call: first those of the owned items, which the player puts on, then those of the items on
// sale. `number` counts the calls from 0. Returns false when there are no more.
bool TryOn(size_t number);

}  // namespace soak
