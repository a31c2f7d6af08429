#pragma once

#include <optional>
#include <vector>

#include "backend/battle/BattleSettings.h"
#include "backend/battle/BattleTime.h"
#include "backend/battle/ConnectedPlayer.h"
#include "backend/battle/fight/Fight.h"
#include "game/net/battle/RoomRecords.h"

namespace battle {
struct ChatMessageRequest;
}

namespace backend {

class AccountClient;

// A player's seat in a room. His state in the battle is the Fighter with the same actor number.
struct Member {
  uint8_t actor = 0;
  int user = 0;
  engine::Ref<ConnectedPlayer> player;  // null while he is disconnected
  // When the connection was last alive. After a disconnection, the player keeps his place in the room for a while.
  BattleTime lastOnline;
  bool isStalled = false;  // whether his client sends nothing about its bots, and so seems to hang

  bool IsInBattle() const { return player && player->hasGameState; }
  bool IsLoading() const { return player && !player->hasGameState; }
};

// One battle, from the first waiting player to the last one who sees the results. The room manages its members, sends
// messages and advances in fixed steps. Everything else belongs to its Fight.
class Room : public engine::Object, private BattleClients {
 public:
  enum class State : uint8_t { Waiting, Playing, Finished, Closed };
  // Matched: the matchmaker adds players who search for a battle. OnRequest: players join by the room's id. Hidden:
  // only the players for whom the room was opened can join, and no list shows it.
  enum class Access : uint8_t { Matched, OnRequest, Hidden };

  // The mode must be a playable one.
  Room(const battle::RoomProperties& properties, int durationMSec, Access access, const BattleSettings& settings,
       AccountClient& accountClient, BattleTime now);
  ~Room() override;

  const battle::RoomProperties& Properties() const { return _properties; }
  Access GetAccess() const { return _access; }
  State GetState() const { return _state; }
  RoomState ClientsState() const { return _state == State::Waiting ? RoomState::WaitingPlayer : RoomState::Play; }
  int StartTime() const;  // start of the battle in server time; 0 before the start
  // Returns whether the room's entry in the list of rooms has changed since the last call.
  bool TakeChange() { return std::exchange(_hasChanged, false); }

  // --- Members
  Member* FindUser(int user);
  bool HasPlayer(const ConnectedPlayer& player) const {
    return std::ranges::any_of(_members, [&](const Member& member) { return member.player == &player; });
  }
  int CountPlayers() const {
    return static_cast<int>(_members.size());
  }  // including disconnected players, without bots
  int CountPlayers(BattleTeam team) const { return _fight.CountPlayers(team); }

  // Returns the team that has places for `players` more players. Returns nothing if the room is full, or if the battle
  // began too long ago and `mayBeLate` is false.
  std::optional<BattleTeam> FindPlace(int players, bool mayBeLate = false) const;
  // Enter, Return and Watch send the response to the player. If Return or Watch returns false, it has sent nothing.
  void Enter(ConnectedPlayer& player, BattleTeam team);
  template <class Response>
  bool Return(ConnectedPlayer& player);  // gives the player back the place that he had in this room
  bool Watch(ConnectedPlayer& player);
  // The player gives up his place.
  void Leave(ConnectedPlayer& player);
  void RemoveUser(int user);  // removes the user's player or spectator

  // --- The battle
  Fight& GetFight() { return _fight; }
  // Handles an operation of a player in this room. Returns false for operations that rooms do not have. Throws
  // WireError for nonsense.
  bool Serve(ConnectedPlayer& player, const engine::OperationRequest& request, BattleTime now);
  void Tick(BattleTime now);

 private:
  void Start();
  void Open(const Member* first = nullptr);
  void Play();
  void Finish();
  // Returns the team whose players have all left, or None if only one player is left in a mode without teams. Returns
  // nothing if the battle can continue. In the matchmaker's rooms and in rooms with bots, it always can, because others
  // take the free places.
  std::optional<BattleTeam> FindDesertedTeam();
  void SendResultsOncePaid();
  void Close();
  void SetState(State state);
  void TickMembers();

  Member* FindActor(uint8_t actor);
  Member* FindMember(const ConnectedPlayer& player);
  uint8_t NextActor();
  void Remove(uint8_t actor);  // removes a player or a bot
  void Expel(const Member& member, Verdict foul);
  void Seat(ConnectedPlayer& player);
  static void Release(ConnectedPlayer& player);
  // Requests the player's current items from the accounts. They apply from his next spawn.
  void RefreshGear(ConnectedPlayer& player, const engine::Callback<>& then = {});
  // Sends the fighter's final results to the accounts. Later calls do nothing.
  void Settle(Fighter& fighter);
  void SendInterimReports();

  // Defined in RoomBots.cpp.
  bool HasBots() const;
  int PlayersLevel() const;  // average level of the players, without bots
  void FillWithBots();
  void MakeWayForPlayer(BattleTeam team);
  int CountBotsOf(const Member& member) const;
  const Member* ChooseOwner() const;
  void NoticeStalledOwners();
  void HandBotsOver();

  // Defined in RoomMessages.cpp.
  void SendGameState(ConnectedPlayer& player);
  void FillGameState(battle::GameStateForSpectatorRequestDataContract& state, const Fighter* receiver) const;
  void Chat(const ConnectedPlayer& player, const battle::ChatMessageRequest& line);
  void SendArrival(const Fighter& fighter);
  template <class Visit>
  void ForEachConnected(Visit visit) const;
  // Sends to all connected clients, even to those without the game state.
  void SendToRoom(const engine::EventData& event) const;
  // SendToAll, SendToOthers and SendToEach only reach clients that have received the game state.
  void SendToAll(const engine::EventData& event, battle::Delivery delivery = {}) override;
  void SendToOthers(uint8_t client, const engine::EventData& event, battle::Delivery delivery = {}) override;
  void SendToEach(const std::function<std::optional<engine::EventData>(uint8_t client)>& eventFor,
                  battle::Delivery delivery) override;
  void SendTo(uint8_t client, const engine::EventData& event) override;
  void Answer(uint8_t client, const engine::OperationResponse& response) override;

  const battle::RoomProperties _properties;
  const Access _access;
  const BattleSettings& _settings;
  AccountClient& _accountClient;
  Fight _fight;

  State _state = State::Waiting;
  BattleTime _now, _stateSince, _startTime, _interimReportsSent;
  bool _hasChanged = true;
  engine::EventData _results;  // the final results
  bool _hasSentResults = false;
  bool _hasHadTwoSides = false;
  int _unconfirmedReports = 0;            // number of final results that the accounts have not confirmed yet
  BotSkill _botSkill = BotSkill::Normal;  // chosen when the battle starts

  std::vector<Member> _members;
  std::vector<engine::Ref<ConnectedPlayer>> _spectators;
  uint8_t _lastActor = 0;
};

template <class Visit>
void Room::ForEachConnected(Visit visit) const {
  for (const Member& member : _members) {
    if (member.player) visit(*member.player);
  }
  for (const engine::Ref<ConnectedPlayer>& spectator : _spectators) {
    if (spectator) visit(*spectator);
  }
}

}  // namespace backend
