/*
 * Runs a battle as a single round, with an optional time to choose equipment before it, and
 * finishes when the round's time is over or the limit is reached.
 */
#include "backend/battle/modes/OpenBattle.h"

#include "backend/battle/fight/Fight.h"

namespace backend {

void OpenBattle::BeginPlay() {
  if (Tuning().choosing > 0 && GetFight().Settings().choosesEquipment)
    return Enter(GameModeState::EquipmentChoosing, Tuning().choosing);
  Enter(GameModeState::Round, _durationMSec);
}

void OpenBattle::OnStateEnd() {
  if (State() == GameModeState::EquipmentChoosing) return Enter(GameModeState::Round, _durationMSec);
  Finish();
}

void OpenBattle::CallTime(int durationMSec) {
  _roundEndsAt = EndsAt();
  Enter(GameModeState::EndRound, durationMSec);
}

void OpenBattle::ResumeRound() {
  Enter(GameModeState::Round, _roundEndsAt - GetFight().Now());
}

void OpenBattle::Watch() {
  const int limit = GetFight().Properties().FragLimit;
  // A limit of 0 or less means that no score ends the round.
  if (State() == GameModeState::Round && limit > 0 && GetSides().HaveReached(limit)) Finish();
}

// Nobody can spawn while equipment is being chosen.
bool OpenBattle::MaySpawn(const Fighter&) const {
  return State() == GameModeState::Warmup || State() == GameModeState::Round || State() == GameModeState::EndRound;
}

}  // namespace backend
