// The bomber and its bombs.

#include "engine/base/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Fading.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/units/air/PlaneRun.h"
#include "game/battle/units/air/SpecialShots.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/core/types/LayersHelper.h"
#include "game/profile/items/KillStreak.h"

using namespace engine;
using battle::PlaneBombingLineWaypoints;

namespace {

// --- Plane

class PlaneBombingLineBattleUnitView : public BattleUnitViewBase {
 public:
  // The object from which the bombs fall, along its downward axis.
  const SceneObject& BulletOrigin() const { return *_bulletOrigin; }
  float MoveLerpSpeed() const { return _moveLerpSpeed; }
  static void Describe(ClassBuilder<PlaneBombingLineBattleUnitView>& is);

 private:
  Ref<SceneObject> _bulletOrigin;
  // Share of the distance to the path point that the plane covers per second, so a higher value
  // makes it trail less.
  float _moveLerpSpeed = 3;
};
ENGINE_DESCRIBE(PlaneBombingLineBattleUnitView) {
  using Self = PlaneBombingLineBattleUnitView;
  is.Base<BattleUnitViewBase>();
  is.Fields<&Self::_bulletOrigin, &Self::_moveLerpSpeed>();
}

// The bomber as every client sees it: it takes its line and bomb data from the record, fades its
// model in and out and runs the siren. Movement and bomb drops are left to the control object.
class PlaneBombingLineBattleUnitUncontrollable : public BattleUnitBase {
 public:
  // The values have to be above zero because later code divides by two of them: PlaneRun by the
  // duration, and the bomb interval by the bomb count.
  PlaneBombingLineBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle)
      : BattleUnitBase(record, battle),
        line(LineOf(record, *battle)),
        durationMSec(BattleUnitsFactory::Positive(record.DurationMSec, "DurationMSec")),
        bombSpeed(BattleUnitsFactory::Positive(record.CustomProjectileSpeed, "CustomProjectileSpeed")),
        totalBombCount(BattleUnitsFactory::Positive(record.CustomAmmoTotal, "CustomAmmoTotal")) {}

  const PlaneBombingLineWaypoints line;
  const int durationMSec;
  const float bombSpeed;  // in units of 5 metres per second
  const int totalBombCount;

  // The cast is unchecked, so the loaded model must carry this view type. Null while there is no
  // view.
  PlaneBombingLineBattleUnitView* View() const {
    return static_cast<PlaneBombingLineBattleUnitView*>(BattleUnitView());
  }

 protected:
  LoadedBattleUnitInfo LoadView() const override {
    return PersonModelLoader::LoadBattleUnit(
        std::string(KillStreak::GetKillstreakModelnameByType(KillStreakType::PlaneBombingLine)), -1);
  }
  // The plane fades in at the start, and fades out after it has dropped its bombs.
  void CustomUpdateView() override {
    constexpr float kFadeSeconds = 1;
    BattleUnitBase::CustomUpdateView();
    // The component is set in PrepareView, so there is nothing to fade before that.
    if (!_fading) return;
    const float flown = Time::Now() - _startTime, end = static_cast<float>(durationMSec) * 0.001f;
    // With a 20 s flight and bombing that ends at 0.7, the plane is gone at 15 s: opacity is 0.5
    // after 0.5 s, 1 in the middle, 0.6 at 14.4 s and 0 from 15 s on. If bombing ends at 0.98, the
    // limit is 20 s and not 20.6 s, so the fade still finishes within the flight.
    const float gone = std::min(end * line.FinishBombingProgress + kFadeSeconds, end);
    _fading->opacity = Clamp01(std::min(flown, gone - flown) / kFadeSeconds);
  }
  void PrepareView(BattleUnitViewBase& view) override {
    _fading = view.GetComponent<Fading>();
    if (!_fading) _fading = &view.Owner().AddComponent<Fading>();
    // Starts invisible, so the model does not flash up before the first update sets the opacity.
    _fading->opacity = 0;
    view.Owner().SetRotation(Quat::Look(line.MiddlePoint - line.StartPoint));
    BattleEffectsManager::Instance().PlayWarningSiren();
  }
  void ReleaseView(BattleUnitViewBase&) override {
    // The siren is shared by all bombers. With two in the battle, releasing the first leaves it
    // on, because the second is still in the list; releasing the last one stops it.
    const bool isLast = std::ranges::none_of(Battle().BattleUnits(), [this](const Ref<BattleUnitBase>& other) {
      return other && other.Get() != this && other->Type() == Type();
    });
    if (isLast) BattleEffectsManager::Instance().StopWarningSiren();
  }
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;

 private:
  const float _startTime = Time::Now();
  Ref<Fading> _fading;

  // Joins the lines of both teams into one list, Swat first and then Terror, and lets FlightPathOf
  // choose from it for this record. The list is a copy, so the map's data stays unchanged.
  static PlaneBombingLineWaypoints LineOf(const battle::BattleUnitDataContract& record, const IBattle& battle) {
    const battle::MapWaypointsDataContract& map = battle.MapWaypointsMngr().Data();
    std::vector<PlaneBombingLineWaypoints> lines = map.PlaneBombingLineSwatWaypoints;
    std::ranges::copy(map.PlaneBombingLineTerrorWaypoints, std::back_inserter(lines));
    return FlightPathOf(record, battle, std::move(lines));
  }
};

