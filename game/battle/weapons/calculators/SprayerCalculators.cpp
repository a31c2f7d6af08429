/*
 * Extends an ordinary shot to the other enemy players inside a cone. Fire first lets the base
 * class cast its ray, then SegmentShot adds targets if the last target check left _canHitTarget
 * set. The cone's axis runs from the apex to the point that the ray hit.
 */
#include "game/battle/weapons/calculators/SprayerCalculators.h"

#include <algorithm>

#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

namespace {

// Obstacles within the last five metres before the target do not block the spray.
bool IsSprayBlocked(const Vec3& apex, const Vec3& toTarget) {
  constexpr float kUnblockedMetres = 5;
  constexpr int kBlockingLayers = ~LayersHelper::Mask(LayersHelper::IGNORE_RAYCAST, LayersHelper::WEAPON_CAMERA,
                                                      LayersHelper::IGNORE_MY_PHYSICS, 11);
  // A target 12 m away is tested over the first 7 m only; one within 5 m is never blocked.
  const float reach = toTarget.Length() - kUnblockedMetres;
  return reach > 0 && Physics::Raycast({apex, toTarget}, reach, kBlockingLayers);
}

}  // namespace

std::optional<Shot> SprayerCalculator::Fire(const PlayerMotionState& motionState, const SceneObject& shotOrigin,
                                            const SceneObject* customOrigin, Ray& originalRay) {
  std::optional<Shot> shot = WeaponCalculator::Fire(motionState, shotOrigin, customOrigin, originalRay);
  // The base class returns a shot on every path, so it can be dereferenced here.
  if (_canHitTarget) SegmentShot(*shot);
  return shot;
}

void SprayerCalculator::SegmentShot(Shot& shot) const {
  constexpr Vec3 kChest{0, 1.2f, 0};  // above the fighter's feet; the hit is shown there
  const Vec3 apex = _owner->WorldPosition() + _apex;
  // The ray adds at most one target, so the front one is the player it hit. Skipping that player
  // below prevents a double hit.
  const int hitByRay = shot.HasPlayerTargets() ? shot.Targets.front().TargetID : -1;
  for (const Ref<IBattlePlayer>& player : _battle->BattlePlayers()) {
    if (!IsLivingEnemy(player.Get()) || player->ActorID() == hitByRay) continue;
    const Vec3 toPlayer = player->WorldPosition() + _apex - apex;
    if (toPlayer.Length() > _weapon.LongRange) continue;
    // Angle gives degrees, while the weapon's angle is in radians, hence the conversion: 20
    // degrees become about 0.35.
    if (Angle(shot.HitPoint - apex, toPlayer) * kDegToRad > _weapon.Angle() || IsSprayBlocked(apex, toPlayer)) continue;
    shot.Targets.push_back({.TargetID = player->ActorID(),
                            .TargetType = ShotTargetType::PLAYER,
                            .HitPoint = player->WorldPosition() + kChest});
  }
}

bool FlamerCalculator::CheckIfCanHitTargetForBot(BotSight sight) {
  // Bots may start to spray a tenth outside the cone: 0.35 radians are about 20 degrees, which
  // gives about 22.
  const float degrees = _weapon.Angle() * kRadToDeg * 1.1f;
  return _canHitTarget = std::ranges::any_of(sight, [&](const SeenTarget& seen) {
           return seen.AngleToTarget < degrees && seen.DistanceToTarget < _weapon.MaxRange;
         });
}
