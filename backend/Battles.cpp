/*
 * Puts players into rooms and passes events between those who share one. A player brings a signed
 * admission made by Admit, or names a room; OnOperation takes him out of his old room, finds or
 * makes the new one, and Enter gives him an actor number there. All state is in the map of rooms,
 * each with its players by actor number. The room list reads the same map by reference and must be
 * told after each change. A lost connection keeps the player's place, and abandoned rooms are
 * cleared when the next operation arrives.
 */
#include "backend/Battles.h"

#include "backend/Documents.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "game/battle/modes/BattleServerConfigsController.h"
#include "game/profile/records/SettingRecords.h"

using namespace engine;
using namespace battle;
using Key = ParameterKey;

namespace backend {

namespace {

// Admit signs with this text and OnOperation reads with it, so both must use the same one.
constexpr const char* kAdmission = "Battle.MatchMaker";
// Keys inside the admission, written by Admit and read back for MatchMaker. kUntil holds seconds
// since 1970.
enum AdmissionKey : uint8_t { kMode = 1, kMap, kUntil };
constexpr double kMemory = 60;  // seconds for which players may come back to a room that all have lost

// Sent to clients in the answer to ServerConfig; nothing else here reads these values.
const SimulationConfig kSimulation{.TickIntervalMSec = 50,
                                   .PosQuantScale = 100,
                                   .InterpolatorRenderTimeOffsetMSec = 100,
                                   .InterpolatorSmoothPower = 1,
                                   .SendPosIntervalMSec = 50,
                                   .DispatchIncomingCommandsIntervalMSec = 16,
                                   .SendOutgoingCommandsIntervalMSec = 50,
                                   .PacketLossCalcIntervalMSec = 1000,
                                   .DelayedPacketCalcIntervalMSec = 1000,
                                   .DelayedPacketDelayLimit = 200,
                                   .DelayedPacketMaxRTT = 500,
                                   .DelayedPacketMinPacketsCountPerInterval = 5};

// For answers that carry a record. The lambda of nearly the same name in OnOperation sends only a
// return code.
void Answer(ServerClient& client, OperationCode code, const auto& response) {
  client.Send(OperationResponse{.code = static_cast<uint8_t>(code), .parameters = WriteRecord(response)});
}

// Both of the ways to ask whether the server takes players.
void AnswerPing(ServerClient& client, const OperationRequest& request) {
  // Returns the code of the request, so that one function can serve both operations.
  client.Send(OperationResponse{.code = request.code, .parameters = WriteRecord(JoinLobbyResponse{.Available = true})});
}

}  // namespace

// "ROOMS" tells all rooms first, and then what changes.
class Battles::RoomList : public Application {
 public:
  // Keeps a reference to the rooms of its owner, so it sees every change without a copy and must
  // not outlive them.
  explicit RoomList(Accounts& accounts, const std::map<int, Room>& rooms)
      : Application(accounts, "ROOMS"), _rooms(rooms) {}

  // Call it after the map has changed, because the row is built from what the map holds at this
  // moment.
  void TellChange(int id) const {
    for (ServerClient* client : Clients()) Send(*client, EventCode::RoomListUpdate, {id});
  }

 protected:
  void OnOperation(ServerClient& client, Account&, const OperationRequest& request) override {
    if (static_cast<OperationCode>(request.code) != OperationCode::JoinLobby) {
      return client.Send(
          OperationResponse{.code = request.code, .returnCode = static_cast<int16_t>(ReturnCode::InvalidOperation)});
    }
    AnswerPing(client, request);
    std::vector<int> all;
    for (const auto& [id, room] : _rooms) all.push_back(id);
    Send(client, EventCode::RoomList, all);
  }

 private:
  // A room without a row is gone.
  void Send(ServerClient& client, EventCode code, const std::vector<int>& ids) const {
    Table rows;
    for (const int id : ids) {
      const auto room = _rooms.find(id);
      // When the last player leaves room 7, Leave erases it first and then reports 7, which
      // arrives here as an id with an empty value.
      rows.Set(Value(id), room == _rooms.end() ? Value() : Value(RowOf(room->second)));
    }
    client.Send(EventData{.code = static_cast<uint8_t>(code), .parameters = {{Key::Data, rows}}});
  }

