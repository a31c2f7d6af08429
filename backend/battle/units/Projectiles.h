#pragma once

#include "backend/battle/fight/Fighter.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/operations/UnitOperations.h"

namespace backend {

class Fight;
struct Unit;

// Throws grenades and fires launchers. Each projectile becomes a battle unit.
class Projectiles {
 public:
  explicit Projectiles(Fight& fight) : _fight(fight) {}

  // Gives the fighter one more grenade, which need not be in his kit. Returns false for an unknown id or a dead
  // fighter.
  bool GiveGrenade(Fighter& fighter, int id);
  // Returns the record of a grenade that the fighter has found, in the form that clients expect: unlike in a kit, its
  // keys are bytes.
  static engine::Dictionary RecordOf(const Arsenal::Grenade& picked);

  // --- Requests. DrawGrenade and ThrowGrenade always send a response, because the player cannot fire while his client
  // waits for it.
  void DrawGrenade(Fighter& fighter, const battle::LaunchGrenadeBattleUnitRequest& request);
  void ThrowGrenade(Fighter& fighter, const battle::ThrowGrenadeBattleUnitThrowTrajectoryRequest& request);
  void SetOffCharges(Fighter& fighter, const battle::LaunchRemoteExplosiveGrenadeBlowRequest& request);
  void FireLauncher(Fighter& shooter, const battle::SpecialShotRequest& request);

 private:
  Unit MakeGrenade(const GrenadeStats& grenade, battle::BattleUnitThrowOriginData origin, int time) const;
  void RemoveOldest(const Fighter& fighter, const GrenadeStats& thrown);
  // Returns nothing for a shot that this launcher cannot have fired.
  std::optional<Unit> MakeProjectile(const Fighter& shooter, const WeaponStats& launcher,
                                     const battle::SpecialShotRequest& request, int time) const;
  // Whether the fighter was near the point a moment ago. This can also be true if he has just died.
  bool WasRecentlyNear(const Fighter& fighter, const engine::Vec3& point) const;

  Fight& _fight;
};

}  // namespace backend
