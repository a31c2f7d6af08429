#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "backend/battle/BattleRules.h"
#include "backend/battle/BattleSettings.h"
#include "backend/battle/BattleTime.h"
#include "backend/battle/Guest.h"
#include "game/battle/protocol/MoveData.h"
#include "game/battle/protocol/RoomRecords.h"

namespace battle {
struct ScoreDataDataContract;
struct GameStateForSpectatorRequestDataContract;
struct ChatMessageRequest;
struct MoveNewRequest;
}  // namespace battle

namespace backend {

// One who fights in a room: a player or a bot.
struct Member {
  uint8_t actor = 0;  // his number in the room, from 1
  BattleTeam team = BattleTeam::None;
  battle::PlayerDataDataContract data;
  struct Score {
    int16_t kills = 0, deaths = 0, assists = 0;
    int points = 0;
  } score;
  std::optional<battle::MoveData> move;  // the last one

  engine::Ref<Guest> guest;             // a player's; null while he is lost
  std::optional<BattleTime> lostSince;  // his place is kept for a while
  uint8_t owner = 0;                    // a bot's: the actor whose client runs it; 0 while no player is there

  bool IsBot() const { return data.BotActorID.has_value(); }
};

// One battle on its server, from the first player who waits for it to the last who has seen its result. It knows who is
// there, tells them what happens, and advances in fixed steps; what differs between the modes, it asks its rules.
class Room : public engine::Object {
 public:
  enum class State : uint8_t { Waiting, Playing, Finished, Closed };
  // Who may come: those whom the matchmaker brings, only those who ask for this very room, or only its makers.
  enum class Access : uint8_t { Matched, OnRequest, Hidden };

  // The mode is one that is played.
  Room(const battle::RoomProperties& properties, Access access, const BattleSettings& settings, BattleTime now);
  ~Room() override;

  const battle::RoomProperties& Properties() const { return _properties; }
  Access GetAccess() const { return _access; }
  State GetState() const { return _state; }
  RoomState ClientsState() const { return _state == State::Waiting ? RoomState::WaitingPlayer : RoomState::Play; }
  int StartTime() const;  // of the play, on the server's clock; 0 before it
  // Whether its row in the list has changed since this was last asked.
  bool TakeChange() { return std::exchange(_hasChanged, false); }

  // --- Who is there
  const std::vector<Member>& Members() const { return _members; }
  Member* FindUser(int user);
  bool HasPlayer(const Guest& guest) { return FindGuest(guest) != nullptr; }
  int CountPlayers() const;  // the lost ones too, but no bots
  int CountPlayers(BattleTeam team) const;
  std::map<BattleTeam, int> teamScores;

  // The team for so many more; nothing when the room is full for them or has played for too long.
  std::optional<BattleTeam> FindPlace(int players) const;
  // These answer the guest, unless they are false.
  void Enter(Guest& guest, BattleTeam team);
  bool Return(Guest& guest);  // to the place that was kept for him
  bool Watch(Guest& guest);
  // Whoever leaves gives up his place.
  void Leave(Guest& guest);
  void RemoveUser(int user);

  // --- The battle
  // An operation of a guest of this room. False for one that rooms do not know; WireError for nonsense.
  bool Serve(Guest& guest, const engine::OperationRequest& request);
  void Tick(BattleTime now);

 private:
  void Start();
  void Finish();
  void Close();
  void SetState(State state);
  void TickMembers();

  Member* FindActor(uint8_t actor);
  Member* FindGuest(const Guest& guest);
  // Who acts in an operation: the guest's own fighter, or a bot that he runs. Null for any other.
  Member* FindActing(const Guest& guest, std::optional<uint8_t> bot);
  Member& Add(battle::PlayerDataDataContract data, BattleTeam team);
  void Remove(uint8_t actor);
  void Seat(Guest& guest);
  static void Release(Guest& guest);

  // In RoomBots.cpp.
  bool HasBots() const;
  void FillWithBots();
  void MakeWayForPlayer(BattleTeam team);
  void HandBotsOver();
  uint8_t ChooseOwner() const;

  // In RoomMessages.cpp.
  void SendGameState(Guest& guest);
  void FillGameState(battle::GameStateForSpectatorRequestDataContract& state, const Member* receiver) const;
  void FillScores(battle::ScoreDataDataContract& scores) const;
  void Chat(const Guest& guest, const battle::ChatMessageRequest& line);
  void Move(const Guest& guest, const battle::MoveNewRequest& request);
  void TellArrival(const Member& member) const;
  void TellSnapshot() const;
  void TellResult() const;
  template <class Visit>
  void ForEachGuest(Visit visit) const;
  // To all who are there, and to those of them who have the game state and go on from it.
  void TellAll(const engine::EventData& event) const;
  void TellBattle(const engine::EventData& event, battle::Delivery delivery = {}) const;

  const battle::RoomProperties _properties;
  const Access _access;
  const BattleSettings& _settings;
  const std::unique_ptr<BattleRules> _rules;
  const int _weaponSpreadSeed;

  State _state = State::Waiting;
  BattleTime _now, _stateSince, _startTime;
  uint16_t _tick = 0;  // steps of the play; it wraps
  bool _hasChanged = true;

  std::vector<Member> _members;
  std::vector<engine::Ref<Guest>> _spectators;
  uint8_t _lastActor = 0;
};

template <class Visit>
void Room::ForEachGuest(Visit visit) const {
  for (const Member& member : _members) {
    if (member.guest) visit(*member.guest);
  }
  for (const engine::Ref<Guest>& spectator : _spectators) {
    if (spectator) visit(*spectator);
  }
}

}  // namespace backend
