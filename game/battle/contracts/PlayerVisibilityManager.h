#pragma once

#include "engine/base/Event.h"

// Tells the battle's screens what the local player sees.
class PlayerVisibilityManager {
 public:
  // Whether the aim is being helped onto somebody.
  void SetAutoTarget(bool value) {
    if (std::exchange(_hasAutoTarget, value) != value) OnAutoAimTargetSetEvent(value);
  }
  engine::Event<bool> OnAutoAimTargetSetEvent;

 private:
  bool _hasAutoTarget = false;
};
