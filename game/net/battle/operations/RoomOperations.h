#pragma once

#include "game/net/battle/Messages.h"

// What a client asks of a battle server to get into a room and to talk there. Operations without parameters have no
// record.
namespace battle {

// Asks for a room; the join follows unasked.
struct MatchMakerRequest {
  static constexpr OperationCode Code = OperationCode::MatchMaker;
  std::string Signature;      // as the web server issued it
  int Expiry = 0;             // of the signature, in Unix seconds
  int GameLogicServerID = 0;  // the one that the player is connected to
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

// A squad's leader opens its battle.
struct MakeSquadRequest {
  static constexpr OperationCode Code = OperationCode::MakeSquad;
  engine::Dictionary RoomSettings;  // the wishes for the room; they travel first, among the other keys
  std::string ServerLogic;          // the game-logic server's host
  std::string Signature;
  int SquadId = 0;  // as the social server knows it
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
  int GameId = -1;  // the squad knows its room
  int SquadId = 0;  // as the battle server answered it to the leader
  static void Describe(engine::ClassBuilder<JoinSquadRequest>& is);
};

// Into a known room, without a signature.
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
  uint8_t TargetActorNr = 0;  // 0: to nobody in particular
  uint8_t Team = 0;           // 0: to all
  static void Describe(engine::ClassBuilder<ChatMessageRequest>& is);
};

// The client reports its own fighter.
struct ClientCheatRequest {
  static constexpr OperationCode Code = OperationCode::ClientCheat;
  uint8_t CheatType = 0;
  static void Describe(engine::ClassBuilder<ClientCheatRequest>& is);
};

// Asks the server to pass an event on to the room.
struct RaiseEventRequest {
  static constexpr OperationCode Code = OperationCode::RaiseEvent;
  engine::Table Data;
  EventCode RaisedCode{};
  static void Describe(engine::ClassBuilder<RaiseEventRequest>& is);
};

}  // namespace battle
