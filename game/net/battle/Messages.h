#pragma once

#include "engine/net/Peer.h"
#include "engine/wire/Record.h"
#include "game/net/battle/BattleProtocol.h"

// From a record to the message that carries it, and back, for clients and servers alike.
//
//   const auto reload = Decode<ReloadWeaponRequest>(request.parameters);
//   client.Send(ResponseOf(ReloadWeaponResponse{.WeaponID = reload.WpnID}));
//   room.Broadcast(MessageOf(ReloadWeaponEvent{.ActorID = actor, .WeaponID = reload.WpnID}));
//
// A record names its code, `static constexpr EventCode Code`, and its described keys are the message's parameters. One
// that differs says so:
//   static constexpr bool TravelsAsData = true;     its keys stand in a table under ParameterKey::Data
//   static ... Deserialize(const Dictionary&);      it has several forms; may answer a pointer to a derived record
//   Dictionary Serialize() const;
// An operation may add:
//   static constexpr Delivery SentAs = {...};
//   static constexpr bool IsLogged = true;          each sending is written to the log
namespace battle {

// The record in the table under ParameterKey::Data. A message without that table has an empty one.
template <class Record>
Record DecodeData(const engine::Dictionary& parameters) {
  return parameters.GetOr(ParameterKey::Data, Record{});
}

// WireError for parameters that are no such record.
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

// Of a family of records, pass the derived one as what it is.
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

// For the log: keys and signatures that a server repeats read "***".
engine::Dictionary WithoutSecrets(engine::Dictionary parameters);
engine::OperationResponse WithoutSecrets(engine::OperationResponse response);

// --- For records that read or write some keys by hand

void LogSkipped(const engine::WireError& error);
void AddEntries(engine::Dictionary& table, const engine::Dictionary& entries);
// For an entry that must not cost its whole message: one that is damaged is nothing, and one line in the log.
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
// Who acts in an event that travels as a table: the table says it, or else the event's parameters.
uint8_t ActorOf(const engine::Table& table, const engine::Dictionary& parameters);

}  // namespace battle
