/*
 * Takes the input direction and the speed from the character motor and eases the visible body
 * toward this controller's own position.
 */
#include "game/battle/players/topdown/TopDownLocalPlayerMoveController.h"

#include "game/battle/control/motor/CharacterMotor.h"
#include "game/core/config/Configuration.h"
#include "game/core/utils/SmoothingFactor.h"

using namespace engine;

ENGINE_DESCRIBE(TopDownLocalPlayerMoveController) {
  is.Base<MoveController>();
}

Vec3 TopDownLocalPlayerMoveController::moveVector() const {
  return Motor().InputMoveDirection;
}

float TopDownLocalPlayerMoveController::motorSpeed() const {
  return Motor().Speed();
}

Vec3 TopDownLocalPlayerMoveController::BodyPosition(const Vec3&) {
  // The delayed position is ignored. With a factor of 0.25, a gap of 1 m shrinks to 0.75 m.
  return Lerp(Owner().Position(), GetPosition(), SmoothingFactor(Configuration::MotorPredictionSmooth));
}
