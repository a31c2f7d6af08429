#pragma once

#include "backend/battle/fight/Fighter.h"
#include "game/net/battle/events/UnitEvents.h"
#include "game/net/battle/operations/UnitOperations.h"

namespace backend {

class Fight;

// The killstreaks of one fight. A fighter pays for a launch with points. His client plays the animation and then
// activates the killstreak, which starts the cooldown. Only the server ends a killstreak. It also notifies the owner's
// client, which can launch no other killstreak before.
class Killstreaks {
 public:
  explicit Killstreaks(Fight& fight) : _fight(fight) {}

  // Gives a killstreak outside of the kit for a single use. The fighter's client launches it at once. Returns false for
  // an unknown id.
  bool Give(Fighter& fighter, int id);
  // Gives killstreak points besides those of his rewards.
  void GivePoints(Fighter& fighter, int16_t points);
  // Sends the bot's points to the client that has just taken it over, because that client counts them from 0.
  void SendPoints(const Fighter& bot) const;

  // --- Called by Fight and its other parts
  void Tick();
  void OnShot(Fighter& shooter);  // puts away a killstreak's weapon that has no rounds left
  void OnDeath(Fighter& owner);   // cancels a launch, and ends the killstreaks that end with their owner
  void OnLeaving(Fighter& owner);
  void OnUnitEnded(int16_t unit);
  // The active killstreaks by actor and id, for a client that joins.
  engine::Dictionary ToDictionary() const;

  // --- Requests
  void Launch(Fighter& fighter, const battle::LaunchKillstreakRequest& request);
  void Activate(Fighter& fighter, const battle::ActivateKillstreakRequest& request);
  void Finish(Fighter& fighter, const battle::FinishKillstreakRequest& request);

 private:
  battle::ReturnCode JudgeLaunch(const Fighter& fighter, const KillstreakStats* killstreak) const;
  bool IsLimitReached(const Fighter& fighter, const KillstreakStats& killstreak) const;
  void HandOverGift(Fighter& fighter) const;
  void TakeInHand(Fighter& fighter, const KillstreakStats& killstreak) const;
  int16_t PlaceUnit(Fighter& fighter, const KillstreakStats& killstreak,
                    const battle::ActivateKillstreakRequest& request);
  battle::SpawnTransform ChoosePlace(const Fighter& fighter, BattleUnitType type,
                                     const battle::ActivateKillstreakRequest& request) const;
  // Removes the killstreak and its weapon without notifying anybody.
  std::optional<Killstreak> Take(Fighter& owner, int id);
  void End(Fighter& owner, int id, battle::DestroyReason reason);

  Fight& _fight;
};

}  // namespace backend
