#pragma once

#include <vector>

#include "engine/base/Callback.h"

// A callback that is called each time, or only once.
class OptionalAction {
 public:
  OptionalAction() = default;
  OptionalAction(engine::Callback<> handler, bool isOneShot = false);

  bool CanExecute() const;
  // An error where there is nobody to call.
  void Execute();
  // The handler is called too, after the others.
  void Modify(engine::Callback<> handler);
  OptionalAction& operator+=(engine::Callback<> handler);

  bool isOneShot = false;

 private:
  std::vector<engine::Callback<>> _handlers;
};
