#pragma once

#include "engine/net/Peer.h"
#include "engine/wire/Record.h"
#include "game/net/battle/BattleProtocol.h"

// Converts records to messages and back, for clients and servers.
//
//   const auto reload = Decode<ReloadWeaponRequest>(request.parameters);
//   client.Send(ResponseOf(ReloadWeaponResponse{.WeaponID = reload.WpnID}));
//   room.Broadcast(MessageOf(ReloadWeaponEvent{.ActorID = actor, .WeaponID = reload.WpnID}));
//
// A record has a code, `static constexpr EventCode Code`, and its described keys are the message's parameters. Records
// that differ from this declare one of these:
//   static constexpr bool TravelsAsData = true;     its keys are in a table under ParameterKey::Data
//   static ... Deserialize(const Dictionary&);      for messages of several forms; may return a derived record
//   Dictionary Serialize() const;
// An operation may add:
//   static constexpr Delivery SentAs = {...};
//   static constexpr bool IsLogged = true;          logged each time it is sent
namespace battle {

// Reads the record from the table under ParameterKey::Data. Without that table, returns a default record.
template <class Record>
Record DecodeData(const engine::Dictionary& parameters) {
  return parameters.GetOr(ParameterKey::Data, Record{});
}

// Throws WireError if `parameters` are not a valid record.
template <class Record>
auto Decode(const engine::Dictionary& parameters) {
  if constexpr (requires { Record::Deserialize(parameters); }) {
    return Record::Deserialize(parameters);
  } else if constexpr (requires { Record::TravelsAsData; }) {
    return DecodeData<Record>(parameters);
  } else {
    return engine::ReadRecord<Record>(parameters);
  }
}

// Converts a record to the parameters of its message. If the record has derived classes, pass the derived type itself,
// not a reference to its base.
template <class Record>
engine::Dictionary Encode(const Record& record) {
  if constexpr (requires { record.Serialize(); }) {
    return record.Serialize();
  } else if constexpr (requires { Record::TravelsAsData; }) {
    return {{ParameterKey::Data, record}};
  } else {
    return engine::WriteRecord(record);
  }
}

template <class Record>
requires std::same_as<decltype(Record::Code), const EventCode> engine::EventData MessageOf(const Record& record) {
  return {.code = static_cast<uint8_t>(Record::Code), .parameters = Encode(record)};
}

template <class Record>
requires std::same_as<decltype(Record::Code), const OperationCode> engine::OperationResponse ResponseOf(
    const Record& record, ReturnCode returnCode = ReturnCode::Ok) {
  return {.code = static_cast<uint8_t>(Record::Code),
          .returnCode = static_cast<int16_t>(returnCode),
          .parameters = Encode(record)};
}

// For the log: replaces session keys and signatures by "***".
engine::Dictionary WithoutSecrets(engine::Dictionary parameters);
engine::OperationResponse WithoutSecrets(engine::OperationResponse response);

// --- For records that read or write some keys themselves

void LogSkipped(const engine::WireError& error);
void AddEntries(engine::Dictionary& table, const engine::Dictionary& entries);
// For entries that may be skipped without rejecting the whole message: logs a damaged entry and returns nullopt.
template <class Record>
std::optional<Record> ReadOrSkip(const engine::Value& entry) {
  try {
    return entry.As<Record>();
  } catch (const engine::WireError& error) {
    LogSkipped(error);
    return std::nullopt;
  }
}
engine::Array ByteArray(std::span<const uint8_t> bytes);
// Returns the actor number of the player who acted. Some forms of an event have it in `table`, others in `parameters`.
uint8_t ActorOf(const engine::Table& table, const engine::Dictionary& parameters);

}  // namespace battle
