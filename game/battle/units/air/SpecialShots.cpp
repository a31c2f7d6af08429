/*
 * Turns a list of points into a timed launch request, and gives bombs and rockets their shared
 * explosion behaviour. A control passes its path to SpecialShotAlong and reports the result, while
 * BombardmentProjectile takes its effect, shake distance and vibration from the Kind of the
 * derived class.
 */
#include "game/battle/units/air/SpecialShots.h"

#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/DamageSoundInfo.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/platform/VibrationController.h"

using namespace engine;

// Needs at least two points, since the first two give the rotation, and a speed above zero.
battle::BattleUnitSpecialShotRequest SpecialShotAlong(std::span<const Vec3> points, float speed) {
  const int now = BattleTimeMSec();
  std::vector<battle::Vector3Time> path{{points.front(), now}};
  for (const Vec3& point : points.subspan(1)) {
    const float seconds = Distance(path.back().Position, point) / speed;
    // Each time builds on the previous one. At 20 m/s from 1000 ms, segments of 30 m and 10 m give
    // 2500 and 3000.
    path.push_back({point, path.back().Timestamp + static_cast<int>(seconds * 1000)});
  }
  return {.ShotOrigin = points.front(),
          .HitPoint = points.back(),
          .Timestamp = now,
          .MoveTrajectory = std::move(path),
          .Rotation = Quat::Look(points[1] - points[0]).EulerAngles()};
}

// Only a reference to `kind` is kept, so it must outlive the projectile.
BombardmentProjectile::BombardmentProjectile(const battle::BattleUnitDataContract& record, IBattle* battle,
                                             const Kind& kind)
    : ProjectileBattleUnit(record, battle,
                           {.reach = {.radius = BlowReach::kSearchRadiusFactor *
                                                BattleUnitsFactory::Required(record.BlowRadius, "BlowRadius")},
                            .effect = kind.effect,
                            .effectNormal = kind.effectNormal}),
      _kind(kind) {}

LoadedBattleUnitInfo BombardmentProjectile::LoadView() const {
  // The model is looked up by the enum name of the unit's type, so renaming a type also changes
  // the model it asks for.
  return PersonModelLoader::LoadBattleUnit(std::string(EnumName(Type())), -1);
}

void BombardmentProjectile::PlayAdditionalAffectsEffectsOnLocalPlayer() {
  constexpr float kShakePower = 8;
  constexpr int kVibrationAmplitude = 254;
  const bool isNear =
      BattleEffectsManager::Instance().ExplosionCameraEffect(LastTrajectoryPos(), kShakePower, _kind.shakeDistance);
  // The device vibrates only if the camera effect reported that the player is near enough.
  if (isNear) VibrationController::Instance().Vibrate(_kind.vibrationMSec, kVibrationAmplitude);
}

void BombardmentProjectile::PlayAdditionalInjuryEffectsOnLocalPlayer(IFirstLookBattlePlayer& localPlayer,
                                                                     const Vec3& hitPoint, int totalDamage) {
  BattleEffectsManager::Instance().HitEffect(hitPoint, DamageSoundInfo(localPlayer, totalDamage), localPlayer, false);
}
