#include "game/battle/bots/brain/OwnerControllers.h"

#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"

using namespace engine;

void MotionStateOwnerController::SetMotionState(MotionStateType state, bool value, const Task& task) {
  if (IsOwner(task)) _botCtrl.BotPlayer().SetPlayerMotionState(state, value, false);
}

bool MovementOwnerController::SetDestination(const Vec3& dest, const Task& task) {
  return IsOwner(task) && _botCtrl.BotCalculator().Agent().SetDestination(dest);
}

void MovementOwnerController::ResetDestination(const Task& task) {
  if (IsOwner(task)) _botCtrl.BotCalculator().ResetAgentDestination();
}

void SpeedOwnerController::UpdateSpeed(const Task& task, std::optional<float> speed) {
  if (IsOwner(task)) _botCtrl.UpdateSpeed(speed);
}

void SpeedOwnerController::ResetSpeed(const Task& task) {
  if (IsOwner(task)) _botCtrl.ResetSpeed();
}

void ZoomingOwnerController::ZoomingIn(const Task& task) {
  if (IsOwner(task)) _botCtrl.BotShotController().ProcessZoom(true);
}

void ZoomingOwnerController::ZoomingOut(const Task& task) {
  if (IsOwner(task)) _botCtrl.BotShotController().ProcessZoom(false);
}
