// The rocket launcher outside the map, and its rockets.

#include "engine/audio/AudioSource.h"
#include "engine/physics/Physics.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/units/air/SpecialShots.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/objects/RocketBattleUnit.h"
#include "game/core/types/LayersHelper.h"
#include "game/core/utils/SmoothingFactor.h"
#include "game/profile/items/KillStreak.h"

using namespace engine;
using battle::RocketArtilleryWaypoints;

namespace {

// --- Launcher

class RocketArtilleryLauncherBattleUnitView : public BattleUnitViewBase {
 public:
  // Needs a clip on the audio source. ProcessSpecialShotResponse calls this, not the control at
  // the moment it fires.
  void PlayLaunch() { _audioSource->PlayOnce(_audioSource->clip.Get()); }
  const SceneObject& BulletOrigin() const { return *_bulletOrigin; }
  static void Describe(ClassBuilder<RocketArtilleryLauncherBattleUnitView>& is);

 private:
  Ref<SceneObject> _bulletOrigin;
  Ref<AudioSource> _audioSource;
};
ENGINE_DESCRIBE(RocketArtilleryLauncherBattleUnitView) {
  is.Base<BattleUnitViewBase>();
  using Self = RocketArtilleryLauncherBattleUnitView;
  is.Fields<&Self::_bulletOrigin, &Self::_audioSource>();
}

// Holds the values that stay fixed for the whole strike. The control reads them through a const
// reference to this object, and sends each rocket as a special shot request in the name of this
// unit. The launch sound is played here, when the response to such a request is processed.
class RocketArtilleryLauncherBattleUnitUncontrollable : public BattleUnitBase, public ISpecialShotBattleUnit {
 public:
  // The path is picked first by the owner's team and then by the nearest start point. The number
  // of projectiles and their speed both become divisors later, the first for the delay between
  // shots and the second for the flight times in SpecialShotAlong, so neither may be zero.
  RocketArtilleryLauncherBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle)
      : BattleUnitBase(record, battle),
        waypoints(FlightPathOf(record, *battle, battle->MapWaypointsMngr().Data().RocketArtillerySwatWaypoints,
                               battle->MapWaypointsMngr().Data().RocketArtilleryTerrorWaypoints)),
        durationMSec(BattleUnitsFactory::Positive(record.DurationMSec, "DurationMSec")),
        projectileSpeed(BattleUnitsFactory::Positive(record.CustomProjectileSpeed, "CustomProjectileSpeed")),
        totalProjectilesCount(BattleUnitsFactory::Positive(record.CustomAmmoTotal, "CustomAmmoTotal")) {}

  const RocketArtilleryWaypoints waypoints;
  const int durationMSec;
  const float projectileSpeed;  // metres per second
  const int totalProjectilesCount;

  RocketArtilleryLauncherBattleUnitView* View() const {
    // The cast is unchecked, so the model that LoadView names must carry this view type. A missing
    // view stays null, and callers test for that.
    return static_cast<RocketArtilleryLauncherBattleUnitView*>(BattleUnitView());
  }

  void ProcessSpecialShotResponse() override {
    if (View()) View()->PlayLaunch();
  }

 protected:
  LoadedBattleUnitInfo LoadView() const override {
    return PersonModelLoader::LoadBattleUnit(
        std::string(KillStreak::GetKillstreakModelnameByType(KillStreakType::RocketArtillery)), -1);
  }
  void PrepareView(BattleUnitViewBase& view) override {
    // The height difference is dropped to keep the launcher level. A way of (30, -40, 30) gives
    // the direction (30, 0, 30).
    const Vec3 way = waypoints.TargetPoint - waypoints.StartPoint;
    view.Owner().SetRotation(Quat::Look({way.x, 0, way.z}));
  }
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;
};

// Fires rockets at regular intervals at random points of the target circle. A rocket ends at the first obstacle on its
// path.
class RocketArtilleryLauncherBattleUnitControllable : public IBattleUnitControllable {
 public:
  // The delay is an integer division that drops the remainder: 10000 ms for 3 rockets gives 3333
  // ms between shots.
  explicit RocketArtilleryLauncherBattleUnitControllable(const RocketArtilleryLauncherBattleUnitUncontrollable& unit)
      : _unit(unit),
        _delayBetweenShotsMSec(unit.durationMSec / unit.totalProjectilesCount),
        _projectilesLeft(unit.totalProjectilesCount) {}

