#pragma once

#include <algorithm>

#include "backend/battle/fight/Fight.h"
#include "backend/battle/modes/ModeFlow.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/modes/ModeResponses.h"

namespace backend {

// Handles a request to a part of the mode. The part's method `serve` carries it out, fills the response and the event,
// and returns the result. The client that sent the request gets the response. If the request was for a bot, the
// response contains the bot's actor number. All other clients get the event. Consequences such as the end of a round
// follow in the next tick.
//
// The client may not know yet that the round has ended, that the fighter has died, or that another one was faster. Such
// a request is refused, but is not counted as an error.
template <class Request, class Response, class Event, class Part, class Result>
void ServeModeRequest(Part& part, const ModeFlow& flow, uint8_t client, const engine::OperationRequest& operation,
                      Result (Part::*serve)(Fighter&, const Request&, Response&, Event&), Result ifNobodyActs,
                      Grant* last = nullptr) {
  const auto request = battle::Decode<Request>(operation.parameters);
  std::optional<uint8_t> bot;
  Response response;
  if constexpr (requires { request.BotActorID; }) bot = response.BotActorID = request.BotActorID;
  Event event;
  Fight& fight = flow.GetFight();
  Fighter* const fighter = fight.FindActing(client, bot);
  if (fighter) fighter->LimitBroadcasts(fight.Now());
  response.Result = fighter ? (part.*serve)(*fighter, request, response, event) : ifNobodyActs;
  if (response.Result == Result::OK) {
    if (last) *last = {fighter->actor, fight.Now()};
    return fight.Clients().Confirm(client, response, event);
  }
  // When the battle last changed in a way that the client may not have known when it sent the request. The fighter has
  // died, the round has ended, or another fighter was faster. If `fighter` is null, the bot has changed clients.
  const int lastChangeAt = std::max(fighter ? flow.StoppedAt(*fighter) : fight.Now(),
                                    fighter && last && last->actor != fighter->actor ? last->at : 0);
  const bool isOvertaken = fight.Now() - lastChangeAt < BattleTime::kMaxEventDelayMSec;
  fight.Clients().Answer(
      client, battle::ResponseOf(response, isOvertaken ? battle::ReturnCode::Overtaken : battle::ReturnCode::Ok));
}

// The type of a GameModeUniqueOperation.
inline battle::GameModeUniqueOperationType KindOf(const engine::OperationRequest& operation) {
  return operation.parameters.Get<battle::GameModeUniqueOperationType>(battle::kUniqueOperationTypeKey);
}

}  // namespace backend
