/*
 * Holds the helpers for messages that don't depend on a record's type: masking values for the log,
 * merging tables, wrapping bytes and finding the acting player.
 */
#include "game/net/battle/Messages.h"

#include "engine/base/Log.h"

using namespace engine;

namespace battle {

Dictionary WithoutSecrets(Dictionary parameters) {
  for (const ParameterKey key : {ParameterKey::AuthKey, ParameterKey::Signature, ParameterKey::Password}) {
    const Value* value = parameters.Find(key);
    // A key that is absent stays absent, so the log still shows which of them were sent.
    if (value && value->Is<std::string>()) parameters.Set(key, "***");
  }
  return parameters;
}

OperationResponse WithoutSecrets(OperationResponse response) {
  constexpr uint8_t kMatchMakerSignatureKey = 0;
  const OperationCode code{response.code};
  // Key 0 is removed for these two operations only. Elsewhere it has other uses, such as the actor
  // number in ReconnectRoomResponse.
  if (code == OperationCode::MatchMaker || code == OperationCode::MatchMakerDev) {
    response.parameters.Remove(kMatchMakerSignatureKey);
  }
  response.parameters = WithoutSecrets(response.parameters);
  return response;
}

void LogSkipped(const WireError& error) {
  Log::Error("[BattleProtocol] An entry is left out: {0}", error.what());
}

void AddEntries(Dictionary& table, const Dictionary& entries) {
  // On a shared key, the value from `entries` wins.
  for (const auto& [key, value] : entries) table.Set(key, value);
}

Array ByteArray(std::span<const uint8_t> bytes) {
  return Array::Bytes({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

uint8_t ActorOf(const Table& table, const Dictionary& parameters) {
  constexpr uint8_t kActorIDKey = 97;
  // Presence decides, not the value: an actor 0 in `table` is returned without looking at
  // `parameters`.
  const std::optional<int> actor = table.GetOptional<int>(kActorIDKey);
  return static_cast<uint8_t>(actor ? *actor : parameters.Get<int>(ParameterKey::ActorNr));
}

}  // namespace battle
