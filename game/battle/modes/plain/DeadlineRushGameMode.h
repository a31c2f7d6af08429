#pragma once

#include <map>

#include "game/battle/modes/plain/RespawnGameMode.h"

// Additional UI of the deadline rush mode. Implemented beside IGameModeUI.
class IDeadlineRushGameModeUI {
 public:
  virtual ~IDeadlineRushGameModeUI() = default;
  virtual void ShowDeadlineRushTimerPanel(int whenRushingWillFinish, int rushingStreakCount) = 0;
  virtual void HideDeadlineRushTimerPanel() = 0;
  // Adds to the respawn popup that the player died because he did not kill anybody before the deadline.
  virtual void ExplainDeathByTimeout() = 0;
};

// Two teams. A kill starts a rush: the player is faster and his kills count for more, but he dies if he does not kill
// again before the deadline.
class DeadlineRushGameMode : public RespawnGameMode {
 public:
  explicit DeadlineRushGameMode(IBattle& battle) : RespawnGameMode(GameModeType::DEADLINE_RUSH, battle) {}

  int RushingStreakOf(ActorId actorID) const;  // kills in the current rush; 0 without one
  engine::Event<IBattlePlayer&> OnPlayerRushStateFinishedEvent;

  void ProcessGameModeUniqueEvent(const battle::BaseGameModeUniqueEvent& ev) override;
  void ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, battle::KillerType killerType,
                          std::optional<uint8_t> killerDamageSourceInnerType,
                          std::optional<int> killerDamageSourceDataBaseID) override;

 protected:
  void ExplainDeathWithoutKiller() override;

 private:
  void StartPlayerRushState(IBattlePlayer& player, int whenRushingWillFinish);
  void FinishPlayerRushState(IBattlePlayer& player);
  IDeadlineRushGameModeUI* RushUI() const;  // null if the mode has no UI

  std::map<ActorId, int> _rushingPlayers;
  // Stays true after the rush, because it is needed when the player dies at the deadline. The server reports the end of
  // the rush before this death, and the respawn popup must explain the death.
  bool _hasRushedInThisLife = false;
};
