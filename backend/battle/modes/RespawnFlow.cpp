/*
 * Runs a single round with respawns, after an optional time to choose equipment, and lets a part
 * of the mode interrupt it with a countdown that finishes the battle unless it is cancelled.
 */
#include "backend/battle/modes/RespawnFlow.h"

#include "backend/battle/fight/Fight.h"

namespace backend {

void RespawnFlow::BeginPlay() {
  if (Tuning().choosing > 0 && GetFight().Settings().choosesEquipment)
    return Enter(GameModeState::EquipmentChoosing, Tuning().choosing);
  Enter(GameModeState::Round, _durationMSec);
}

void RespawnFlow::OnStateEnd() {
  if (State() == GameModeState::EquipmentChoosing) return Enter(GameModeState::Round, _durationMSec);
  Finish();
}

void RespawnFlow::StartFinalCountdown(int durationMSec) {
  // Saved before Enter sets a new end. If the round ends at 600000 and resumes at 530000, 70000
  // milliseconds remain.
  _roundEndsAt = EndsAt();
  Enter(GameModeState::EndRound, durationMSec);
}

void RespawnFlow::ResumeRound() {
  Enter(GameModeState::Round, _roundEndsAt - GetFight().Now());
}

void RespawnFlow::Watch() {
  const int limit = GetFight().Properties().FragLimit;
  if (State() == GameModeState::Round && limit > 0 && GetTeamRules().HaveReached(limit)) Finish();
}

bool RespawnFlow::MaySpawn(const Fighter&) const {
  return State() == GameModeState::Warmup || State() == GameModeState::Round || State() == GameModeState::EndRound;
}

}  // namespace backend
