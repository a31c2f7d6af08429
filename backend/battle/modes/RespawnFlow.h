#pragma once

#include "backend/battle/modes/ModeFlow.h"

namespace backend {

// A single round in which dead fighters respawn. It ends when the score limit is reached or the time is up.
class RespawnFlow : public ModeFlow {
 public:
  RespawnFlow(Fight& fight, int durationMSec) : ModeFlow(fight, durationMSec), _durationMSec(durationMSec) {}

  bool MaySpawn(const Fighter& fighter) const override;

  // --- For the parts of the mode (ModePart)
  // Starts the final countdown (EndRound), during which the fight continues.
  void StartFinalCountdown(int durationMSec);
  void ResumeRound();  // cancels the countdown

 protected:
  void BeginPlay() override;
  void OnStateEnd() override;
  void Watch() override;

 private:
  const int _durationMSec;
  int _roundEndsAt = 0;
};

}  // namespace backend
