#pragma once

#include "backend/battle/fight/Fighter.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/operations/UnitOperations.h"

namespace backend {

class Fight;
struct Unit;

// Grenades and launchers' projectiles, which become battle units.
class Projectiles {
 public:
  explicit Projectiles(Fight& fight) : _fight(fight) {}

  // Gives one more grenade of this kind, whatever the kit contains. Returns false for an unknown id or a dead fighter.
  bool GiveGrenade(Fighter& fighter, int id);
  // The record of a grenade that was picked up. Unlike in a kit, its keys are bytes.
  static engine::Dictionary RecordOf(const Arsenal::Grenade& picked);

  // --- Requests. The first two always get a response, because the player cannot fire while his client waits for it.
  void DrawGrenade(Fighter& fighter, const battle::LaunchGrenadeBattleUnitRequest& request);
  void ThrowGrenade(Fighter& fighter, const battle::ThrowGrenadeBattleUnitThrowTrajectoryRequest& request);
  void SetOffCharges(Fighter& fighter, const battle::LaunchRemoteExplosiveGrenadeBlowRequest& request);
  void FireLauncher(Fighter& shooter, const battle::SpecialShotRequest& request);

 private:
  Unit MakeGrenade(const GrenadeStats& grenade, battle::BattleUnitThrowOriginData origin, int time) const;
  void RemoveOldest(const Fighter& fighter, GrenadeType type);
  // Returns nothing for a shot that this launcher cannot have fired.
  std::optional<Unit> MakeProjectile(const Fighter& shooter, const WeaponStats& launcher,
                                     const battle::SpecialShotRequest& request, int time) const;
  // Whether the fighter was near the point lately, even if he has died since.
  bool WasRecentlyNear(const Fighter& fighter, const engine::Vec3& point) const;

  Fight& _fight;
};

}  // namespace backend
