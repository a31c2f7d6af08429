#pragma once

#include <vector>

#include "engine/base/Callback.h"

// A list of callbacks. If `isOneShot` is true, Execute removes the callbacks after calling them.
class OptionalAction {
 public:
  OptionalAction() = default;
  OptionalAction(engine::Callback<> handler, bool isOneShot = false);

  bool CanExecute() const;
  // Logs an error if there are no handlers.
  void Execute();
  // Adds a handler, which is called after the existing ones.
  void Modify(engine::Callback<> handler);
  OptionalAction& operator+=(engine::Callback<> handler);

  bool isOneShot = false;

 private:
  std::vector<engine::Callback<>> _handlers;
};
