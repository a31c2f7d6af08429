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

// A player's seat in a room. All that he is in the battle is his Fighter, of the same actor number.
struct Member {
  uint8_t actor = 0;
  int user = 0;
  engine::Ref<ConnectedPlayer> player;  // null while he is lost
  std::optional<BattleTime> lostSince;  // his place is kept for a while
  bool isStalled = false;               // his bots have stopped, and nothing has been heard of him since

  bool IsInBattle() const { return player && player->hasGameState; }
  bool IsLoading() const { return player && !player->hasGameState; }
};

// One battle on its server, from the first player who waits for it to the last who has seen its result. It knows who is
// there, carries what they say and what they are told, and advances in fixed steps. All else is its Fight's.
class Room : public engine::Object, private BattleClients {
 public:
  enum class State : uint8_t { Waiting, Playing, Finished, Closed };
  // Who may come: those whom the matchmaker brings, only those who ask for this very room, or only its makers.
  enum class Access : uint8_t { Matched, OnRequest, Hidden };

  // The mode is one that is played.
  Room(const battle::RoomProperties& properties, int durationMSec, Access access, const BattleSettings& settings,
       AccountClient& accountClient, BattleTime now);
  ~Room() override;

  const battle::RoomProperties& Properties() const { return _properties; }
  Access GetAccess() const { return _access; }
  State GetState() const { return _state; }
  RoomState ClientsState() const { return _state == State::Waiting ? RoomState::WaitingPlayer : RoomState::Play; }
  int StartTime() const;  // of the play, on the server's clock; 0 before it
  // Whether its row in the list has changed since this was last asked.
  bool TakeChange() { return std::exchange(_hasChanged, false); }

  // --- Who is there
  Member* FindUser(int user);
  bool HasPlayer(const ConnectedPlayer& player) const {
    return std::ranges::any_of(_members, [&](const Member& member) { return member.player == &player; });
  }
  int CountPlayers() const { return static_cast<int>(_members.size()); }  // the lost ones too, but no bots
  int CountPlayers(BattleTeam team) const { return _fight.CountPlayers(team); }

  // The team for so many more; nothing when the room is full for them, or has played for too long and they may not be
  // late.
  std::optional<BattleTeam> FindPlace(int players, bool mayBeLate = false) const;
  // These answer the player, unless they are false.
  void Enter(ConnectedPlayer& player, BattleTeam team);
  template <class Response>
  bool Return(ConnectedPlayer& player);  // to the place that was kept for him
  bool Watch(ConnectedPlayer& player);
  // Whoever leaves gives up his place.
  void Leave(ConnectedPlayer& player);
  void RemoveUser(int user);  // player or spectator

  // --- The battle
  Fight& GetFight() { return _fight; }
  // An operation of a player of this room. False for one that rooms do not know; WireError for nonsense.
  bool Serve(ConnectedPlayer& player, const engine::OperationRequest& request, BattleTime now);
  void Tick(BattleTime now);

 private:
  void Start();
  void Open(const Member* first = nullptr);
  void Play();
  void Finish();
  // In a game of one's own nobody takes the places of those who leave.
  std::optional<BattleTeam> FindDesertedTeam();
  void SendResultsOncePaid();
  void Close();
  void SetState(State state);
  void TickMembers();

  Member* FindActor(uint8_t actor);
  Member* FindMember(const ConnectedPlayer& player);
  uint8_t NextActor();
  void Remove(uint8_t actor);  // a player or a bot
  void Expel(const Member& member, Verdict foul);
  void Seat(ConnectedPlayer& player);
  static void Release(ConnectedPlayer& player);
  // Asks the accounts anew what he owns; it counts from his next spawn.
  void RefreshGear(ConnectedPlayer& player, const engine::Callback<>& then = {});
  void Settle(Fighter& fighter);  // sends his ledger to the accounts, once
  void SendInterimReports();

  // In RoomBots.cpp.
  bool HasBots() const;
  int PlayersLevel() const;
  void FillWithBots();
  void MakeWayForPlayer(BattleTeam team);
  int CountBotsOf(const Member& member) const;
  const Member* ChooseOwner() const;
  void NoticeStalledOwners();
  void HandBotsOver();

  // In RoomMessages.cpp.
  void SendGameState(ConnectedPlayer& player);
  void FillGameState(battle::GameStateForSpectatorRequestDataContract& state, const Fighter* receiver) const;
  void Chat(const ConnectedPlayer& player, const battle::ChatMessageRequest& line);
  void SendArrival(const Fighter& fighter);
  template <class Visit>
  void ForEachConnected(Visit visit) const;
  // To all who are there, with or without the game state.
  void SendToRoom(const engine::EventData& event) const;
  // The fight's clients are those that have its state.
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
  engine::EventData _results;  // as they stood at the end
  bool _hasSentResults = false;
  bool _hasHadTwoSides = false;
  int _unpaid = 0;                        // ledgers on their way to the accounts
  BotSkill _botSkill = BotSkill::Normal;  // chosen at the start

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
