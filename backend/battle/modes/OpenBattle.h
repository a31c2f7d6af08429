#pragma once

#include "backend/battle/modes/ModeFlow.h"

namespace backend {

// One round in which whoever falls comes back, until somebody reaches the limit or the time is over.
class OpenBattle : public ModeFlow {
 public:
  OpenBattle(Fight& fight, int durationMSec) : ModeFlow(fight, durationMSec), _durationMSec(durationMSec) {}

  bool MaySpawn(const Fighter& fighter) const override;

 protected:
  void BeginPlay() override;
  void OnStateEnd() override;
  void Watch() override;

 private:
  const int _durationMSec;
};

}  // namespace backend
