#pragma once

#include "game/core/types/GameModeType.h"
#include "game/net/battle/Messages.h"

// A room's properties, and the battle server's responses to operations about rooms and squads.
namespace battle {

// Client settings that the server can set for each room.
struct GameParameterDataContract {
  int TRANSFORM_PER_SECOND = 0;
  std::optional<uint8_t> INTERPOLATION_MODE;
  std::optional<bool> ENABLE_JUMP;
  std::optional<int> MOTOR_PREDICTION;
  std::optional<float> MOTOR_PREDICTION_SMOOTH;
  std::optional<bool> ENABLE_WEAPON_AUTO_SWITCH, ENABLE_AUTOSHOT;
  std::optional<bool> ENABLE_TEAMMATE_COLLISION, ENABLE_ENEMY_COLLISION;
  std::optional<bool> ENABLE_CROUCH;
  std::optional<int> MOVE_ROTATION_DATA_SEND_KOEF;
  std::optional<float> Zoom_Sniper, Run_Delay;
  std::optional<int> StunningTime;
  std::optional<float> Camera_Walk_Shake;
  std::optional<int16_t> RESPAWN_SHIELD, RESPAWN_SHIELD_DEATHMATCH;
  std::optional<float> DroppedWeaponPickRadiusInUnits;
  std::optional<bool> ENABLE_SIM_TICK;
  static void Describe(engine::ClassBuilder<GameParameterDataContract>& is);
};

// A room's properties, sent to the players inside.
struct RoomProperties {
  GameModeType GameMode = GameModeType::NONE;
  int16_t TimeLimit = 0;
  int16_t FragLimit = 0;
  bool FriendlyFire = false;
  int16_t UserLvlMin = 0, UserLvlMax = 0;
  std::string MapSystemName;
  int16_t MaxPlayers = 0;
  int RoomID = 0;
  BattleAIMode AIMode = BattleAIMode::None;
  std::optional<float> MmrMin, MmrMax;  // matchmaking rating
  std::optional<GameParameterDataContract> GameParam;
  static void Describe(engine::ClassBuilder<RoomProperties>& is);
};

struct JoinLobbyResponse {
  static constexpr OperationCode Code = OperationCode::JoinLobby;
  bool Available = false;  // the server accepts players
  static void Describe(engine::ClassBuilder<JoinLobbyResponse>& is);
};

// Also sent without a JoinRoom request, when the matchmaker has found a room.
struct JoinRoomResponse {
  static constexpr OperationCode Code = OperationCode::JoinRoom;
  int64_t AnalyticRoomId = 0;
  int ActorNr = 0;
  std::optional<RoomProperties> CurrentGameProperties;
  ::RoomState RoomState = ::RoomState::None;
  void ReadRest(const engine::Dictionary& table);
  static void Describe(engine::ClassBuilder<JoinRoomResponse>& is);
};

struct JoinRoomAsSpectatorResponse : JoinRoomResponse {
  static constexpr OperationCode Code = OperationCode::JoinRoomAsSpectator;
  static void Describe(engine::ClassBuilder<JoinRoomAsSpectatorResponse>& is);
};

// Has the same fields as JoinRoomResponse, under other keys.
struct ReconnectRoomResponse {
  static constexpr OperationCode Code = OperationCode::Reconnect;
  int64_t AnalyticRoomId = 0;
  uint8_t ActorNr = 0;
  std::optional<RoomProperties> CurrentGameProperties;
  ::RoomState RoomState = ::RoomState::None;
  void ReadRest(const engine::Dictionary& table);
  static void Describe(engine::ClassBuilder<ReconnectRoomResponse>& is);
};

// Also the response to MakeCustomBattleSquad.
struct SquadOperationResponse {
  static constexpr OperationCode Code = OperationCode::MakeSquad;
  int BattleSquadID = 0;
  engine::Table Data;
  static void Describe(engine::ClassBuilder<SquadOperationResponse>& is);
};

struct JoinSquadResponse {
  static constexpr OperationCode Code = OperationCode::JoinSquad;
  int SquadId = 0;
  std::vector<engine::Dictionary> Players;  // the client only logs them
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<JoinSquadResponse>& is);
};

// If the server refuses the request, all keys may be missing.
struct GetUsersRoomIDResponse {
  static constexpr OperationCode Code = OperationCode::GetUsersRoomID;
  int UserID = 0;
  int RoomID = 0;
  static void Describe(engine::ClassBuilder<GetUsersRoomIDResponse>& is);
};

}  // namespace battle
