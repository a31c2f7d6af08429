/*
 * Maps the requests for finding, creating and joining rooms, for chat and for raised events to
 * their parameter keys. Most are plain lists of keys. MakeSquadRequest is the exception: its room
 * settings have no key of their own but lie in the same table as its other fields, so reading must
 * separate them and writing must merge them.
 */
#include "game/net/battle/operations/RoomOperations.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(MatchMakerRequest) {
  is.Key<&MatchMakerRequest::Signature>(0).Secret();
  is.Key<&MatchMakerRequest::Expiry>(1);
  is.Key<&MatchMakerRequest::GameLogicServerID>(10);
}

ENGINE_DESCRIBE(MatchMakerDevRequest) {
  using Self = MatchMakerDevRequest;
  // Adds keys from 20 up to the base's 0, 1 and 10.
  is.Base<MatchMakerRequest>();
  is.Key<&Self::MaxPlayers>(20);
  is.OptionalKey<&Self::RoundTime>(21);
  is.OptionalKey<&Self::WorldType>(22);
  is.OptionalKey<&Self::HiddenRoom>(23);
}

ENGINE_DESCRIBE(MakeSquadRequest) {
  using Self = MakeSquadRequest;
  is.Fields<&Self::RoomSettings>();
  is.Key<&Self::ServerLogic>(ParameterKey::ServerLogic);
  is.Key<&Self::Signature>(ParameterKey::Signature).Secret();
  is.Key<&Self::SquadId>(ParameterKey::SquadId);
}

void MakeSquadRequest::ReadRest(const Dictionary& table) {
  // Takes the whole table, then removes the request's own keys; what remains are the settings. A
  // setting must therefore not use one of those keys, or it is lost here.
  RoomSettings = table;
  for (const FieldInfo& field : ClassOf<MakeSquadRequest>().Fields()) RoomSettings.Remove(field.key);
}
void MakeSquadRequest::WriteRest(Dictionary& table) const {
  // On entry the table holds the request's own fields. The settings replace them, then the own
  // entries are added back.
  const Dictionary own = std::exchange(table, RoomSettings);
  AddEntries(table, own);
}

ENGINE_DESCRIBE(MakeCustomBattleSquadRequest) {
  // Adds no keys. ReadRest removes just the keys of MakeSquadRequest, so a key added here would
  // also show up in RoomSettings.
  is.Base<MakeSquadRequest>();
}

ENGINE_DESCRIBE(JoinSquadRequest) {
  using Self = JoinSquadRequest;
  is.Key<&Self::ServerLogic>(ParameterKey::ServerLogic);
  is.Key<&Self::UserLevel>(ParameterKey::UserLevel);
  is.Key<&Self::GameId>(ParameterKey::GameId);
  is.Key<&Self::SquadId>(ParameterKey::SquadId);
}

ENGINE_DESCRIBE(JoinRoomRequest) {
  using Self = JoinRoomRequest;
  is.Key<&Self::AuthKey>(ParameterKey::AuthKey).Secret();
  is.Key<&Self::UserLevel>(ParameterKey::UserLevel);
  is.Key<&Self::ServerLogic>(ParameterKey::ServerLogic);
  is.Key<&Self::GameId>(ParameterKey::GameId);
}

ENGINE_DESCRIBE(ReconnectRequest) {
  is.Key<&ReconnectRequest::GameId>(ParameterKey::GameId);
}

ENGINE_DESCRIBE(JoinRoomAsSpectatorRequest) {
  is.Key<&JoinRoomAsSpectatorRequest::GameId>(ParameterKey::GameId);
}

ENGINE_DESCRIBE(GetUsersRoomIDRequest) {
  is.Key<&GetUsersRoomIDRequest::UserID>(0);
}

ENGINE_DESCRIBE(ChatMessageRequest) {
  // Uses the same Data key as RaiseEventRequest, so the operation decides what the entry means.
  is.Key<&ChatMessageRequest::Message>(ParameterKey::Data).Secret();
  is.OptionalKey<&ChatMessageRequest::TargetActorNr>(ParameterKey::TargetActorNr);
  is.OptionalKey<&ChatMessageRequest::Team>(ParameterKey::Team);
}

ENGINE_DESCRIBE(ClientCheatRequest) {
  is.Key<&ClientCheatRequest::CheatType>(1);
}

ENGINE_DESCRIBE(RaiseEventRequest) {
  is.Key<&RaiseEventRequest::Data>(ParameterKey::Data);
  is.Key<&RaiseEventRequest::RaisedCode>(ParameterKey::Code);
}

}  // namespace battle
