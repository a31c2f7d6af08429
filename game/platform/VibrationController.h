#pragma once

#include <cstdint>

#include "game/core/singletons/SceneSingleton.h"

// Controls the gamepad's two motors. Their speeds are 0 to 1. A new pattern replaces the previous one; without a
// gamepad, all calls are ignored. Times are seconds of game time.
class Vibrator_Gamepad {
 public:
  void Vibrate(int64_t durationMSec);  // in strong pulses
  void RumbleConstant(float low, float high, float duration);
  void RumblePulse(float low, float high, float burstTime, float duration);
  void RumbleLinear(float lowStart, float lowEnd, float highStart, float highEnd, float duration);
  void StopRumble();
  void CustomUpdate();

 private:
  enum class RumblePattern { None, Constant, Pulse, Linear };
  bool Begin(RumblePattern pattern, float low, float high, float duration);

  RumblePattern _activeRumblePattern = RumblePattern::None;
  float _rumbleDuration = 0;  // game time at which the pattern ends
  float _pulseDuration = 0;   // game time at which the pulse next turns on or off
  float _lowA = 0, _highA = 0;
  float _lowStep = 0, _highStep = 0;  // change of `_lowA` and `_highA` per second
  float _rumbleStep = 0;              // length of a pulse, and of the pause after it
  bool _isMotorActive = false;
};

// Vibrates the device and the gamepad, unless the player has disabled vibration.
class VibrationController : public SceneSingleton<VibrationController> {
 public:
  static bool IsVibrationEnabledInGameSettings();

  void Vibrate(int64_t durationMSec, int amplitude);  // `amplitude`: 1 to 255
  // VibrateTick, VibrateDoubleClick and StopVibrationEngine do not affect the gamepad.
  void VibrateTick();
  void VibrateDoubleClick();
  void StopVibrationEngine();

  void OnFrame() override { _gamepadVibrationProxy.CustomUpdate(); }

 private:
  Vibrator_Gamepad _gamepadVibrationProxy;
};
