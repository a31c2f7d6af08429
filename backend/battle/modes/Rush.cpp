#include "backend/battle/modes/Rush.h"

#include "backend/battle/fight/Fight.h"
#include "game/net/battle/events/MoveEvents.h"
#include "game/net/battle/modes/DeadlineRushEvents.h"

using namespace engine;
using namespace battle;

namespace backend {

ENGINE_DESCRIBE(RushTuning) {
  is.Fields<&RushTuning::rush, &RushTuning::speed>();
}

namespace {

UpdatePlayerRushStateEvent RushEventOf(uint8_t actor, std::optional<int> endOnServersClock) {
  UpdatePlayerRushStateEvent news;
  news.ActorID = actor;
  news.WhenRushingWillFinish = endOnServersClock;
  return news;
}

}  // namespace

void Rush::OnKill(Fighter& killer, Fighter& victim, const Cause& cause) {
  if (&killer == &victim || !killer.life || cause.type == KillerType::GameMode) return;
  Fight& fight = _flow.GetFight();
  const auto [deadline, isNew] = _deadlines.try_emplace(killer.actor);
  deadline->second = fight.Now() + _tuning.rush;
  fight.SendToAll(RushEventOf(killer.actor, fight.OnServersClock(deadline->second)));
  if (isNew) {
    killer.life->moveHistory.MultiplySpeed(_tuning.speed);
    killer.life->rushSpeedFactor = _tuning.speed;
    return fight.SendSpeedFactor(killer);
  }
  // Adds the team points a second time, because a kill during a rush counts double.
  const RewardTable& rewards = ModeTuning::RewardsOf(_flow.Type());
  fight.teamScores.at(killer.team) += static_cast<int>(rewards.at(RewardType::Kill).TeamPoint);
}

// Ends the rush of a dead fighter on all clients. The event is necessary, because a client only ends the rush of its
// own player by itself.
void Rush::OnDying(Fighter& fighter) {
  if (_deadlines.erase(fighter.actor) > 0) _flow.GetFight().SendToAll(RushEventOf(fighter.actor, std::nullopt));
}

void Rush::Tick() {
  constexpr int kMaxTransitMSec = 300;  // a shot that was fired before the deadline may arrive this much after it
  Fight& fight = _flow.GetFight();
  for (Fighter& fighter : fight.Fighters()) {
    const auto found = _deadlines.find(fighter.actor);
    if (found == _deadlines.end() || fight.Now() < found->second + kMaxTransitMSec) continue;
    fight.Kill(fighter, {.type = KillerType::GameMode});
  }
}

void Rush::Greet(const Fighter& newcomer) {
  Fight& fight = _flow.GetFight();
  for (const auto& [actor, deadline] : _deadlines) {
    fight.Clients().SendTo(newcomer.clientActor, MessageOf(RushEventOf(actor, fight.OnServersClock(deadline))));
  }
}

}  // namespace backend
