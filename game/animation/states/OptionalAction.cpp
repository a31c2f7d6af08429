/*
 * Keeps callbacks in the order in which they were added and calls them in that order. Empty
 * callbacks are dropped when added, so an action built from one has nothing to execute.
 */
#include "game/animation/states/OptionalAction.h"

#include <algorithm>

#include "engine/base/Log.h"

using namespace engine;

OptionalAction::OptionalAction(Callback<> handler, bool isOneShot) : isOneShot(isOneShot) {
  Modify(std::move(handler));
}

bool OptionalAction::CanExecute() const {
  return std::ranges::any_of(_handlers, [](const Callback<>& handler) { return static_cast<bool>(handler); });
}

void OptionalAction::Execute() {
  if (!CanExecute()) return Log::Error("cant execute this handler");
  // Iterates by index, because a handler may change the list.
  for (size_t i = 0; i < _handlers.size(); ++i) _handlers[i]();
  // The loop reads the size anew each time, so handlers added meanwhile were called too.
  if (isOneShot) _handlers.clear();
}

void OptionalAction::Modify(Callback<> handler) {
  if (handler) _handlers.push_back(std::move(handler));
}

OptionalAction& OptionalAction::operator+=(Callback<> handler) {
  Modify(std::move(handler));
  return *this;
}
