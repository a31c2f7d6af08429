#pragma once

#include "backend/battle/modes/ModeFlow.h"

namespace backend {

// Times are milliseconds.
struct RoundsTuning {
  uint8_t HalfRoundsCount = 0;
  int round = 0, endOfRound = 0, swap = 0;
  bool spawnsWhileChoosing = false;  // held and shielded, until the round begins; else with the round
  static void Describe(engine::ClassBuilder<RoundsTuning>& is);
};

// Two teams play round after round with one life in each, and change sides after half of them. A team's points are the
// rounds that it has won.
class RoundsFlow : public ModeFlow {
 public:
  RoundsFlow(Fight& fight, int durationMSec);

  bool MaySpawn(const Fighter& fighter) const override;
  void OnSpawn(Fighter& fighter) override;

  // --- For the parts
  // From 1. As on the clients it goes up with the state in which one spawns.
  uint8_t Number() const { return _number; }
  bool BeginsHalf() const { return _number % _tuning.HalfRoundsCount == 1; }
  // The round before, once one has ended.
  std::optional<BattleTeam> LastWinner() const { return _lastWinner; }
  bool WasLastInHalf() const { return _wasLastInHalf; }
  GameModeState SpawningState() const;
  // Whoever has not come to life by then is out.
  bool HaveAllSpawned() const;
  void EndWith(int endsAt) { Prolong(endsAt); }

 protected:
  void BeginPlay() override { BeginRound(); }
  void OnStateEnd() override;
  void Watch() override;
  engine::EventData Announcement(const StateStart& start) const override;

 private:
  // The team's living, and the health that they have together.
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
  std::vector<uint8_t> _haveLived;  // in this round
};

}  // namespace backend
