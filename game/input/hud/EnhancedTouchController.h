#pragma once

#include <span>

#include "engine/debug/Console.h"
#include "engine/input/Devices.h"
#include "game/core/singletons/SceneSingleton.h"

// This folder turns touches on the battle's on-screen controls into an input device.

// Gives the rest of the game the touches on the screen. They are tracked while this component is enabled.
class EnhancedTouchController : public SceneSingleton<EnhancedTouchController> {
 public:
  bool HasTouchscreen() const { return engine::Devices::HasTouchScreen(); }
  std::span<const engine::Touch> ActiveTouchesArray() const;

  std::string ToString() const;
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  bool _isTracking = false;
  // For testers: the mouse acts as a finger, and the game behaves as on a touch screen.
  engine::ConsoleVariable<bool> _touchControls{"TouchControls", false};
};
