#include "game/battle/bots/behaviour/MoveToPointAction_DEBUG.h"

#include <utility>

#include "game/battle/players/remote/ThirdLookBattlePlayer.h"

using namespace engine;

MoveToPointAction_DEBUG::TargetPointData* MoveToPointAction_DEBUG::Order() const {
  const auto found = UsersTargetPointData.find(Body().UserID());
  return found != UsersTargetPointData.end() && found->second.TargetPoint ? &found->second : nullptr;
}

// Sets the destination again, so that an interrupted walk continues.
void MoveToPointAction_DEBUG::OnEnter() {
  BaseMoveAction::OnEnter();
  if (TargetPointData* const order = Order()) order->ForceUpdateMoveDest = true;
}

TaskStatus MoveToPointAction_DEBUG::OnProcess(float deltaTime) {
  TargetPointData* const order = Order();
  if (!order) return Status::Success;
  if (std::exchange(order->ForceUpdateMoveDest, false)) SetMoveDestination(*order->TargetPoint, Ending::FaceOpenSide);
  const Status walk = ProcessMoveToDestination(deltaTime);
  walk == Status::Running ? UpdateLookDirection(*order->TargetPoint) : order->TargetPoint.reset();
  return walk;
}

std::string MoveToPointAction_DEBUG::Info() const {
  const std::string text = Format("{0}\nup to {1:F2} units", TypeName(), std::sqrt(sqrDistToDestFinish));
  const TargetPointData* const order = Order();
  return order ? Format("{0}\ncur dist = {1:F2}", text, Distance(*order->TargetPoint, Bot().GetPosition())) : text;
}

ENGINE_DESCRIBE(MoveToPointAction_DEBUG) {
  is.Base<BaseMoveAction>();
}
