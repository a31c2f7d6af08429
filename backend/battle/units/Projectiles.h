#pragma once

#include "backend/battle/fight/Fighter.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/operations/UnitOperations.h"

namespace backend {

class Fight;
struct Unit;

// What leaves the hands of the fighters as a battle unit: grenades, and whatever a launcher fires.
class Projectiles {
 public:
  explicit Projectiles(Fight& fight) : _fight(fight) {}

  // One more of this kind, whatever his kit has. False for an unknown id, or for the dead.
  bool GiveGrenade(Fighter& fighter, int id);
  // As the clients are told of one that was picked up: with bytes for keys, other than in a kit.
  static engine::Dictionary RecordOf(const Arsenal::Grenade& picked);

  // --- What a client asks. The first two are always answered: he cannot fire while he waits.
  void DrawGrenade(Fighter& fighter, const battle::LaunchGrenadeBattleUnitRequest& request);
  void ThrowGrenade(Fighter& fighter, const battle::ThrowGrenadeBattleUnitThrowTrajectoryRequest& request);
  void SetOffCharges(Fighter& fighter, const battle::LaunchRemoteExplosiveGrenadeBlowRequest& request);
  void FireLauncher(Fighter& shooter, const battle::SpecialShotRequest& request);

 private:
  Unit MakeGrenade(const GrenadeStats& grenade, battle::BattleUnitThrowOriginData origin, int time) const;
  void TakeAwayTheOldest(const Fighter& fighter, GrenadeType type);
  // Nothing for a shot that this launcher cannot have fired.
  std::optional<Unit> MakeProjectile(const Fighter& shooter, const WeaponStats& launcher,
                                     const battle::SpecialShotRequest& request, int time) const;
  // Whether he was there lately, also if he has died since.
  bool IsNearHim(const Fighter& fighter, const engine::Vec3& point) const;

  Fight& _fight;
};

}  // namespace backend
