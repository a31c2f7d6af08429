/*
 * Restarts a tween from its beginning, even if it is already running.
 */
#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

#include "engine/ui/Tween.h"

using namespace engine;

ENGINE_DESCRIBE(BaseHUDObjectV2) {}

void BaseHUDObjectV2::Replay(Tween& tween) {
  tween.JumpTo(0);
  tween.PlayForward();
}
