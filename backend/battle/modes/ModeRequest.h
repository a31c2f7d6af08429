#pragma once

#include <algorithm>

#include "backend/battle/fight/Fight.h"
#include "backend/battle/modes/ModeFlow.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/modes/ModeResponses.h"

namespace backend {

// How a part serves an operation of the mode: its method fills the answer and the event, and says how it went. Whoever
// has asked hears the answer, with the number of the bot for whom he did; all others hear the event. What follows from
// it comes with the next tick.
//
// A client asks for what is right as far as it knows. If the round's end, a death or another fighter has overtaken
// it, its refusal is no error.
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
  const int news = std::max(fighter ? flow.StoppedAt(*fighter) : fight.Now(),  // another client has this bot by now
                            fighter && last && last->actor != fighter->actor ? last->at : 0);
  const bool isOvertaken = fight.Now() - news < BattleTime::kMaxNewsDelayMSec;
  fight.Clients().Answer(
      client, battle::ResponseOf(response, isOvertaken ? battle::ReturnCode::Overtaken : battle::ReturnCode::Ok));
}

// The kind of an operation GameModeUniqueOperation.
inline battle::GameModeUniqueOperationType KindOf(const engine::OperationRequest& operation) {
  return operation.parameters.Get<battle::GameModeUniqueOperationType>(battle::kUniqueOperationTypeKey);
}

}  // namespace backend
