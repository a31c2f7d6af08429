#pragma once

#include "engine/base/Event.h"
#include "engine/net/Peer.h"
#include "engine/wire/Record.h"

// Events of a server whose records name the code that they travel under:
//
//   struct EvLeave : EventBase {
//     static constexpr OperationCode Code = OperationCode::Leave;
//     ...
//
// The client hands a message to the listener's event of its record, the server makes the message from the record.

// False when the message is another one. Nothing is decoded when nobody listens.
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
