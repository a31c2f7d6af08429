#pragma once

#include <string_view>

// What a player does in the lobby. Each answers how the report counts it, or nothing when it could not be done.
namespace soak {

std::string_view DoSomething();  // by lot
std::string_view LeaveSquad();
// Puts on the owned item of this number, so that its model is loaded, and then loads what he may buy; false after the
// last.
bool TryOn(size_t number);

}  // namespace soak
