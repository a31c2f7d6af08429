/*
 * Describes the controller's two fields; "layers" drops its member's underscore.
 */
#include "game/animation/PoseStateMachineController.h"

ENGINE_DESCRIBE(PoseStateMachineController) {
  is.Field("layers", &PoseStateMachineController::_layers);
  is.Field("Parameters", &PoseStateMachineController::Parameters);
}
