#pragma once

#include "backend/battle/modes/ModePart.h"
#include "backend/battle/modes/ModeTuning.h"
#include "backend/battle/modes/TeamRules.h"

// This folder has the game modes. Each mode consists of a flow and parts. The flow runs the states of the battle, such
// as rounds, and is either a RespawnFlow or a RoundsFlow. Parts add features such as the bomb or the shop. Modes.cpp
// lists the flow and the parts of each mode, and assets/Config/Modes.json has its settings.
namespace backend {

// Base class of RespawnFlow and RoundsFlow. Runs the states of a battle and the rules that all modes share, and
// notifies the parts of the mode.
class ModeFlow : public BattleRules {
 public:
  ModeFlow(Fight& fight, int durationMSec);

  void Add(std::unique_ptr<ModePart> part) { _parts.push_back(std::move(part)); }
  template <class Part>
  Part* Find() const;  // null if the mode has no such part

  // --- For the parts
  Fight& GetFight() const { return _fight; }
  GameModeType Type() const;
  GameModeState State() const { return _state; }
  int StateBeganAt() const { return _stateBeganAt; }
  // When `fighter` became unable to act, by his death or by the end of the round; 0 if he can act.
  int StoppedAt(const Fighter& fighter) const;
  const TeamRules& GetTeamRules() const { return _teamRules; }
  // Returns the team whose base on the map `team` uses. In some modes, the teams exchange their bases.
  BattleTeam BaseOf(BattleTeam team) const;
  // Whether all living fighters are being killed because a state ends. These deaths do not count.
  bool IsClosing() const { return _isClosing; }
  // Ends the battle with the current scores.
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
  bool AllowsDrops() const final { return _tuning.drops; }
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
  virtual void BeginPlay() = 0;   // enters the first state after the warm-up
  virtual void OnStateEnd() = 0;  // called when the time of a state is up
  virtual void Watch() {}         // called in each tick in which the state does not end
  // Returns the event that announces a state. Used if no part has announced it.
  virtual engine::EventData Announcement(const StateStart& start) const;

  void Enter(GameModeState state, int durationMSec);
  // Kills all living fighters, because clients request a spawn only for the dead.
  void Close();
  void SetStateEnd(int endsAt) { _endsAt = endsAt; }  // changes the end of the state without notifying the clients
  const FlowTuning& Tuning() const { return _tuning; }
  const std::vector<std::unique_ptr<ModePart>>& Parts() const { return _parts; }

 private:
  Fight& _fight;
  std::vector<MapPlace> SpawnsOf(BattleTeam team) const;
  void Restrict(Gear& gear) const;

  const TeamRules _teamRules;
  const FlowTuning _tuning;
  std::vector<std::unique_ptr<ModePart>> _parts;
  std::vector<uint8_t> _newcomers;  // actor numbers of those who have the game state, but have not spawned yet

  GameModeState _state = GameModeState::None;
  int _stateBeganAt = 0, _endsAt = 0;
  int _beganAt = 0;  // the end of the warm-up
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
