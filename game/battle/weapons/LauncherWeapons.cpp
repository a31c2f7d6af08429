#include "game/battle/weapons/LauncherWeapons.h"

#include "engine/base/Log.h"
#include "engine/physics/Physics.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/weapons/TrajectoryUtils.h"
#include "game/battle/weapons/calculators/WeaponCalculator.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/state/KitRecords.h"

using namespace engine;

namespace {

// Manages the states and times of a launcher, but casts no rays.
class LauncherCalculator : public WeaponCalculator {
 public:
  using WeaponCalculator::WeaponCalculator;
  void Launch() { StartShotTime(); }

  std::optional<Shot> Fire(const PlayerMotionState&, const SceneObject&, const SceneObject*,
                           Ray& originalRay) override {
    originalRay = {};
    Log::Error("[LauncherCalculator.Fire] {0} doesn't shoot rays! Use MakeSpecialShot.", _weapon.SystemName);
    return std::nullopt;
  }
  Shot BotFire(const PlayerMotionState&, const SceneObject&, const WeaponSpreadModification&) override {
    Log::Error("[LauncherCalculator.BotFire] {0} doesn't shoot rays! Use MakeSpecialShot.", _weapon.SystemName);
    return {};
  }
};

}  // namespace

std::unique_ptr<WeaponCalculator> LauncherWeapon::CreateCalculator(const Recipe& recipe) {
  return std::make_unique<LauncherCalculator>(*this, recipe.owner, recipe.battle);
}

battle::SpecialShotRequest LauncherWeapon::MakeSpecialShot(const SceneObject& shotOrigin) {
  static_cast<LauncherCalculator&>(Calculator()).Launch();
  const SceneObject* const muzzle = Muzzle();
  const Vec3 eye = shotOrigin.Position();
  battle::SpecialShotRequest shot{
      .WhenShotMadeTimestamp = BattleTimeMSec(), .WpnSlotIndex = SlotIndex, .KillstreakID = KillstreakID};
  FillShot(shot, shotOrigin, muzzle ? TrajectoryUtils::OriginBeforeWall(eye, muzzle->Position()) : eye);
  return shot;
}

GrenadeLauncherWeapon::GrenadeLauncherWeapon(const Recipe& recipe) : LauncherWeapon(recipe) {
  if (!recipe.record.GrenadeForGLData) throw std::runtime_error(Format("{0} has no grenade to launch", SystemName));
}

void GrenadeLauncherWeapon::FillShot(battle::SpecialShotRequest& shot, const SceneObject& shotOrigin,
                                     const Vec3& muzzle) const {
  shot.ThrowOriginData = {shot.WhenShotMadeTimestamp, muzzle, shotOrigin.Forward()};
}

void RocketLauncherWeapon::FillShot(battle::SpecialShotRequest& shot, const SceneObject& shotOrigin,
                                    const Vec3& muzzle) const {
  constexpr float kFlightWithoutHitMetres = 200;
  constexpr int kIgnitionMSec = 200;
  const Vec3 look = shotOrigin.Forward();
  const float reach = std::max(LongRange, kFlightWithoutHitMetres);  // obstacles within this distance stop the rocket
  const RaycastHit hit = Physics::Raycast({muzzle, look}, reach, LayersHelper::kMapLayers);
  const Vec3 target = hit ? hit.point : muzzle + look * kFlightWithoutHitMetres, way = target - muzzle;
  // `Velocity` is in metres per tenth of a second.
  const int flightMSec = Velocity > 0 ? static_cast<int>(way.Length() * 100 / Velocity) : 0;
  shot.Rotation = battle::PackedAngles(Quat::Look(way).EulerAngles());
  shot.Normal = way;
  const int now = shot.WhenShotMadeTimestamp;
  shot.Trajectory = {{muzzle, now}, {target, now + flightMSec + kIgnitionMSec}};
}

void RocketHomingLauncherWeapon::FillShot(battle::SpecialShotRequest& shot, const SceneObject& shotOrigin,
                                          const Vec3& muzzle) const {
  shot.ShotOrigin = muzzle;
  shot.Rotation = battle::PackedAngles(Quat::Look(shotOrigin.Forward()).EulerAngles());
}
