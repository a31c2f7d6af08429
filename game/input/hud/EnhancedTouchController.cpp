/*
 * Hands out the engine's touches only while a flag is set, which OnEnable and OnDisable switch,
 * and lets a console variable turn the mouse into a finger.
 */
#include "game/input/hud/EnhancedTouchController.h"

#include "engine/scene/FrameLoop.h"

using namespace engine;

std::span<const Touch> EnhancedTouchController::ActiveTouchesArray() const {
  // Callers can loop over the result without asking whether tracking is on, because it is then
  // simply empty.
  return _isTracking ? Devices::Touches() : std::span<const Touch>();
}

std::string EnhancedTouchController::ToString() const {
  return Format("[EnhancedTouchController] enabled={0}, activeTouches={1}", _isTracking, ActiveTouchesArray().size());
}

void EnhancedTouchController::OnCreate() {
  _touchControls.OnChanged.Add([](const bool& isOn) { Devices::UseMouseAsFinger(isOn); });
}

void EnhancedTouchController::OnEnable() {
  if (FrameLoop::IsQuitting()) return Log::Error("[EnhancedTouchController.OnEnable] App is quiting...");
  Log::Info("[EnhancedTouchController.OnEnable] Touch tracking has been enabled");
  _isTracking = true;
}

void EnhancedTouchController::OnDisable() {
  // Returns before the flag is cleared, so _isTracking keeps its value during shutdown.
  if (FrameLoop::IsQuitting()) return Log::Info("[EnhancedTouchController.OnDisable] App is quiting...");
  _isTracking = false;
  Log::Info("[EnhancedTouchController.OnDisable] Touch tracking has been disabled");
}
