/*
 * Rejects the warm-up, the equipment choice and the round, which the training does not have. Each
 * handler logs an error and leaves the current state alone, since it does not call the base class.
 */
#include "game/battle/modes/plain/TutorialGameMode.h"

#include "engine/base/Log.h"
#include "game/battle/modes/GameModeFactory.h"

static const GameModeFactory::Row<TutorialGameMode> tutorialRow(GameModeType::TUTORIAL);

// The name of the state completes the method name in the message: "Round" gives
// ProcessStartRoundEvent.
static void RefuseState(const char* state, int whenStateWillFinish) {
  engine::Log::Error(
      "[TutorialGameMode.ProcessStart{0}Event] This state isn't supported by game mode! GameModeType={1}, end={2}",
      state, GameModeType::TUTORIAL, whenStateWillFinish);
}

void TutorialGameMode::StartWarmup(int whenStateWillFinish) {
  RefuseState("Warmup", whenStateWillFinish);
}

void TutorialGameMode::StartEquipmentChoosing(int whenStateWillFinish, const battle::BaseGameModeStateEvent*) {
  RefuseState("EquipmentChoosing", whenStateWillFinish);
}

void TutorialGameMode::StartRound(int whenStateWillFinish, const battle::BaseGameModeStateEvent*) {
  RefuseState("Round", whenStateWillFinish);
}
