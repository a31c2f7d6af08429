#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/wire/Record.h"
#include "game/battle/protocol/BattleProtocol.h"
#include "game/core/types/GameModeType.h"

// What the battle server says about rooms: its answers to those who want to enter one, and what holds in a room.
namespace battle {

// Answer to JoinLobby: whether the server takes players.
struct JoinLobbyResponse {
  bool Available = false;
  std::string ToString() const;
  static void Describe(engine::ClassBuilder<JoinLobbyResponse>& is);
};

// Answer to JoinRoom, CreateRoom and JoinRoomAsSpectator.
struct JoinRoomResponse {
  int64_t AnalyticRoomId = 0;
  int ActorNr = 0;
  engine::Dictionary CurrentGameProperties;  // see RoomProperties
  ::RoomState RoomState = ::RoomState::None;
  std::string ToString() const;
  void ReadRest(const engine::Dictionary& table);
  static void Describe(engine::ClassBuilder<JoinRoomResponse>& is);
};

// Answer to Reconnect: the same under other keys.
struct ReconnectRoomResponse {
  int64_t AnalyticRoomId = 0;
  uint8_t ActorNr = 0;
  engine::Dictionary CurrentGameProperties;
  ::RoomState RoomState = ::RoomState::None;
  std::string ToString() const;
  void ReadRest(const engine::Dictionary& table);
  static void Describe(engine::ClassBuilder<ReconnectRoomResponse>& is);
};

// Answer to MakeSquad and MakeCustomBattleSquad.
struct SquadOperationResponse {
  int BattleSquadID = 0;
  engine::Dictionary Data;
  std::string ToString() const;
  static void Describe(engine::ClassBuilder<SquadOperationResponse>& is);
};

// Answer to GetUsersRoomID, also where the user is in no room.
struct GetUsersRoomIDResponse {
  int UserID = 0;
  int RoomID = 0;
  std::string ToString() const;
  static void Describe(engine::ClassBuilder<GetUsersRoomIDResponse>& is);
};

// Settings of the client that a room decides.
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

// A room as its server describes it to those inside.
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

// The battle goes on to another state.
struct WorldStateEvent {
  static constexpr EventCode Code = EventCode::WorldState;
  std::optional<WorldStateType> WorldState;
  static void Describe(engine::ClassBuilder<WorldStateEvent>& is);
};

}  // namespace battle
