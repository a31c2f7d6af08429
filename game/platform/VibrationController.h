#pragma once

#include <cstdint>

#include "game/core/singletons/SceneSingleton.h"

// Works the gamepad's two motors, whose speeds are 0..1. A pattern replaces the one before it; without a gamepad none
// begins. Times are seconds of game time.
class Vibrator_Gamepad {
 public:
  void Vibrate(int64_t durationMSec);  // in strong bursts
  void RumbleConstant(float low, float high, float duration);
  void RumblePulse(float low, float high, float burstTime, float duration);
  void RumbleLinear(float lowStart, float lowEnd, float highStart, float highEnd, float duration);
  void StopRumble();
  void CustomUpdate();

 private:
  enum class RumblePattern { None, Constant, Pulse, Linear };
  bool Begin(RumblePattern pattern, float low, float high, float duration);

  RumblePattern _activeRumblePattern = RumblePattern::None;
  float _rumbleDuration = 0;  // when it ends
  float _pulseDuration = 0;   // when the pulse next turns on or off
  float _lowA = 0, _highA = 0;
  float _lowStep = 0, _highStep = 0;  // a second
  float _rumbleStep = 0;              // of a burst, and of a pause
  bool _isMotorActive = false;
};

// Shakes the device and the gamepad, unless the player has switched that off.
class VibrationController : public SceneSingleton<VibrationController> {
 public:
  static bool IsVibrationEnabledInGameSettings();

  void Vibrate(int64_t durationMSec, int amplitude);  // 1..255
  // These three leave the gamepad alone.
  void VibrateTick();
  void VibrateDoubleClick();
  void StopVibrationEngine();

  void OnFrame() override { _gamepadVibrationProxy.CustomUpdate(); }

 private:
  Vibrator_Gamepad _gamepadVibrationProxy;
};
