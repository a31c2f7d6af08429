/*
 * Describes the memory of HUDInputDeviceState to the input system and registers it as one device.
 * Each entry of the table ties a control's name to its kind and to the byte offset of a field. The
 * first call of Get does the registration, and the static at the end of the file makes sure that
 * there is such a call at startup.
 */
#include "game/input/hud/HUDInputDevice.h"

#include "engine/input/Input.h"

using namespace engine;

// Both statics are initialized on the first call, and later calls return the same device. A static
// initializer in another file may therefore call Get before `registered` below is set.
InputDevice& HUDInputDevice::Get() {
  using enum ControlKind;
  using S = HUDInputDeviceState;
  // Sizes and offsets come from the struct, so reordering its fields needs no change here, but a
  // new field needs its own entry. With a Vec2 of 8 bytes, the sticks start at 0 and 8, fireButton
  // is byte 16 and jumpButton byte 17.
  static const InputLayout layout{.name = "HUDInputDevice",
                                  .displayName = "HUD",
                                  .format = S::Format,
                                  .stateSize = sizeof(S),
                                  .controls = {
                                      {"MoveStick", Stick, offsetof(S, leftStick)},
                                      {"LookStick", Delta, offsetof(S, rightStick)},
                                      {"FireButton", Button, offsetof(S, fireButton)},
                                      {"JumpButton", Button, offsetof(S, jumpButton)},
                                      {"CrouchButton", Button, offsetof(S, crouchButton)},
                                      {"KillstreakFirst", Button, offsetof(S, killstreakFirstButton)},
                                      {"KillstreakSecond", Button, offsetof(S, killstreakSecondButton)},
                                      {"ZoomButton", Button, offsetof(S, zoomButton)},
                                      {"TacticalGrenadeButton", Button, offsetof(S, tacticalGrenadeButton)},
                                      {"ExplosiveGrenadeButton", Button, offsetof(S, explosiveGrenadeButton)},
                                      {"BoosterButton", Button, offsetof(S, boosterButton)},
                                      {"QuickShotButton", Button, offsetof(S, quickShotButton)},
                                      {"PlantBombButton", Button, offsetof(S, plantBombButton)},
                                      {"DropBombButton", Button, offsetof(S, dropBombButton)},
                                      {"PickupWeaponButton", Button, offsetof(S, pickupWeaponButton)},
                                      {"SprintButton", Button, offsetof(S, sprintButton)},
                                      {"WeaponButton_1", Button, offsetof(S, weaponButton_1)},
                                      {"WeaponButton_2", Button, offsetof(S, weaponButton_2)},
                                      {"WeaponButton_3", Button, offsetof(S, weaponButton_3)},
                                      {"WeaponButton_4", Button, offsetof(S, weaponButton_4)},
                                      {"WeaponButton_5", Button, offsetof(S, weaponButton_5)},
                                      {"WeaponButton_6", Button, offsetof(S, weaponButton_6)},
                                      {"ReloadButton", Button, offsetof(S, reloadButton)},
                                      {"PlaceTurretButton", Button, offsetof(S, placeTurretButton)},
                                      {"ChangeWeapon", Button, offsetof(S, changeWeaponButton)},
                                      {"CancelZoomButton", Button, offsetof(S, cancelZoomButton)},
                                      {"HipFireButton", Button, offsetof(S, hipFireButton)},
                                      {"QuickSwitchWeaponButton", Button, offsetof(S, quickSwitchWeaponButton)},
                                  }};
  // The layout is static too, so it remains valid after the registration returns.
  static InputDevice& device = Input::RegisterLayout(layout);
  return device;
}

// Nothing reads this variable; its initializer matters. Without it, the name "HUDInputDevice"
// would be unknown until some code calls Get.
[[maybe_unused]] static const InputDevice& registered = HUDInputDevice::Get();
