#include "game/battle/protocol/RoomRecords.h"

#include "game/core/diagnostics/ExceptionAnalytic.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(JoinLobbyResponse) {
  is.OptionalKey(ParameterKey::Available, "Available", &JoinLobbyResponse::Available);
}
std::string JoinLobbyResponse::ToString() const {
  return Format("[JoinLobbyResponse] Available={0} ", Available);
}

ENGINE_DESCRIBE(JoinRoomResponse) {
  is.OptionalKey(100, "AnalyticRoomId", &JoinRoomResponse::AnalyticRoomId);
  is.OptionalKey(ParameterKey::ActorNr, "ActorNr", &JoinRoomResponse::ActorNr);
  is.OptionalKey(ParameterKey::GameProperties, "CurrentGameProperties", &JoinRoomResponse::CurrentGameProperties);
  is.OptionalKey(ParameterKey::RoomState, "RoomState", &JoinRoomResponse::RoomState);
}
void JoinRoomResponse::ReadRest(const Dictionary& table) {
  if (table.Has(ParameterKey::GameProperties)) return;
  ExceptionAnalytic::Instance().AddException("[JoinRoomResponse] data does not contain key {0}[{0:D}]",
                                             ParameterKey::GameProperties);
}
std::string JoinRoomResponse::ToString() const {
  return Format("[JoinRoomResponse] ActorNr: {0} RoomState:{1} AnalyticRoomId:{2} CurrentGameProperties: {3}", ActorNr,
                RoomState, AnalyticRoomId, CurrentGameProperties);
}

ENGINE_DESCRIBE(ReconnectRoomResponse) {
  is.OptionalKey(100, "AnalyticRoomId", &ReconnectRoomResponse::AnalyticRoomId);
  is.OptionalKey(0, "ActorNr", &ReconnectRoomResponse::ActorNr);
  is.OptionalKey(1, "CurrentGameProperties", &ReconnectRoomResponse::CurrentGameProperties);
  is.OptionalKey(2, "RoomState", &ReconnectRoomResponse::RoomState);
}
void ReconnectRoomResponse::ReadRest(const Dictionary& table) {
  if (table.Has(1)) return;
  ExceptionAnalytic::Instance().AddException("[ReconnectRoomResponse] data does not contain CurrentGameProperties");
}
std::string ReconnectRoomResponse::ToString() const {
  return Format("[ReconnectRoomResponse] ActorNr={0}, RoomState={1}, CurrentGameProperties={2}", ActorNr, RoomState,
                CurrentGameProperties);
}

ENGINE_DESCRIBE(SquadOperationResponse) {
  is.OptionalKey(ParameterKey::SquadId, "BattleSquadID", &SquadOperationResponse::BattleSquadID);
  is.OptionalKey(ParameterKey::Data, "Data", &SquadOperationResponse::Data);
}
std::string SquadOperationResponse::ToString() const {
  return Format("[SquadOperationResponse] BattleSquadID = {0} ", BattleSquadID);
}

ENGINE_DESCRIBE(GetUsersRoomIDResponse) {
  is.Key(0, "UserID", &GetUsersRoomIDResponse::UserID);
  is.OptionalKey(1, "RoomID", &GetUsersRoomIDResponse::RoomID);
}
std::string GetUsersRoomIDResponse::ToString() const {
  return Format("[GetUsersRoomIDResponse] UserID={0}, RoomID={1}", UserID, RoomID);
}

ENGINE_DESCRIBE(GameParameterDataContract) {
  using DC = GameParameterDataContract;
  is.Key(53, "TRANSFORM_PER_SECOND", &DC::TRANSFORM_PER_SECOND);
  is.OptionalKey(55, "INTERPOLATION_MODE", &DC::INTERPOLATION_MODE);
  is.OptionalKey(56, "ENABLE_JUMP", &DC::ENABLE_JUMP);
  is.OptionalKey(48, "MOTOR_PREDICTION", &DC::MOTOR_PREDICTION);
  is.OptionalKey(49, "MOTOR_PREDICTION_SMOOTH", &DC::MOTOR_PREDICTION_SMOOTH);
  is.OptionalKey(66, "ENABLE_WEAPON_AUTO_SWITCH", &DC::ENABLE_WEAPON_AUTO_SWITCH);
  is.OptionalKey(67, "ENABLE_AUTOSHOT", &DC::ENABLE_AUTOSHOT);
  is.OptionalKey(64, "ENABLE_TEAMMATE_COLLISION", &DC::ENABLE_TEAMMATE_COLLISION);
  is.OptionalKey(63, "ENABLE_ENEMY_COLLISION", &DC::ENABLE_ENEMY_COLLISION);
  is.OptionalKey(57, "ENABLE_CROUCH", &DC::ENABLE_CROUCH);
  is.OptionalKey(47, "MOVE_ROTATION_DATA_SEND_KOEF", &DC::MOVE_ROTATION_DATA_SEND_KOEF);
  is.OptionalKey(101, "Zoom_Sniper", &DC::Zoom_Sniper);
  is.OptionalKey(100, "Run_Delay", &DC::Run_Delay);
  is.OptionalKey(107, "StunningTime", &DC::StunningTime);
  is.OptionalKey(104, "Camera_Walk_Shake", &DC::Camera_Walk_Shake);
  is.OptionalKey(95, "RESPAWN_SHIELD", &DC::RESPAWN_SHIELD);
  is.OptionalKey(96, "RESPAWN_SHIELD_DEATHMATCH", &DC::RESPAWN_SHIELD_DEATHMATCH);
  is.OptionalKey(105, "DroppedWeaponPickRadiusInUnits", &DC::DroppedWeaponPickRadiusInUnits);
  is.OptionalKey(108, "ENABLE_SIM_TICK", &DC::ENABLE_SIM_TICK);
}

ENGINE_DESCRIBE(RoomProperties) {
  is.Key(ParameterKey::GameMode, "GameMode", &RoomProperties::GameMode).TakesAnyNumber();
  is.Key(ParameterKey::TimeLimit, "TimeLimit", &RoomProperties::TimeLimit);
  is.Key(ParameterKey::FragLimit, "FragLimit", &RoomProperties::FragLimit);
  is.Key(ParameterKey::FriendlyFire, "FriendlyFire", &RoomProperties::FriendlyFire);
  is.Key(ParameterKey::LvlMin, "UserLvlMin", &RoomProperties::UserLvlMin);
  is.Key(ParameterKey::LvlMax, "UserLvlMax", &RoomProperties::UserLvlMax);
  is.Key(ParameterKey::Map, "MapSystemName", &RoomProperties::MapSystemName);
  is.Key(ParameterKey::MaxUsers, "MaxPlayers", &RoomProperties::MaxPlayers);
  is.Key(ParameterKey::GameId, "RoomID", &RoomProperties::RoomID);
  is.OptionalKey(ParameterKey::AIMode, "AIMode", &RoomProperties::AIMode).TravelsAs<uint8_t>();
  is.OptionalKey(101, "MmrMin", &RoomProperties::MmrMin);
  is.OptionalKey(102, "MmrMax", &RoomProperties::MmrMax);
  is.OptionalKey(50, "GameParam", &RoomProperties::GameParam);
}

ENGINE_DESCRIBE(WorldStateEvent) {
  is.OptionalKey(76, "WorldState", &WorldStateEvent::WorldState);
}

}  // namespace battle
