#pragma once

#include "backend/battle/fight/Fighter.h"
#include "game/net/battle/events/UnitEvents.h"
#include "game/net/battle/operations/UnitOperations.h"

namespace backend {

class Fight;

// The killstreaks of one fight. A fighter launches one for points, his client plays that, and then activates it; from
// then on it cools down. Only the server ends one, and all hear of it, the owner too: without that he could launch
// nothing else.
class Killstreaks {
 public:
  explicit Killstreaks(Fight& fight) : _fight(fight) {}

  // One for a single use, outside of his kit, which his client launches at once. False for an unknown id.
  bool Give(Fighter& fighter, int id);
  // Points, beyond those of his rewards.
  void GivePoints(Fighter& fighter, int16_t points);

  // --- For the rest of the fight
  void Tick();
  void OnShot(Fighter& shooter);  // a weapon without rounds is put away
  void OnDeath(Fighter& owner);   // a launch comes to nothing, and some end with him
  void OnLeaving(Fighter& owner);
  void OnUnitEnded(int16_t unit);
  // The active ones, for whoever comes: by actor and id.
  engine::Dictionary ToDictionary() const;

  // --- What a client asks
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
  // Takes it from him, with its weapon. Nothing is told yet.
  std::optional<Killstreak> Take(Fighter& owner, int id);
  void End(Fighter& owner, int id, battle::DestroyReason reason);

  Fight& _fight;
};

}  // namespace backend
