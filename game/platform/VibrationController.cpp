#include "game/platform/VibrationController.h"

#include "engine/base/Time.h"
#include "engine/device/SystemActions.h"
#include "engine/input/Devices.h"
#include "game/core/config/OptionsManager.h"

using namespace engine;

void Vibrator_Gamepad::Vibrate(int64_t durationMSec) {
  constexpr float kSpeed = 0.75f, kBurstSeconds = 0.25f;
  RumblePulse(kSpeed, kSpeed, kBurstSeconds, static_cast<float>(durationMSec) * 0.001f);
}

bool Vibrator_Gamepad::Begin(RumblePattern pattern, float low, float high, float duration) {
  if (!Devices::HasGamepad()) return false;
  _activeRumblePattern = pattern;
  _lowA = low;
  _highA = high;
  _rumbleDuration = Time::Now() + duration;
  return true;
}

void Vibrator_Gamepad::RumbleConstant(float low, float high, float duration) {
  Begin(RumblePattern::Constant, low, high, duration);
}

void Vibrator_Gamepad::RumblePulse(float low, float high, float burstTime, float duration) {
  if (!Begin(RumblePattern::Pulse, low, high, duration)) return;
  _rumbleStep = burstTime;
  _pulseDuration = Time::Now() + burstTime;
  _isMotorActive = true;
  Vibration::Get().SetGamepadMotors(low, high);
}

void Vibrator_Gamepad::RumbleLinear(float lowStart, float lowEnd, float highStart, float highEnd, float duration) {
  if (duration <= 0 || !Begin(RumblePattern::Linear, lowStart, highStart, duration)) return;
  _lowStep = (lowEnd - lowStart) / duration;
  _highStep = (highEnd - highStart) / duration;
}

void Vibrator_Gamepad::StopRumble() {
  _activeRumblePattern = RumblePattern::None;
  Vibration::Get().SetGamepadMotors(0, 0);
}

void Vibrator_Gamepad::CustomUpdate() {
  if (_activeRumblePattern == RumblePattern::None) return;
  if (Time::Now() > _rumbleDuration) return StopRumble();
  if (!Devices::HasGamepad()) return;

  if (_activeRumblePattern == RumblePattern::Pulse) {
    if (Time::Now() <= _pulseDuration) return;
    _isMotorActive = !_isMotorActive;
    _pulseDuration = Time::Now() + _rumbleStep;
    return Vibration::Get().SetGamepadMotors(_isMotorActive ? _lowA : 0, _isMotorActive ? _highA : 0);
  }
  Vibration::Get().SetGamepadMotors(_lowA, _highA);
  if (_activeRumblePattern == RumblePattern::Linear) {
    _lowA += _lowStep * Time::Delta();
    _highA += _highStep * Time::Delta();
  }
}

bool VibrationController::IsVibrationEnabledInGameSettings() {
  return OptionsManager::EnableVibration();
}

void VibrationController::Vibrate(int64_t durationMSec, int amplitude) {
  if (!IsVibrationEnabledInGameSettings()) return;
  Vibration::Get().Vibrate(durationMSec, Clamp(amplitude, 1, 255));
  _gamepadVibrationProxy.Vibrate(durationMSec);
}

void VibrationController::VibrateTick() {
  if (IsVibrationEnabledInGameSettings()) Vibration::Get().Tick();
}

void VibrationController::VibrateDoubleClick() {
  if (IsVibrationEnabledInGameSettings()) Vibration::Get().DoubleClick();
}

void VibrationController::StopVibrationEngine() {
  Vibration::Get().Stop();
}
