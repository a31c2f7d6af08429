#pragma once

#include "game/net/battle/Messages.h"

namespace battle {

// Base class of the server's responses to a fighter's actions. If a response has a bot's actor number, it is for that
// bot, which this client runs; otherwise for the player. Times are battle-server time in milliseconds.
struct ActionResponse {
  // The type whose fields a refusal contains. A response class with further fields in its refusals declares another
  // type.
  using Refusal = ActionResponse;
  // Whether the return code was Ok. Set by DecodeResponse.
  bool IsSuccessful = true;
  // Whether the action was refused only because another event came first, such as the fighter's death. Not an error.
  static bool IsSuperseded(const engine::OperationResponse& response);
  // Logs a refusal, unless the request was superseded. Called after the keys of the refusal have been read.
  void OnRefused(const engine::ClassInfo& type, const engine::OperationResponse& response) const;
  static void Describe(engine::ClassBuilder<ActionResponse>& is);
};

// Throws WireError if the response is damaged.
template <std::derived_from<ActionResponse> Record>
Record DecodeResponse(const engine::OperationResponse& response) {
  Record record;
  record.IsSuccessful = ReturnCode{response.returnCode} == ReturnCode::Ok;
  if (record.IsSuccessful) {
    engine::ReadRecord(response.parameters, engine::ClassOf<Record>(), &record);
  } else {
    typename Record::Refusal& refusal = record;
    engine::ReadRecord(response.parameters, engine::ClassOf<typename Record::Refusal>(), &refusal);
    record.OnRefused(engine::ClassOf<Record>(), response);
  }
  return record;
}

}  // namespace battle
