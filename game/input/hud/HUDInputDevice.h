#pragma once

#include "engine/input/InputDevice.h"

struct HUDInputDeviceState {
  static constexpr const char* Format = "CTSD";

  engine::Vec2 leftStick, rightStick;
  uint8_t fireButton, jumpButton, crouchButton, killstreakFirstButton, killstreakSecondButton, zoomButton,
      tacticalGrenadeButton, explosiveGrenadeButton, boosterButton, quickShotButton, plantBombButton, dropBombButton,
      pickupWeaponButton, sprintButton, weaponButton_1, weaponButton_2, weaponButton_3, weaponButton_4, weaponButton_5,
      weaponButton_6, reloadButton, placeTurretButton, changeWeaponButton, cancelZoomButton, hipFireButton,
      quickSwitchWeaponButton;
};

// The input device behind the battle's on-screen controls, which write their state into it. Action maps read it like a
// gamepad. Its layout is registered when the program starts; the device is connected while any of the controls is
// enabled.
class HUDInputDevice {
 public:
  static engine::InputDevice& Get();
};
