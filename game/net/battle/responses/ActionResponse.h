#pragma once

#include "game/net/battle/Messages.h"

namespace battle {

// The server's verdict on something that a fighter did. A bot's actor number in it says for which of this client's bots
// it is meant. Times are the server's, in milliseconds.
struct ActionResponse {
  // The part of the record that a refusal carries, too. The rest then keeps its defaults.
  using Refusal = ActionResponse;
  // Of a record that is read: the return code was Ok.
  bool IsSuccessful = true;
  // Something else was faster, such as a shot: that is no error.
  static bool IsSuperseded(const engine::OperationResponse& response);
  // Called once the keys of a refusal are read.
  void OnRefused(const engine::ClassInfo& type, const engine::OperationResponse& response) const;
  static void Describe(engine::ClassBuilder<ActionResponse>& is);
};

// WireError for an answer that is damaged.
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
