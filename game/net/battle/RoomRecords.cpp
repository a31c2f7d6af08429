/*
 * Maps room properties and the responses about rooms and squads to their wire keys. Optional keys
 * may be missing, in which case the field keeps its default. What a key list can't express is done
 * in ReadRest and WriteRest: reporting a response without room properties, and reaching the
 * squad's players inside a nested table. The key numbers are shared with the server, so changing
 * one breaks the exchange.
 */
#include "game/net/battle/RoomRecords.h"

#include "game/core/diagnostics/ExceptionAnalytic.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(GameParameterDataContract) {
  using Self = GameParameterDataContract;
  is.Table();
  // The one setting that must be present. The others are optional so that "not set by the server"
  // can be told from false or 0.
  is.Key<&Self::TRANSFORM_PER_SECOND>(53);
  is.OptionalKey<&Self::INTERPOLATION_MODE>(55);
  is.OptionalKey<&Self::ENABLE_JUMP>(56);
  is.OptionalKey<&Self::MOTOR_PREDICTION>(48);
  is.OptionalKey<&Self::MOTOR_PREDICTION_SMOOTH>(49);
  is.OptionalKey<&Self::ENABLE_WEAPON_AUTO_SWITCH>(66);
  is.OptionalKey<&Self::ENABLE_AUTOSHOT>(67);
  is.OptionalKey<&Self::ENABLE_TEAMMATE_COLLISION>(64);
  is.OptionalKey<&Self::ENABLE_ENEMY_COLLISION>(63);
  is.OptionalKey<&Self::ENABLE_CROUCH>(57);
  is.OptionalKey<&Self::MOVE_ROTATION_DATA_SEND_KOEF>(47);
  is.OptionalKey<&Self::Zoom_Sniper>(101);
  is.OptionalKey<&Self::Run_Delay>(100);
  is.OptionalKey<&Self::StunningTime>(107);
  is.OptionalKey<&Self::Camera_Walk_Shake>(104);
  is.OptionalKey<&Self::RESPAWN_SHIELD>(95);
  is.OptionalKey<&Self::RESPAWN_SHIELD_DEATHMATCH>(96);
  is.OptionalKey<&Self::DroppedWeaponPickRadiusInUnits>(105);
  is.OptionalKey<&Self::ENABLE_SIM_TICK>(108);
}

ENGINE_DESCRIBE(RoomProperties) {
  using Self = RoomProperties;
  is.Table();
  // The number is not limited to the known modes, so code that uses the mode has to check it.
  is.Key<&Self::GameMode>(ParameterKey::GameMode).TakesAnyNumber();
  is.Key<&Self::TimeLimit>(ParameterKey::TimeLimit);
  is.Key<&Self::FragLimit>(ParameterKey::FragLimit);
  is.Key<&Self::FriendlyFire>(ParameterKey::FriendlyFire);
  is.Key<&Self::UserLvlMin>(ParameterKey::LvlMin);
  is.Key<&Self::UserLvlMax>(ParameterKey::LvlMax);
  is.Key<&Self::MapSystemName>(ParameterKey::Map);
  is.Key<&Self::MaxPlayers>(ParameterKey::MaxUsers);
  is.Key<&Self::RoomID>(ParameterKey::GameId);
  // An absent AI mode leaves the field at None, meaning a room without AI.
  is.OptionalKey<&Self::AIMode>(ParameterKey::AIMode).TravelsAs<uint8_t>();
  is.OptionalKey<&Self::MmrMin>(101);
  is.OptionalKey<&Self::MmrMax>(102);
  is.OptionalKey<&Self::GameParam>(50);
}

ENGINE_DESCRIBE(JoinLobbyResponse) {
  is.OptionalKey<&JoinLobbyResponse::Available>(ParameterKey::Available);
}

ENGINE_DESCRIBE(JoinRoomResponse) {
  using Self = JoinRoomResponse;
  is.OptionalKey<&Self::AnalyticRoomId>(100);
  is.OptionalKey<&Self::ActorNr>(ParameterKey::ActorNr);
  is.OptionalKey<&Self::CurrentGameProperties>(ParameterKey::GameProperties);
  is.OptionalKey<&Self::RoomState>(ParameterKey::RoomState);
}

void JoinRoomResponse::ReadRest(const Dictionary& table) {
  // Missing room properties don't reject the response. They are reported, and the record is still
  // delivered with CurrentGameProperties empty, so users must test it.
  if (table.Has(ParameterKey::GameProperties)) return;
  ExceptionAnalytic::Instance().AddException("[JoinRoomResponse] data does not contain key {0}[{0:D}]",
                                             ParameterKey::GameProperties);
}

ENGINE_DESCRIBE(JoinRoomAsSpectatorResponse) {
  // The keys and the ReadRest check come from JoinRoomResponse; only the operation code differs.
  is.Base<JoinRoomResponse>();
}

ENGINE_DESCRIBE(ReconnectRoomResponse) {
  using Self = ReconnectRoomResponse;
  is.OptionalKey<&Self::AnalyticRoomId>(100);
  // Actor, properties and state have the plain keys 0, 1 and 2 here, while AnalyticRoomId keeps
  // the key 100 that it has in JoinRoomResponse.
  is.OptionalKey<&Self::ActorNr>(0);
  is.OptionalKey<&Self::CurrentGameProperties>(1);
  is.OptionalKey<&Self::RoomState>(2);
}

void ReconnectRoomResponse::ReadRest(const Dictionary&) {
  // Tests the field already read, so this check must run after the described keys.
  if (CurrentGameProperties) return;
  ExceptionAnalytic::Instance().AddException("[ReconnectRoomResponse] data does not contain CurrentGameProperties");
}

ENGINE_DESCRIBE(SquadOperationResponse) {
  is.OptionalKey<&SquadOperationResponse::BattleSquadID>(ParameterKey::SquadId);
  is.OptionalKey<&SquadOperationResponse::Data>(ParameterKey::Data);
}

ENGINE_DESCRIBE(JoinSquadResponse) {
  is.OptionalKey<&JoinSquadResponse::SquadId>(ParameterKey::SquadId);
  // Players is listed without a key because it lies one level down, under Actors in the Data
  // table. ReadRest and WriteRest handle it.
  is.Fields<&JoinSquadResponse::Players>();
}

void JoinSquadResponse::ReadRest(const Dictionary& table) {
  // If either level is missing, the list stays as it was, which is empty for a new record.
  Players = table.GetOr(ParameterKey::Data, Table()).GetOr(ParameterKey::Actors, Players);
}
void JoinSquadResponse::WriteRest(Dictionary& table) const {
  // An empty list writes no Data table at all, and ReadRest turns that back into an empty list.
  if (!Players.empty()) table.Set(ParameterKey::Data, Table{{ParameterKey::Actors, Players}});
}

ENGINE_DESCRIBE(GetUsersRoomIDResponse) {
  // A missing key leaves its field at 0.
  is.OptionalKey<&GetUsersRoomIDResponse::UserID>(0);
  is.OptionalKey<&GetUsersRoomIDResponse::RoomID>(1);
}

}  // namespace battle
