#pragma once

#include <string_view>

// A player's actions in the lobby. Each returns its name for the report, or nothing if it was impossible.
namespace soak {

std::string_view DoSomething();  // a random action
std::string_view LeaveSquad();
// Puts on the owned item with this index, which loads its model, and after these loads the items on sale. Returns false
// after the last one.
bool TryOn(size_t number);

}  // namespace soak
