#pragma once

#include "engine/base/Event.h"
#include "engine/net/Peer.h"
#include "engine/wire/Record.h"

// Helpers for server events whose records contain their event code:
//
//   struct EvLeave : EventBase {
//     static constexpr OperationCode Code = OperationCode::Leave;
//     ...
//
// The client decodes a message and raises the listener's event for its record; the server encodes the record as a
// message.

// Returns false if the message has another code. Decodes it only if the event has handlers.
template <class Record>
bool RaiseRecord(const engine::EventData& message, const engine::Event<const Record&>& event) {
  if (message.code != static_cast<uint8_t>(Record::Code)) return false;
  if (event.HasHandlers()) event(engine::ReadRecord<Record>(message.parameters));
  return true;
}

template <class Record>
engine::EventData MessageOf(const Record& record) {
  return {.code = static_cast<uint8_t>(Record::Code), .parameters = engine::WriteRecord(record)};
}