// Flies the bomber and spaces its bombs evenly over the bombing stretch. It is created only for a
// unit that has a view.
class PlaneBombingLineBattleUnitControllable : public IBattleUnitControllable {
 public:
  explicit PlaneBombingLineBattleUnitControllable(PlaneBombingLineBattleUnitUncontrollable& unit)
      : _unit(unit),
        _run(FlightPath::Of(unit.line), static_cast<float>(unit.durationMSec) * 0.001f, unit.CurrentPosition()),
        _currBombCount(unit.totalBombCount) {
    const FlightPath& way = _run.Way();
    // Measures a way as two straight legs through the middle point. For the bombing stretch this
    // presumes that the middle point lies between its start and its finish.
    const auto lengthVia = [&](const Vec3& from, const Vec3& to) {
      return Distance(from, way.MiddlePoint) + Distance(way.MiddlePoint, to);
    };
    const float speed = lengthVia(way.StartPoint, way.TargetPoint) / _run.DurationSec();
    const float bombingPath =
        lengthVia(way.GetPosition(unit.line.StartBombingProgress), way.GetPosition(unit.line.FinishBombingProgress));
    // A path of 400 m in 20 s gives 20 m/s; a bombing stretch of 200 m then takes 10000 ms, and 8
    // bombs fall 1250 ms apart. The first falls as soon as the stretch begins, so the last is due
    // after 8750 ms, with one interval to spare.
    _intervalMSec = static_cast<int>(bombingPath / speed * 1000) / unit.totalBombCount;
  }

  void CustomUpdateControllableUnit() override {
    if (!_unit.View()) return;
    const Vec3 from = _unit.CurrentPosition(), goal = _run.Advance();
    // The plane follows the path point with a lag: at speed 3, a 0.02 s frame covers 6% of the
    // gap. The limit of 1 keeps a long frame from overshooting.
    const Vec3 to = Lerp(from, goal, std::min(1.0f, _unit.View()->MoveLerpSpeed() * Time::Delta()));
    const Vec3 rotation = Quat::Look(to - from).EulerAngles();
    _unit.SetPositionAndRotation(to, rotation);
    _unit.Report(battle::BattleUnitMoveRequest{.Timestamp = BattleTimeMSec(), .Position = to, .Rotation = rotation});

    // Depends on the progress of the path point, which the plane itself trails. The progress runs
    // on past 1, so the upper bound is needed to end the bombing.
    const bool isOverTarget =
        _run.Progress() > _unit.line.StartBombingProgress && _run.Progress() < _unit.line.FinishBombingProgress;
    if (isOverTarget && _currBombCount > 0 && BattleTimeMSec() >= _nextTimeToShot) DropBomb();
  }

 private:
  // Drops a bomb. If there is no ground below the plane, tries again in the next frame.
  void DropBomb() {
    constexpr float MAX_RAYCAST_DIST = 200, kMetresPerSpeed = 5;
    const SceneObject& bay = _unit.View()->BulletOrigin();
    const RaycastHit ground = Physics::Raycast({bay.Position(), -bay.Up()}, MAX_RAYCAST_DIST, LayersHelper::kMapLayers);
    // Leaves before the count and the next drop time change, so a miss costs no bomb and no
    // waiting time.
    if (!ground) return;
    --_currBombCount;
    // Counts from the actual drop and not from the time it was due, so a delay is not made up by
    // several bombs in quick succession.
    _nextTimeToShot = BattleTimeMSec() + _intervalMSec;
    // Only reports the bomb's path from the bay to the ground; no bomb is created here. A speed of
    // 4 in the record means 20 metres per second.
    _unit.Report(SpecialShotAlong(std::array{bay.Position(), ground.point}, _unit.bombSpeed * kMetresPerSpeed));
  }

  PlaneBombingLineBattleUnitUncontrollable& _unit;
  PlaneRun _run;
  // The next drop time is in battle time, in milliseconds. Zero lets the first bomb fall without a
  // wait.
  int _currBombCount, _intervalMSec = 0, _nextTimeToShot = 0;
};

std::unique_ptr<IBattleUnitControllable> PlaneBombingLineBattleUnitUncontrollable::CreateControl() {
  return View() ? std::make_unique<PlaneBombingLineBattleUnitControllable>(*this) : nullptr;
}

// --- Bomb

class PlaneBombingLineProjectileBattleUnitView : public BattleUnitViewBase {
 public:
  static void Describe(ClassBuilder<PlaneBombingLineProjectileBattleUnitView>& is);
};
ENGINE_DESCRIBE(PlaneBombingLineProjectileBattleUnitView) {
  is.Base<BattleUnitViewBase>();
}

constexpr BombardmentProjectile::Kind kAirbomb{
    .effect = "Explosion_airbomb_BATTLEUNIT", .effectNormal = Vec3::Up(), .shakeDistance = 70, .vibrationMSec = 350};

// Binds the shared projectile behaviour to the airbomb's effects, which leaves the constructor
// with just the record and the battle, like the other units registered here.
class PlaneBombingLineProjectileBattleUnitUncontrollable : public BombardmentProjectile {
 public:
  PlaneBombingLineProjectileBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle)
      : BombardmentProjectile(record, battle, kAirbomb) {}
};

// The second registration runs only if the first one returns true.
const bool areBombersDefined = BattleUnitsFactory::Define<PlaneBombingLineBattleUnitUncontrollable>(
                                   BattleUnitType::PlaneBombingLine, BattleUnitsFactory::Owned::ByPlayer) &&
                               BattleUnitsFactory::Define<PlaneBombingLineProjectileBattleUnitUncontrollable>(
                                   BattleUnitType::PlaneBombingLineProjectile, BattleUnitsFactory::Owned::ByPlayer);

}  // namespace
