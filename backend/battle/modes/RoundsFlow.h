#pragma once

#include "backend/battle/modes/ModeFlow.h"

namespace backend {

// Times are in milliseconds.
struct RoundsTuning {
  uint8_t HalfRoundsCount = 0;
  int round = 0, endOfRound = 0, swap = 0;
  bool spawnsWhileChoosing = false;  // whether fighters spawn in the state EquipmentChoosing, before the round begins
  static void Describe(engine::ClassBuilder<RoundsTuning>& is);
};

// Two teams play several rounds with one life in each, and change sides after half of them. A team's points are its won
// rounds.
class RoundsFlow : public ModeFlow {
 public:
  RoundsFlow(Fight& fight, int durationMSec);

  bool MaySpawn(const Fighter& fighter) const override;
  void OnSpawn(Fighter& fighter) override;

  // --- For the parts of the mode (ModePart)
  // The number of the current round, from 1. It increases in the state in which fighters spawn, as on the clients.
  uint8_t Number() const { return _number; }
  bool BeginsHalf() const { return _number % _tuning.HalfRoundsCount == 1; }
  // The winner of the latest round that has ended. Nothing before the end of the first one.
  std::optional<BattleTeam> LastWinner() const { return _lastWinner; }
  bool WasLastInHalf() const { return _wasLastInHalf; }
  GameModeState SpawningState() const;
  // Whether it is too late to spawn in this round.
  bool IsSpawningOver() const;
  void EndStateAt(int endsAt) { SetStateEnd(endsAt); }

 protected:
  void BeginPlay() override { BeginRound(); }
  void OnStateEnd() override;
  void Watch() override;
  engine::EventData Announcement(const StateStart& start) const override;

 private:
  // The number of living fighters in the team, and the sum of their health.
  std::pair<int, int> StrengthOf(BattleTeam team) const;
  std::optional<RoundWon> Judge() const;
  void BeginRound();
  void EndRound(const RoundWon& won);
  void ChangeSides();
  bool IsDecided() const;

  const RoundsTuning _tuning;
  const int _roundMSec;
  uint8_t _number = 0;
  std::optional<BattleTeam> _lastWinner;
  bool _wasLastInHalf = false;
  std::vector<uint8_t> _haveSpawned;  // actor numbers of the fighters who have spawned in this round
};

}  // namespace backend
