/*
 * Connects the general soldier control to the look and move controllers on the player's body. It
 * derives from them the values that the animation and the other players need: pitch, orientation,
 * movement direction and relative speed. It keeps no movement state of its own.
 */
#include "game/battle/players/topdown/TopDownLocalPlayerSoldierController.h"

#include "engine/render/Camera.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/players/topdown/TopDownLocalPlayerLookController.h"
#include "game/battle/players/topdown/TopDownLocalPlayerMoveController.h"
#include "game/core/config/Configuration.h"

using namespace engine;

// Both components are looked up once, here, so they must already be on the body. The methods below
// use them without a test.
TopDownLocalPlayerSoldierController::TopDownLocalPlayerSoldierController(IFirstLookBattlePlayer& localPlayer,
                                                                         const SoldierControlSettings& settings,
                                                                         const ShotAssistSetting& shotAssistSettings,
                                                                         IBattle& battle, SceneObject& calculator)
    : SoldierController(localPlayer, settings, shotAssistSettings, battle, calculator),
      _lookController(localPlayer.Body().GetComponent<TopDownLocalPlayerLookController>()),
      _ownMoveController(localPlayer.Body().GetComponent<TopDownLocalPlayerMoveController>()) {}

void TopDownLocalPlayerSoldierController::SetSoldierCamerasEnabled(bool, bool mainCamera) {
  MainCamera()->Owner().SetActive(mainCamera);
}

bool TopDownLocalPlayerSoldierController::DoesRunningEndCrouch() const {
  return !Configuration::IsCrouchingAllowedWhileMove;
}

// Other players see the fighter look where the camera looks.
Vec3 TopDownLocalPlayerSoldierController::Orientation() const {
  // The pitch comes from the camera container, the yaw from the body itself, and the roll is 0.
  return {NormalisedPitch(UpDownRotation()), _localPlayer->Body().LocalEulerAngles().y, 0};
}

Vec3 TopDownLocalPlayerSoldierController::moveVector() const {
  return _ownMoveController->moveVector();
}

float TopDownLocalPlayerSoldierController::normalizedSpeed() const {
  const float top = IsRunning() ? Settings().RunSpeed() : Settings().Speed();
  // At 3 m/s with a top speed of 6 m/s the result is 0.5. It is not capped at 1, and a top speed
  // of 0 gives 0 instead of a division by zero.
  return top > 0 ? _ownMoveController->motorSpeed() / top : 0;
}

float TopDownLocalPlayerSoldierController::UpDownRotation() const {
  // Euler angles can run up to 360, so the difference from 0 is taken to get a signed angle: 350
  // becomes -10, which is slightly up.
  return DeltaAngle(0, _lookController->cameraContainerRotation().EulerAngles().x);
}
