#pragma once

#include "game/core/types/BattleTeam.h"

// What a mode with rounds shows beside what all modes do. Its screen is also an IGameModeUI.
class IRoundsGameModeUI {
 public:
  virtual ~IRoundsGameModeUI() = default;

  virtual void ShowRoundBeginningMessage(int round, int totalRounds) = 0;
  // The round's result, so many milliseconds after its end.
  virtual void ShowRoundResult(BattleTeam winner, int delayMSec) = 0;
  virtual void HideRoundResult() = 0;
  // The first half's result.
  virtual void ShowEndRoundPopup(BattleTeam winner, int secondsLeft) = 0;
  virtual void ShowSwapTeamPopup() = 0;
  // The player is dead until the round ends.
  virtual void ShowWaitingForEndOfRoundPopup() = 0;
};
