// Operations that this server does not support: changing weapon parts during a battle, and an older way to move. A
// client that waits for a response gets a refusal with the keys that identify its request.

#include "backend/battle/fight/Fight.h"
#include "game/net/battle/responses/WeaponResponses.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

using Refusal = std::optional<OperationResponse>;
using Refuser = Refusal (*)(const OperationRequest&);

template <class Response>
Refusal RefusePartChange(const OperationRequest& operation) {
  const auto request = ReadRecord<WeaponPartRequest>(operation.parameters);
  Response response;
  response.BotActorID = request.BotActorID;
  response.WeaponID = request.WpnID;
  response.WeaponPartType = request.WpnPartType;
  return ResponseOf(response, ReturnCode::InvalidOperation);
}

Refusal Unanswered(const OperationRequest&) {
  return std::nullopt;
}

constexpr std::pair<OperationCode, Refuser> kRefusers[] = {
    {OperationCode::AttachWeaponPart, &RefusePartChange<AttachWeaponPartResponse>},
    {OperationCode::DetachWeaponPart, &RefusePartChange<DetachWeaponPartResponse>},
    {OperationCode::Move, &Unanswered},
    {OperationCode::AnimateState, &Unanswered}};

}  // namespace

bool Fight::Refuse(uint8_t client, const OperationRequest& request) {
  for (const auto& [code, refuse] : kRefusers) {
    if (code != OperationCode{request.code}) continue;
    if (const Refusal refusal = refuse(request)) _clients.Answer(client, *refusal);
    return true;
  }
  return false;
}

}  // namespace backend
