#pragma once

#include "backend/battle/modes/ModePart.h"
#include "backend/battle/modes/ModeTuning.h"
#include "backend/battle/modes/TeamRules.h"

// This folder has the game modes: two flows, and the parts that plug into them. Modes.cpp says what each mode is made
// of, assets/Config/Modes.json has its numbers.
namespace backend {

// How a mode's battle goes from state to state, and what holds in all modes. Each of its parts hears of everything.
class ModeFlow : public BattleRules {
 public:
  ModeFlow(Fight& fight, int durationMSec);

  void Add(std::unique_ptr<ModePart> part) { _parts.push_back(std::move(part)); }
  template <class Part>
  Part* Find() const;  // null for one that the mode lacks

  // --- For the parts
  Fight& GetFight() const { return _fight; }
  GameModeType Type() const;
  GameModeState State() const { return _state; }
  int StateBeganAt() const { return _stateBeganAt; }
  // When he had to let go of whatever he did: he is dead, or the round is over. 0: he may go on.
  int StoppedAt(const Fighter& fighter) const;
  const TeamRules& GetTeamRules() const { return _teamRules; }
  // Whose base of the map this team has.
  BattleTeam BaseOf(BattleTeam team) const;
  // The living die at the end of a state, which costs nobody anything.
  bool IsClosing() const { return _isClosing; }
  // The battle is over with the scores as they stand.
  void Finish() { _isOver = true; }

  // --- BattleRules
  void Open(int longestWarmupMSec) final;
  void CutWarmupShort() final;
  void Tick() final;
  bool IsWarmingUp() const final { return _state == GameModeState::Warmup; }
  bool IsOver() const final { return _isOver; }
  int BeganAt() const final { return _beganAt; }
  int EndsAt() const final { return _endsAt; }

  std::optional<BattleTeam> ChooseTeam(int players) const final { return _teamRules.ChooseTeam(players); }
  BattleTeam ChooseBotsTeam() const final { return _teamRules.ChooseBotsTeam(); }
  bool AreEnemies(const Fighter& one, const Fighter& other) const final { return _teamRules.AreEnemies(one, other); }

  MapPlace ChooseSpawn(const Fighter& fighter) const final;
  Gear GearFor(const Fighter& fighter, int kitNumber) const final;
  int ShieldMSec(int usual) const final;
  bool AllowsBoosters() const final { return _tuning.boosters; }
  bool AllowsKillstreaks() const final { return _tuning.killstreaks; }
  void OnSpawn(Fighter& fighter) override;
  void OnDying(Fighter& fighter) override;
  void OnKill(Fighter& killer, Fighter& victim, const Cause& cause) override;
  void OnLeaving(Fighter& fighter) override;

  bool Serve(uint8_t client, const engine::OperationRequest& request) final;
  void FillState(battle::BaseGameModeData& state, const Fighter* receiver) const final;
  battle::MapWaypointsDataContract Waypoints() const final;
  void OnGameStateSent(Fighter& newcomer) final;

  Outcome OutcomeFor(const Fighter& fighter) const final { return _teamRules.OutcomeFor(fighter); }

 protected:
  virtual void BeginPlay() = 0;   // the first state that counts
  virtual void OnStateEnd() = 0;  // its time is over
  virtual void Watch() {}         // in each tick that has not ended the state
  // A state that says more than its end and that no part announces.
  virtual engine::EventData Announcement(const StateStart& start) const;

  void Enter(GameModeState state, int durationMSec);
  // What comes next begins with an empty map: a client asks to spawn only while it is dead.
  void Close();
  void Prolong(int endsAt) { _endsAt = endsAt; }  // the clients hear of it otherwise
  const FlowTuning& Tuning() const { return _tuning; }
  const std::vector<std::unique_ptr<ModePart>>& Parts() const { return _parts; }

 private:
  Fight& _fight;
  std::vector<MapPlace> SpawnsOf(BattleTeam team) const;
  void Restrict(Gear& gear) const;

  const TeamRules _teamRules;
  const FlowTuning _tuning;
  std::vector<std::unique_ptr<ModePart>> _parts;
  std::vector<uint8_t> _newcomers;  // who have the game state and have not spawned since

  GameModeState _state = GameModeState::None;
  int _stateBeganAt = 0, _endsAt = 0;
  int _beganAt = 0;  // the play that counts
  bool _isClosing = false, _isOver = false;
};

template <class Part>
Part* ModeFlow::Find() const {
  for (const auto& part : _parts) {
    if (Part* const found = dynamic_cast<Part*>(part.get())) return found;
  }
  return nullptr;
}

}  // namespace backend
