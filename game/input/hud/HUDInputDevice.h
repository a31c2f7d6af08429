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

// The device that the battle's on-screen controls write into, and that the action maps read as they read a gamepad. Its
// layout is known from the program's start; it is there while any such control is enabled.
class HUDInputDevice {
 public:
  static engine::InputDevice& Get();
};