  void CustomUpdateControllableUnit() override {
    // The time starts at 0, so the first rocket is due as soon as there is a view. Nothing is
    // counted before all three checks pass, so no rocket is lost while the view is missing.
    if (_projectilesLeft <= 0 || BattleTimeMSec() < _nextTimeToShot || !_unit.View()) return;
    --_projectilesLeft;
    // Counts from now, not from the time the shot was due. With a delay of 500 ms, a shot due at
    // 1000 but fired at 1020 puts the next one at 1520. A slow frame therefore delays the
    // remaining rockets and never causes a burst.
    _nextTimeToShot = BattleTimeMSec() + _delayBetweenShotsMSec;
    std::vector<Vec3> points = FlightPath::ToRandomPointOnTargetCircle(_unit.waypoints).CalculateProjectileTrajectory();
    // The rocket has to leave from the launcher's muzzle, not from the calculated start. This
    // comes before the obstacle test, so that the first segment is tested from the real origin.
    points.front() = _unit.View()->BulletOrigin().Position();
    EndAtObstacle(points);
    _unit.Report(SpecialShotAlong(points, _unit.projectileSpeed));
  }

 private:
  // Tests the segments in flight order, so the first hit found is the earliest one. If the segment
  // from point 1 to point 2 is blocked, `next` is 2: points 0 and 1 remain, and the hit point
  // becomes the third and last. At least two points are left after a hit, which SpecialShotAlong
  // needs for its direction.
  static void EndAtObstacle(std::vector<Vec3>& points) {
    for (size_t next = 1; next < points.size(); ++next) {
      const RaycastHit obstacle = Physics::Linecast(points[next - 1], points[next], LayersHelper::kMapLayers);
      if (!obstacle) continue;
      points.resize(next);
      return points.push_back(obstacle.point);
    }
  }

  // Stays valid because the unit owns this control.
  const RocketArtilleryLauncherBattleUnitUncontrollable& _unit;
  const int _delayBetweenShotsMSec;
  int _projectilesLeft, _nextTimeToShot = 0;
};

// Defined down here because it needs the complete control class, which in turn uses the members of
// the unit.
std::unique_ptr<IBattleUnitControllable> RocketArtilleryLauncherBattleUnitUncontrollable::CreateControl() {
  return std::make_unique<RocketArtilleryLauncherBattleUnitControllable>(*this);
}

// --- Rocket

class RocketArtilleryProjectileBattleUnitView : public RocketBattleUnitView {
 public:
  // Faster rockets also turn faster. With the ratio 0.2, a speed of 20 gives 4 per second, so a
  // frame of 0.02 s covers 8% of the remaining rotation.
  void SetMoveSpeed(float speed) { _rotationLerpSpeed = _rotationSpeedToMovingSpeedRatio * speed; }
  void SetTargetRotation(const Quat& rotation) { _targetRotation = rotation; }
  void CustomUpdate() override {
    Owner().SetRotation(Lerp(Owner().Rotation(), _targetRotation, _rotationLerpSpeed * Time::Delta()));
  }

  float FlightAudioClipDurationSec() const { return _flightAudioSource->clip->Seconds(); }
  void PlayFlightAudioSource() {
    // The view is pooled and can play this sound for many rockets, so the original pitch is stored
    // only once. Otherwise the changes would add up, for example from 1 to 1.2 and then to 1.4.
    if (!_defaultPitch) _defaultPitch = _flightAudioSource->pitch;
    _flightAudioSource->pitch = *_defaultPitch + (Random::Value() < 0.5f ? -_randomPitchDelta : _randomPitchDelta);
    _flightAudioSource->Play();
  }
  static void Describe(ClassBuilder<RocketArtilleryProjectileBattleUnitView>& is);

