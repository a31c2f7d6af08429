#pragma once

#include "game/net/battle/Messages.h"

// Requests about rooms, squads and chat. Operations without parameters have no record.
namespace battle {

// Asks the matchmaker for a room. Once it has found one, the server sends a JoinRoomResponse.
struct MatchMakerRequest {
  static constexpr OperationCode Code = OperationCode::MatchMaker;
  std::string Signature;      // issued by the web server
  int Expiry = 0;             // when the signature expires, in Unix seconds
  int GameLogicServerID = 0;  // the server that the client is connected to
  static void Describe(engine::ClassBuilder<MatchMakerRequest>& is);
};

struct MatchMakerDevRequest : MatchMakerRequest {
  static constexpr OperationCode Code = OperationCode::MatchMakerDev;
  int16_t MaxPlayers = 0;
  std::optional<int16_t> RoundTime;
  std::optional<uint8_t> WorldType;
  std::optional<bool> HiddenRoom;
  static void Describe(engine::ClassBuilder<MatchMakerDevRequest>& is);
};

// Sent by a squad's leader to start the search for a battle.
struct MakeSquadRequest {
  static constexpr OperationCode Code = OperationCode::MakeSquad;
  engine::Dictionary RoomSettings;  // the requested settings; sent without a table of their own, before the other keys
  std::string ServerLogic;          // host of the game-logic server
  std::string Signature;
  int SquadId = 0;  // the id on the social server
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<MakeSquadRequest>& is);
};

struct MakeCustomBattleSquadRequest : MakeSquadRequest {
  static constexpr OperationCode Code = OperationCode::MakeCustomBattleSquad;
  static void Describe(engine::ClassBuilder<MakeCustomBattleSquadRequest>& is);
};

struct JoinSquadRequest {
  static constexpr OperationCode Code = OperationCode::JoinSquad;
  std::string ServerLogic;
  int16_t UserLevel = 0;
  int GameId = -1;  // unused: the server finds the room by the squad
  int SquadId = 0;  // from SquadOperationResponse::BattleSquadID, which the leader has received
  static void Describe(engine::ClassBuilder<JoinSquadRequest>& is);
};

// Joins a certain room, without a signature.
struct JoinRoomRequest {
  static constexpr OperationCode Code = OperationCode::JoinRoom;
  std::string AuthKey;
  int16_t UserLevel = 0;
  std::string ServerLogic;
  int GameId = 0;
  static void Describe(engine::ClassBuilder<JoinRoomRequest>& is);
};

struct ReconnectRequest {
  static constexpr OperationCode Code = OperationCode::Reconnect;
  int GameId = 0;
  static void Describe(engine::ClassBuilder<ReconnectRequest>& is);
};

struct JoinRoomAsSpectatorRequest {
  static constexpr OperationCode Code = OperationCode::JoinRoomAsSpectator;
  int GameId = 0;
  static void Describe(engine::ClassBuilder<JoinRoomAsSpectatorRequest>& is);
};

struct GetUsersRoomIDRequest {
  static constexpr OperationCode Code = OperationCode::GetUsersRoomID;
  int UserID = 0;
  static void Describe(engine::ClassBuilder<GetUsersRoomIDRequest>& is);
};

struct ChatMessageRequest {
  static constexpr OperationCode Code = OperationCode::ChatMessage;
  std::string Message;
  uint8_t TargetActorNr = 0;  // 0: no particular player
  uint8_t Team = 0;           // 0: all teams
  static void Describe(engine::ClassBuilder<ChatMessageRequest>& is);
};

// The client reports that its own player cheats.
struct ClientCheatRequest {
  static constexpr OperationCode Code = OperationCode::ClientCheat;
  uint8_t CheatType = 0;
  static void Describe(engine::ClassBuilder<ClientCheatRequest>& is);
};

// Asks the server to forward an event to all clients in the room.
struct RaiseEventRequest {
  static constexpr OperationCode Code = OperationCode::RaiseEvent;
  engine::Table Data;
  EventCode RaisedCode{};
  static void Describe(engine::ClassBuilder<RaiseEventRequest>& is);
};

}  // namespace battle
