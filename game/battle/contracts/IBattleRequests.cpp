/*
 * Builds the two kinds of movement request and hands them to Send, which encodes them.
 */
#include "game/battle/contracts/IBattleRequests.h"

#include "game/battle/config/BattleServerConfigsController.h"
#include "game/core/config/Configuration.h"
#include "game/net/battle/operations/FightOperations.h"

using namespace engine;

bool IBattleRequests::SendMove(const Vec3& position, const Vec3& rotation, int timeStamp) {
  battle::MoveRequest move{.Position = position, .Rotation = rotation, .Timestamp = timeStamp};
  // Must come before Send, which takes its own copy of the request.
  AddConnectionState(move);
  return Send(move);
}

bool IBattleRequests::SendMoveNew(const Vec3& position, const Vec3& rotation, uint8_t animState, uint8_t sequence) {
  const SimulationConfig* const config = BattleServerConfigsController::SimulationConfig();
  // Without the config there is no scale for quantising the position, so nothing is sent.
  if (!config) return false;
  // The pitch is scaled here, whereas callers of SendMove scale it themselves. Roll is dropped.
  const Vec3 angles{rotation.x * Configuration::ROT_X_QUANT_SCALE, rotation.y, 0};
  return Send(battle::MoveNewRequest{
      .Sequence = sequence, .Move = battle::MoveData::FromPose(position, angles, animState, config->PosQuantScale)});
}
