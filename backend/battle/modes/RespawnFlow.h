#pragma once

#include "backend/battle/modes/ModeFlow.h"

namespace backend {

// One round in which whoever falls comes back, until somebody reaches the limit or the time is over.
class RespawnFlow : public ModeFlow {
 public:
  RespawnFlow(Fight& fight, int durationMSec) : ModeFlow(fight, durationMSec), _durationMSec(durationMSec) {}

  bool MaySpawn(const Fighter& fighter) const override;

  // --- For the parts
  // Somebody has won unless that changes in time. The fight goes on meanwhile.
  void CallTime(int durationMSec);
  void ResumeRound();  // it has changed

 protected:
  void BeginPlay() override;
  void OnStateEnd() override;
  void Watch() override;

 private:
  const int _durationMSec;
  int _roundEndsAt = 0;
};

}  // namespace backend
