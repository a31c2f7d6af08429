// What no fight here has: grenades, killstreaks, battle units, weapons on the ground, and the older way to move. A
// client that waits for an answer gets its no, with the keys by which it finds what it has asked for.

#include "backend/battle/fight/Fight.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "game/net/battle/responses/UnitResponses.h"
#include "game/net/battle/responses/WeaponResponses.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

using Refusal = std::optional<OperationResponse>;
using Refuser = Refusal (*)(const OperationRequest&);

template <class Request, class Response, auto Asked, auto Repeated, auto Bot>
Refusal Repeating(const OperationRequest& operation) {
  const auto request = Decode<Request>(operation.parameters);
  Response response;
  response.*Repeated = request.*Asked;
  response.*Bot = request.BotActorID;
  return ResponseOf(response, ReturnCode::InvalidOperation);
}

template <class Response>
Refusal OfAPart(const OperationRequest& operation) {
  const auto request = ReadRecord<WeaponPartRequest>(operation.parameters);
  Response response;
  response.BotActorID = request.BotActorID;
  response.WeaponID = request.WpnID;
  response.WeaponPartType = request.WpnPartType;
  return ResponseOf(response, ReturnCode::InvalidOperation);
}

// A client reads these without their keys, so a bot's would hit his owner.
template <class Request>
Refusal ToPlayersOnly(const OperationRequest& operation) {
  if (Decode<Request>(operation.parameters).BotActorID) return std::nullopt;
  return OperationResponse{operation.code, static_cast<int16_t>(ReturnCode::InvalidOperation)};
}

Refusal Unanswered(const OperationRequest&) {
  return std::nullopt;
}

template <class Request, class Response>
constexpr Refuser kOfAGrenade =
    &Repeating<Request, Response, &Request::GrenadeSlotIndex, &Response::GrenadeSlotIndex, &Response::BotActorNr>;

constexpr std::pair<OperationCode, Refuser> kRefusers[] = {
    {OperationCode::LaunchGrenadeBattleUnit,
     kOfAGrenade<LaunchGrenadeBattleUnitRequest, LaunchGrenadeBattleUnitResponse>},
    {OperationCode::ThrowGrenadeBattleUnitThrowTrajectory,
     kOfAGrenade<ThrowGrenadeBattleUnitThrowTrajectoryRequest, ThrowGrenadeBattleUnitThrowTrajectoryResponse>},
    {OperationCode::LaunchRemoteExplosiveGrenadeBlow,
     kOfAGrenade<LaunchRemoteExplosiveGrenadeBlowRequest, LaunchRemoteExplosiveBattleUnitBlowResponse>},
    {OperationCode::LaunchKillstreak,
     &Repeating<LaunchKillstreakRequest, LaunchKillstreakResponse, &LaunchKillstreakRequest::Index,
                &LaunchKillstreakResponse::KillstreakSlotIndex, &LaunchKillstreakResponse::BotActorID>},
    {OperationCode::PickDroppedWeapon,
     &Repeating<PickDroppedWeaponRequest, PickDroppedWeaponResponse, &PickDroppedWeaponRequest::DropID,
                &PickDroppedWeaponResponse::DropID, &PickDroppedWeaponResponse::BotActorID>},
    {OperationCode::PickProvisionBattleUnit,
     &Repeating<PickProvisionBattleUnitRequest, PickProvisionBattleUnitResponse,
                &PickProvisionBattleUnitRequest::UnitID, &PickProvisionBattleUnitResponse::ProvisionBattleUnitID,
                &PickProvisionBattleUnitResponse::BotActorID>},
    {OperationCode::AttachWeaponPart, &OfAPart<AttachWeaponPartResponse>},
    {OperationCode::DetachWeaponPart, &OfAPart<DetachWeaponPartResponse>},
    {OperationCode::ActivateKillstreak, &ToPlayersOnly<ActivateKillstreakRequest>},
    {OperationCode::FinishKillstreak, &ToPlayersOnly<FinishKillstreakRequest>},
    {OperationCode::BattleUnitActivate, &ToPlayersOnly<BattleUnitActivateRequest>},
    {OperationCode::BattleUnitBlow, &ToPlayersOnly<BattleUnitBlowRequest>},
    {OperationCode::DropWeapon, &ToPlayersOnly<DropWeaponRequest>},
    {OperationCode::Move, &Unanswered},
    {OperationCode::AnimateState, &Unanswered},
    {OperationCode::SpecialShot, &Unanswered},
    {OperationCode::BattleUnitMove, &Unanswered},
    {OperationCode::BattleUnitShot, &Unanswered},
    {OperationCode::BattleUnitSpecialShot, &Unanswered},
    {OperationCode::BattleUnitUtilize, &Unanswered},
    {OperationCode::TakeSupplyCaseBattleUnitDrop, &Unanswered},
    {OperationCode::EnterDeathArea, &Unanswered}};

}  // namespace

bool Fight::Refuse(uint8_t client, const OperationRequest& request) {
  for (const auto& [code, refuse] : kRefusers) {
    if (code != OperationCode{request.code}) continue;
    if (const Refusal refusal = refuse(request)) _audience.Answer(client, *refusal);
    return true;
  }
  return false;
}

}  // namespace backend
