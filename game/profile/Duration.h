#pragma once

#include "engine/base/Time.h"

// A countdown in game time.
class Duration {
 public:
  explicit Duration(float secLeft) : _end(engine::Time::Now() + secLeft) {}

  float TotalSecLeft() const { return _end - engine::Time::Now(); }  // below 0 after the end
  bool IsFinished() const { return TotalSecLeft() <= 0; }

 private:
  float _end;
};
