/*
 * Checks the rhythm of the gamepad's motors and the strengths passed to the device, using a fake
 * that records both.
 */
#include <gtest/gtest.h>

#include "engine/device/SystemActions.h"
#include "engine/input/Devices.h"
#include "engine/scene/FrameLoop.h"
#include "game/core/config/OptionsManager.h"
#include "game/platform/VibrationController.h"

using namespace engine;

namespace {

struct FeltVibration : Vibration {
  void Vibrate(int64_t, int strength) override { amplitudes.push_back(strength); }
  void SetGamepadMotors(float low, float) override { motor = low; }
  std::vector<int> amplitudes;
  float motor = 0;
};

}  // namespace

TEST(VibrationController, RumblesInBurstsUnlessItIsSwitchedOff) {
  FeltVibration& felt = Vibration::Install(std::make_unique<FeltVibration>());
  Devices::SimulateGamepad(true);
  FrameLoop::Step();
  VibrationController::Instance().Vibrate(1000, 300);
  FrameLoop::Run(0.15f);
  // The motor is read 0.15, 0.40, 0.65, 0.90 and 1.15 seconds after the call, which shows two
  // bursts, each followed by a pause.
  for (const float speed : {0.75f, 0.0f, 0.75f, 0.0f, 0.0f}) {
    EXPECT_EQ(felt.motor, speed);
    FrameLoop::Run(0.25f);
  }
  VibrationController::Instance().Vibrate(50, 0);
  FrameLoop::Run(0.1f);
  EXPECT_EQ(felt.motor, 0);

  OptionsManager::EnableVibration.Set(false);
  VibrationController::Instance().Vibrate(250, 250);
  EXPECT_EQ(felt.motor, 0);
  // The strength 300 is cut to 255 and 0 is raised to 1. The call after the option was switched
  // off adds no entry.
  EXPECT_EQ(felt.amplitudes, (std::vector{255, 1}));
  FrameLoop::Shutdown();
}
