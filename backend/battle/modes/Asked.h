#pragma once

#include "backend/battle/fight/Fight.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/modes/ModeResponses.h"

namespace backend {

// How a part serves an operation of the mode: its method fills the answer and the event, and says how it went. Whoever
// has asked hears the answer, with the number of the bot for whom he did; all others hear the event. What follows from
// it comes with the next tick.
template <class Request, class Response, class Event, class Part, class Result>
void ServeAsked(Part& part, Fight& fight, uint8_t client, const engine::OperationRequest& operation,
                Result (Part::*serve)(Fighter&, const Request&, Response&, Event&), Result ifNobodyActs) {
  const auto request = battle::Decode<Request>(operation.parameters);
  std::optional<uint8_t> bot;
  Response response;
  if constexpr (requires { request.BotActorID; }) bot = response.BotActorID = request.BotActorID;
  Event event;
  Fighter* const fighter = fight.FindActing(client, bot);
  if (fighter) fighter->CountLoudAct(fight.Now());
  response.Result = fighter ? (part.*serve)(*fighter, request, response, event) : ifNobodyActs;
  if (response.Result != Result::OK) return fight.GetAudience().Answer(client, battle::ResponseOf(response));
  fight.GetAudience().Confirm(client, response, event);
}

// The kind of an operation GameModeUniqueOperation.
inline battle::GameModeUniqueOperationType KindOf(const engine::OperationRequest& operation) {
  return operation.parameters.Get<battle::GameModeUniqueOperationType>(battle::kUniqueOperationTypeKey);
}

}  // namespace backend