  const std::map<int, Room>& _rooms;
};

Battles::Battles(Accounts& accounts)
    : Application(accounts, "BATTTLE"), _list(std::make_unique<RoomList>(accounts, _rooms)) {}
// Defined here and not in the class, because the unique_ptr needs the complete RoomList to delete
// it.
Battles::~Battles() = default;

void Battles::AddTo(Server& server) {
  // Enter takes a battle's start time from this server's clock, so AddTo has to come before any
  // player.
  _server = &server;
  Application::AddTo(server);
  _list->AddTo(server);
  server.applications["PING"].onOperation = &AnswerPing;
}

// The columns have no names, so their order and their types are the format: a new, moved or
// differently cast value changes what clients read.
Array Battles::RowOf(const Room& room) {
  const RoomProperties& is = room.properties;
  return {is.MapSystemName,
          is.UserLvlMin,
          is.UserLvlMax,
          is.GameMode,
          is.TimeLimit,
          is.FragLimit,
          static_cast<int16_t>(room.players.size()),
          is.MaxPlayers,
          is.FriendlyFire,
          false,  // a password
          room.startTime,
          room.state,
          static_cast<uint8_t>(is.AIMode)};
}

std::string Battles::Admit(Accounts& accounts, const Account& player, GameModeType mode, int map, int until) {
  return accounts.signatures.Sign(player.Id(), kAdmission, {{kMode, mode}, {kMap, map}, {kUntil, until}});
}

void Battles::OnOperation(ServerClient& client, Account& account, const OperationRequest& request) {
  // There is no timer for this. Clearing first also keeps the cases below from offering a
  // forgotten room.
  RemoveForgottenRooms();
  const auto answer = [&](ReturnCode code) {
    client.Send(OperationResponse{.code = request.code, .returnCode = static_cast<int16_t>(code)});
  };
  const Dictionary& parameters = request.parameters;
  switch (static_cast<OperationCode>(request.code)) {
    case OperationCode::ServerConfig:
      // No mode has rules of its own here.
      return client.Send(
          OperationResponse{.code = request.code,
                            .parameters = {{Key::GameModeConfigs, Dictionary(ValueType::Int32, ValueType::Dictionary)},
                                           {Key::SimulationConfig, WriteRecord(kSimulation)}}});
    case OperationCode::MatchMaker: {
      const auto admission =
          _accounts.signatures.Read(parameters.Get<std::string>(0), account.Id(), kAdmission).value_or(Dictionary());
      // An admission that cannot be read has become an empty dictionary, whose time counts as 0,
      // so it gets the same answer as an expired one. One that ends in the current second is still
      // accepted.
      if (admission.GetOr(kUntil, 0) < Time::UtcMilliseconds() / 1000) return answer(ReturnCode::SignatureInvalid);
      // Only after the check, so a refused admission costs nobody his present room. From here on
      // he is out of it, even if no new room can be made.
      Leave(account);
      Room* const room = FindRoom(admission.Get<GameModeType>(kMode), admission.Get<int>(kMap));
      // The client first gets this answer, and then the one for JoinRoom that Enter sends.
      answer(room ? ReturnCode::Ok : ReturnCode::CannotCreateRoom);
      if (room) Enter(client, account, *room);
      return;
    }
    case OperationCode::JoinRoom: {
      // Leaving comes first, so after a failed join he is in no room. If he was alone in the very
      // room he asks for, it is gone by the time of the search.
      Leave(account);
      const auto room = _rooms.find(parameters.Get<int>(Key::GameId));
      if (room == _rooms.end()) return answer(ReturnCode::RoomNotFound);
      if (IsFull(room->second)) return answer(ReturnCode::MaxPlayers);
      return Enter(client, account, room->second);
    }
    case OperationCode::Reconnect: {
      // His place and actor number have been kept since the connection was lost, so nothing
      // changes here; the client only gets the room's data again.
      const Room* const room = RoomOf(account);
      if (!room || room->properties.RoomID != parameters.Get<int>(Key::GameId)) {
        return answer(ReturnCode::CannotReconnect);
      }
      return Answer(client, OperationCode::Reconnect,
                    ReconnectRoomResponse{room->properties.RoomID, static_cast<uint8_t>(ActorOf(*room, account)),
                                          room->properties, room->state});
    }
    case OperationCode::ChatMessage:
      if (const Room* const room = RoomOf(account)) {
        // The actor number comes from the room and not from the request. The text goes to everyone
        // in the room, the sender included, with team and target just passed along. A player
        // without a room gets no reply.
        TellRoom(*room, EventCode::Chat,
                 {{Key::ActorNr, ActorOf(*room, account)},
                  {Key::Data, parameters.Get<std::string>(Key::Data)},
                  {Key::Team, parameters.GetOr<uint8_t>(Key::Team, 0)},
                  {Key::TargetActorNr, parameters.GetOr<uint8_t>(Key::TargetActorNr, 0)}});
      }
      return;
    case OperationCode::Leave:
      Leave(account);
      return answer(ReturnCode::Ok);
    case OperationCode::RefreshUserKits:
      return answer(ReturnCode::Ok);
    default:
      return answer(ReturnCode::InvalidOperation);
  }
}

// --- rooms

Battles::Room* Battles::FindRoom(GameModeType mode, int map) {
  const auto isWanted = [&](const RoomProperties& properties, const JSON_MapBase& its) {
    // NONE stands for any mode and 0 for any map.
    return (mode == GameModeType::NONE || properties.GameMode == mode) && (map == 0 || its.i == map);
  };
  const auto maps = FromJson<JSON_MAPS>(DocumentText("CRCD3")).d;
  // Ids only grow, so this finds the oldest suitable room that has a free place.
  for (auto& [id, room] : _rooms) {
    const auto its = std::ranges::find(maps, room.properties.MapSystemName, &JSON_MapBase::n);
    if (isWanted(room.properties, *its) && !IsFull(room)) return &room;
  }
  // Not earlier, because in the search above NONE still has to match every mode.
  if (mode == GameModeType::NONE) mode = GameModeType::TEAM_DEATHMATCH;
  const auto chosen = std::ranges::find_if(maps, [&](const JSON_MapBase& its) {
    // A map's m has one bit for each mode it supports: a mode of value 4 fits 6, which is 4 + 2,
    // but not 3, which is 2 + 1.
    return its.ena && (its.m & static_cast<int>(mode)) != 0 && (map == 0 || its.i == map);
  });
  if (chosen == maps.end()) return nullptr;
  Room& room = _rooms[++_lastRoom];
  room.properties = {.GameMode = mode,
                     .TimeLimit = 10,
                     .FragLimit = 50,
                     .UserLvlMax = 100,
                     .MapSystemName = chosen->n,
                     .MaxPlayers = 10,
                     .RoomID = _lastRoom};
  return &room;
}

void Battles::Enter(ServerClient& client, const Account& account, Room& room) {
  // Starts at 1, because ActorOf uses 0 for nobody. If 2 of the actors 1, 2 and 3 leaves, the next
  // is 4, so no present number is given twice. The caller has made sure that there is room and
  // that the player is in no other one.
  const int actor = room.players.empty() ? 1 : room.players.rbegin()->first + 1;
  room.players[actor] = account.Id();
  const int id = room.properties.RoomID;
  // Sent before the state changes: the newcomer first learns of the room as it was, and then gets
  // the update along with the others.
  Answer(client, OperationCode::JoinRoom, JoinRoomResponse{id, actor, room.properties, room.state});
  // Nobody else needs to come.
  if (room.state == RoomState::WaitingPlayer) {
    room.state = RoomState::Play;
    room.startTime = _server->TimeInMilliseconds();
    TellRoom(room, EventCode::RoomStateUpdated, {{Key::RoomState, room.state}});
  }
  _list->TellChange(id);
}

void Battles::Leave(const Account& account) {
  Room* const room = RoomOf(account);
  if (!room) return;
  // Copied now, because the room may be erased below and the pointer with it.
  const int id = room->properties.RoomID, actor = ActorOf(*room, account);
  room->players.erase(actor);
  // After the player is removed, so that he is not told himself, and before the room can go.
  TellRoom(*room, EventCode::Leave, {{Key::ActorNr, actor}});
  if (room->players.empty()) _rooms.erase(id);
  _list->TellChange(id);
}

// The connection is lost, the place is not.
void Battles::OnLeave(Account& account) {
  // Starts the time of kMemory, within which he can come back with Reconnect.
  if (Room* const room = RoomOf(account)) room->lastSeen = Time::RealSinceStart();
}

void Battles::RemoveForgottenRooms() {
  std::erase_if(_rooms, [&](const auto& entry) {
    const Room& room = entry.second;
    // Both conditions count: a room with somebody present stays however long ago a connection was
    // lost. If the last one was lost at second 100, an empty room is still kept at 160 and goes
    // after that.
    return Time::RealSinceStart() - room.lastSeen > kMemory &&
           std::ranges::none_of(room.players, [&](const auto& player) { return IsHere(player.second); });
  });
}

Battles::Room* Battles::RoomOf(const Account& account) {
  // A player is in one room at most, since MatchMaker and JoinRoom call Leave before Enter; so the
  // first match is the only one.
  for (auto& [id, room] : _rooms) {
    if (ActorOf(room, account) != 0) return &room;
  }
  return nullptr;
}

int Battles::ActorOf(const Room& room, const Account& account) {
  for (const auto& [actor, player] : room.players) {
    if (player == account.Id()) return actor;
  }
  // No actor has this number, so it tells RoomOf that the player is not in the room.
  return 0;
}

void Battles::TellRoom(const Room& room, EventCode code, const Dictionary& parameters) const {
  for (const auto& [actor, player] : room.players) {
    // Players whose connection is lost are still listed but have no client, so they miss the
    // event; Reconnect gives them the current state.
    Tell(player, {.code = static_cast<uint8_t>(code), .parameters = parameters});
  }
}

}  // namespace backend
