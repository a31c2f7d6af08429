#pragma once

#include "game/battle/modes/bomb/BombPlay.h"
#include "game/battle/modes/rounds/RoundsGameMode.h"
#include "game/core/types/IBombGameMode.h"

// The rounds of Terror, who blow up a site, and Swat, who keep them from it.
class BombRoundsGameMode : public RoundsGameMode, public IBombGameMode {
 public:
  engine::Event<int>& NewRounds() final { return _newRounds; }
  BombPlay& Bomb() { return _bomb; }
  const BombPlay& Bomb() const { return _bomb; }

  int TotalRoundsCount() const final { return _totalRoundsCount; }
  // What its players read of their team while they wait for the next round.
  virtual std::string_view TermOfTeam(BattleTeam team) const;

  void InitializationData(const battle::BaseGameModeData& gameModeData,
                          const battle::ScoreDataDataContract& scoresData) override;
  void InitGameModeUIController(IGameModeUI& gameModeUICtrl) override;
  void CustomUpdate() override;
  void ProcessGameModeUniqueOperationResponse(const battle::GameModeUniqueOperationResponse& r) override;
  void ProcessGameModeUniqueEvent(const battle::BaseGameModeUniqueEvent& ev) override;
  void ProcessPlayerSpawn(IBattlePlayer* player, const battle::SpawnDC* spawnData, bool success) override;
  void ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, battle::KillerType killerType,
                          std::optional<uint8_t> killerDamageSourceInnerType,
                          std::optional<int> killerDamageSourceDataBaseID) override;

 protected:
  BombRoundsGameMode(GameModeType type, IBattle& battle, const RoundsRules& rules,
                     const BombPlay::Parameters& parameters, int totalRoundsCount);

  JoinedRound ReadJoinedRound(const engine::Dictionary& state) const override;
  void ProcessJoinGameModeState(const battle::ModeStateDataDC& joined) override;
  void OnStateFinished(GameModeState state) override;
  void PrepareRound(const battle::BaseGameModeStateEvent* ev) override;
  std::string_view DecidingEventTerm() const override { return _bombsEndTerm; }
  std::string_view TimeIsUpTerm() const override { return "Battlescreens/txtNoBombInTime"; }
  virtual void JoinBomb();

 private:
  IBombGameModeUI* BombUI() const;  // or null

  const int _totalRoundsCount;
  engine::Event<int> _newRounds;
  std::string_view _bombsEndTerm;  // in this round, if it has come to one
  BombPlay _bomb;
};

// Everybody brings his own weapons, and Terror its bomb.
class BombGameMode : public BombRoundsGameMode {
 public:
  explicit BombGameMode(IBattle& battle);
};
using BombGameModeAI = BombGameMode;  // what is done with the bomb takes the fighter
