/*
 * Registers the fields of aim targets and combat units with the engine.
 */
#include "game/battle/players/BaseCombatUnit.h"

ENGINE_DESCRIBE(AssistTarget) {
  is.Fields<&AssistTarget::BodyTargetType>();
}

ENGINE_DESCRIBE(BaseCombatUnit) {
  is.Fields<&BaseCombatUnit::_targetPoints>();
}
