#include "game/animation/pose/PoseStateMachineController.h"

ENGINE_DESCRIBE(PoseStateMachineController) {
  is.Fields<&PoseStateMachineController::_layers, &PoseStateMachineController::Parameters>();
}