 private:
  Ref<AudioSource> _flightAudioSource;
  float _randomPitchDelta = 0.2f, _rotationSpeedToMovingSpeedRatio = 0.2f;
  float _rotationLerpSpeed = 1;  // fraction of the remaining rotation per second
  Quat _targetRotation;
  std::optional<float> _defaultPitch;
};
ENGINE_DESCRIBE(RocketArtilleryProjectileBattleUnitView) {
  using Self = RocketArtilleryProjectileBattleUnitView;
  is.Base<RocketBattleUnitView>();
  is.Fields<&Self::_flightAudioSource, &Self::_randomPitchDelta, &Self::_rotationSpeedToMovingSpeedRatio>();
}

// Must live as long as the program, because BombardmentProjectile keeps a reference to it and not
// a copy.
constexpr BombardmentProjectile::Kind kArtilleryRocket{
    .effect = "RocketArtilleryProjectileExplosion", .effectNormal = {}, .shakeDistance = 45, .vibrationMSec = 200};

class RocketArtilleryProjectileBattleUnitUncontrollable : public BombardmentProjectile {
 public:
  RocketArtilleryProjectileBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle)
      : BombardmentProjectile(record, battle, kArtilleryRocket),
        _moveSpeed(BattleUnitsFactory::Required(record.MoveSpeed, "MoveSpeed")) {}

  void ProcessInterpolationResults(const Vec3& position, const Vec3&) override {
    // Must be calculated before the position is set, or the step would be zero. The reported
    // rotation is ignored: the rocket looks where it moves, and keeps its last target while it
    // stands still.
    const Vec3 step = position - CurrentPosition();
    if (step != Vec3()) View()->SetTargetRotation(Quat::Look(step));
    // The empty rotation leaves the current one unchanged, because the view turns gradually in its
    // own update.
    SetPositionAndRotation(position, {});
  }
  // Starts the flight sound so that it ends when the rocket lands.
  void CustomUpdateView() override {
    BombardmentProjectile::CustomUpdateView();
    if (_hasWhistled || !View() || View()->IsDead()) return;
    // The last point of the trajectory carries the landing time. With a clip of 2.5 s, nothing
    // happens at 3000 ms before landing, and the sound starts in the first frame with less than
    // 2500 ms left. If the whole flight is shorter than the clip, it starts with the first update.
    const int msecLeft = MoveTrajectory().back().Timestamp - BattleTimeMSec();
    if (static_cast<float>(msecLeft) * 0.001f >= View()->FlightAudioClipDurationSec()) return;
    _hasWhistled = true;
    View()->PlayFlightAudioSource();
  }
  // Whether the smoke has disappeared, too. It remains for a while after the rocket is gone.
  bool HasLeft() const override { return !View() || !View()->HasSmoke(); }

 protected:
  void PrepareView(BattleUnitViewBase& view) override {
    View()->SetMoveSpeed(_moveSpeed);
    // The base class has already placed the model, so this is the new rocket's rotation. Without
    // it, a pooled view would turn towards the target of its previous flight.
    View()->SetTargetRotation(view.Owner().Rotation());
    BombardmentProjectile::PrepareView(view);
    // Undoes the hiding from an earlier flight of the same pooled view.
    View()->SetRocketVisible(true);
  }
  void HideBody(BattleUnitViewBase&) override { View()->SetRocketVisible(false); }
  // Hides only the body. The view stays until HasLeft reports that the smoke is gone.
  void ShowEnd(battle::DestroyReason) override { View()->SetRocketVisible(false); }

 private:
  RocketArtilleryProjectileBattleUnitView* View() const {
    return static_cast<RocketArtilleryProjectileBattleUnitView*>(BattleUnitView());
  }

  const float _moveSpeed;
  bool _hasWhistled = false;
};

// The initializer registers both units as a side effect. Because of &&, the second definition runs
// only if the first one returned true.
const bool isRocketArtilleryDefined =
    BattleUnitsFactory::Define<RocketArtilleryLauncherBattleUnitUncontrollable>(BattleUnitType::RocketArtilleryLauncher,
                                                                                BattleUnitsFactory::Owned::ByPlayer) &&
    BattleUnitsFactory::Define<RocketArtilleryProjectileBattleUnitUncontrollable>(
        BattleUnitType::RocketArtilleryProjectile, BattleUnitsFactory::Owned::ByPlayer);

}  // namespace
