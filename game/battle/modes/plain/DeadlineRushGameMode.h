#pragma once

#include <map>

#include "game/battle/modes/plain/RespawnGameMode.h"

// What it shows beside an IGameModeUI.
class IDeadlineRushGameModeUI {
 public:
  virtual ~IDeadlineRushGameModeUI() = default;
  virtual void ShowDeadlineRushTimerPanel(int whenRushingWillFinish, int rushingStreakCount) = 0;
  virtual void HideDeadlineRushTimerPanel() = 0;
  virtual void ExplainDeathByTimeout() = 0;  // to one who has died of it, beside his next life
};

// Two teams. Whoever kills is in a rush: he is faster and counts for more, and must kill again before his time is up.
class DeadlineRushGameMode : public RespawnGameMode {
 public:
  explicit DeadlineRushGameMode(IBattle& battle) : RespawnGameMode(GameModeType::DEADLINE_RUSH, battle) {}

  int RushingStreakOf(ActorId actorID) const;  // kills in his rush; 0: he is in none
  engine::Event<IBattlePlayer&> OnPlayerRushStateFinishedEvent;

  void ProcessGameModeUniqueEvent(const battle::BaseGameModeUniqueEvent& ev) override;
  void ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, battle::KillerType killerType,
                          std::optional<uint8_t> killerDamageSourceInnerType,
                          std::optional<int> killerDamageSourceDataBaseID) override;

 protected:
  void ProcessTakenFromField() override;

 private:
  void StartPlayerRushState(IBattlePlayer& player, int whenRushingWillFinish);
  void FinishPlayerRushState(IBattlePlayer& player);
  IDeadlineRushGameModeUI* RushUI() const;  // or null

  std::map<ActorId, int> _rushingPlayers;
  bool _hasRushedInThisLife = false;  // the news of a rush's end come before those of the death that ended it
};
