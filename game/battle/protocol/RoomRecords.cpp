#include "game/battle/protocol/RoomRecords.h"

#include "game/core/diagnostics/ExceptionAnalytic.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(JoinLobbyResponse) {
  is.OptionalKey<&JoinLobbyResponse::Available>(ParameterKey::Available);
}
std::string JoinLobbyResponse::ToString() const {
  return Format("[JoinLobbyResponse] Available={0} ", Available);
}

ENGINE_DESCRIBE(JoinRoomResponse) {
  is.OptionalKey<&JoinRoomResponse::AnalyticRoomId>(100);
  is.OptionalKey<&JoinRoomResponse::ActorNr>(ParameterKey::ActorNr);
  is.OptionalKey<&JoinRoomResponse::CurrentGameProperties>(ParameterKey::GameProperties);
  is.OptionalKey<&JoinRoomResponse::RoomState>(ParameterKey::RoomState);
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
  is.OptionalKey<&ReconnectRoomResponse::AnalyticRoomId>(100);
  is.OptionalKey<&ReconnectRoomResponse::ActorNr>(0);
  is.OptionalKey<&ReconnectRoomResponse::CurrentGameProperties>(1);
  is.OptionalKey<&ReconnectRoomResponse::RoomState>(2);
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
  is.OptionalKey<&SquadOperationResponse::BattleSquadID>(ParameterKey::SquadId);
  is.OptionalKey<&SquadOperationResponse::Data>(ParameterKey::Data);
}
std::string SquadOperationResponse::ToString() const {
  return Format("[SquadOperationResponse] BattleSquadID = {0} ", BattleSquadID);
}

ENGINE_DESCRIBE(GetUsersRoomIDResponse) {
  is.Key<&GetUsersRoomIDResponse::UserID>(0);
  is.OptionalKey<&GetUsersRoomIDResponse::RoomID>(1);
}
std::string GetUsersRoomIDResponse::ToString() const {
  return Format("[GetUsersRoomIDResponse] UserID={0}, RoomID={1}", UserID, RoomID);
}

ENGINE_DESCRIBE(GameParameterDataContract) {
  using DC = GameParameterDataContract;
  is.Key<&DC::TRANSFORM_PER_SECOND>(53);
  is.OptionalKey<&DC::INTERPOLATION_MODE>(55);
  is.OptionalKey<&DC::ENABLE_JUMP>(56);
  is.OptionalKey<&DC::MOTOR_PREDICTION>(48);
  is.OptionalKey<&DC::MOTOR_PREDICTION_SMOOTH>(49);
  is.OptionalKey<&DC::ENABLE_WEAPON_AUTO_SWITCH>(66);
  is.OptionalKey<&DC::ENABLE_AUTOSHOT>(67);
  is.OptionalKey<&DC::ENABLE_TEAMMATE_COLLISION>(64);
  is.OptionalKey<&DC::ENABLE_ENEMY_COLLISION>(63);
  is.OptionalKey<&DC::ENABLE_CROUCH>(57);
  is.OptionalKey<&DC::MOVE_ROTATION_DATA_SEND_KOEF>(47);
  is.OptionalKey<&DC::Zoom_Sniper>(101);
  is.OptionalKey<&DC::Run_Delay>(100);
  is.OptionalKey<&DC::StunningTime>(107);
  is.OptionalKey<&DC::Camera_Walk_Shake>(104);
  is.OptionalKey<&DC::RESPAWN_SHIELD>(95);
  is.OptionalKey<&DC::RESPAWN_SHIELD_DEATHMATCH>(96);
  is.OptionalKey<&DC::DroppedWeaponPickRadiusInUnits>(105);
  is.OptionalKey<&DC::ENABLE_SIM_TICK>(108);
}

ENGINE_DESCRIBE(RoomProperties) {
  is.Key<&RoomProperties::GameMode>(ParameterKey::GameMode).TakesAnyNumber();
  is.Key<&RoomProperties::TimeLimit>(ParameterKey::TimeLimit);
  is.Key<&RoomProperties::FragLimit>(ParameterKey::FragLimit);
  is.Key<&RoomProperties::FriendlyFire>(ParameterKey::FriendlyFire);
  is.Key<&RoomProperties::UserLvlMin>(ParameterKey::LvlMin);
  is.Key<&RoomProperties::UserLvlMax>(ParameterKey::LvlMax);
  is.Key<&RoomProperties::MapSystemName>(ParameterKey::Map);
  is.Key<&RoomProperties::MaxPlayers>(ParameterKey::MaxUsers);
  is.Key<&RoomProperties::RoomID>(ParameterKey::GameId);
  is.OptionalKey<&RoomProperties::AIMode>(ParameterKey::AIMode).TravelsAs<uint8_t>();
  is.OptionalKey<&RoomProperties::MmrMin>(101);
  is.OptionalKey<&RoomProperties::MmrMax>(102);
  is.OptionalKey<&RoomProperties::GameParam>(50);
}

ENGINE_DESCRIBE(WorldStateEvent) {
  is.OptionalKey<&WorldStateEvent::WorldState>(76);
}

}  // namespace battle
