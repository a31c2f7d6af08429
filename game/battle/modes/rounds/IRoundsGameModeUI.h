#pragma once

#include "game/core/types/BattleTeam.h"

// Additional UI of the modes with rounds. Implemented beside IGameModeUI.
class IRoundsGameModeUI {
 public:
  virtual ~IRoundsGameModeUI() = default;

  virtual void ShowRoundBeginningMessage(int round, int totalRounds) = 0;
  // Shows the result of the round after `delayMSec`.
  virtual void ShowRoundResult(BattleTeam winner, int delayMSec) = 0;
  virtual void HideRoundResult() = 0;
  // Shows the result of the first half.
  virtual void ShowEndRoundPopup(BattleTeam winner, int secondsLeft) = 0;
  virtual void ShowSwapTeamPopup() = 0;
  // Tells the dead player that he spawns in the next round.
  virtual void ShowWaitingForEndOfRoundPopup() = 0;
};
