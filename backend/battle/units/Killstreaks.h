#pragma once

#include "backend/battle/fight/Fighter.h"
#include "game/net/battle/events/UnitEvents.h"
#include "game/net/battle/operations/UnitOperations.h"

namespace backend {

class Fight;

// The killstreaks of one fight. To launch one, a fighter pays with killstreak points. His client plays the animation
// and then activates the killstreak, which starts the cooldown. Only the server ends a killstreak. It notifies the
// owner's client, which cannot launch another one until then.
class Killstreaks {
 public:
  explicit Killstreaks(Fight& fight) : _fight(fight) {}

  // Gives the fighter a killstreak that is not in his kit, for a single use. His client launches it immediately.
  // Returns false for an unknown id.
  bool Give(Fighter& fighter, int id);
  // Gives the fighter killstreak points in addition to those of his rewards.
  void GivePoints(Fighter& fighter, int16_t points);
  // Sends the bot's killstreak points to its new client, because that client counts them from 0.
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
