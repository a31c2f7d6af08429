#pragma once

#include "game/battle/modes/bomb/BombPlay.h"
#include "game/battle/modes/rounds/RoundsGameMode.h"
#include "game/core/types/IBombGameMode.h"

// Base class of the modes in which Terror must blow up a bomb site and Swat must prevent it.
class BombRoundsGameMode : public RoundsGameMode, public IBombGameMode {
 public:
  engine::Event<int>& NewRounds() final { return _newRounds; }
  BombPlay& Bomb() { return _bomb; }
  const BombPlay& Bomb() const { return _bomb; }

  int TotalRoundsCount() const final { return _totalRoundsCount; }
  // The localisation term of the task that players of `team` see while they wait for the next round.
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
  std::string_view DecidingEventTerm() const override { return _bombRoundEndTerm; }
  std::string_view TimeIsUpTerm() const override { return "Battlescreens/txtNoBombInTime"; }
  virtual void RestoreBombOnJoin();

 private:
  IBombGameModeUI* BombUI() const;  // null if the mode has no UI

  const int _totalRoundsCount;
  engine::Event<int> _newRounds;
  // Localisation term for how the bomb ended this round: it has exploded, or was defused. Empty if neither happened.
  std::string_view _bombRoundEndTerm;
  BombPlay _bomb;
};

// The bomb mode without a shop: players bring the weapons of their own kits.
class BombGameMode : public BombRoundsGameMode {
 public:
  explicit BombGameMode(IBattle& battle);
};
using BombGameModeAI = BombGameMode;  // no separate class for bots, because BombPlay handles them, too
