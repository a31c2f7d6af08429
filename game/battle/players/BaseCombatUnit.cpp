#include "game/battle/players/BaseCombatUnit.h"

ENGINE_DESCRIBE(AssistTarget) {
  is.Field("BodyTargetType", &AssistTarget::BodyTargetType);
}

ENGINE_DESCRIBE(BaseCombatUnit) {
  is.Field("_targetPoints", &BaseCombatUnit::_targetPoints);
}
