#pragma once

#include <span>

#include "engine/debug/Console.h"
#include "engine/input/Devices.h"
#include "game/core/singletons/SceneSingleton.h"

// This folder turns fingers on the battle's screen into an input device.

// Where the game asks for the fingers on the screen. They are tracked while it is enabled.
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
  // For testers: the mouse plays a finger, and the game takes the screen for a touch screen.
  engine::ConsoleVariable<bool> _touchControls{"TouchControls", false};
};
