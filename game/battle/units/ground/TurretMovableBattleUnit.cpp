/*
 * Runs a gun vehicle that picks a target, aims at it and shoots. In each update the control first
 * checks whether its current target is visible, and that result decides the rest: fight, follow a
 * path, or, if the vehicle cannot move, look for any target in sight. Each change of target goes
 * through SetAgroUnit, which keeps the visibility check on the same unit. Where the unit has a
 * view but no control, the gun is aimed from the hit points of incoming shots instead.
 */
#include "engine/base/Time.h"
#include "engine/navigation/NavAgent.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/units/core/BattleUnitShotCalculator.h"
#include "game/battle/units/core/BattleUnitVisibilityController.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/core/TeamScaner.h"
#include "game/battle/units/ground/Driving.h"
#include "game/battle/units/ground/MachineBattleUnit.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/battle/world/navigation/NavMeshSurfacesController.h"
#include "game/net/battle/operations/UnitOperations.h"

using namespace engine;

namespace {

// --- View

// A gun that turns on its vehicle, but only up to a maximum angle.
class TurretMovableGunView : public MachineGunView {
 public:
  const SceneObject& ShotRaycastOrigin() const { return *_shotRaycastOrigin; }
  float MinDotToShot() const { return _minDotToShot; }
  float GunAimLerpPowerForUncontrollable() const { return _gunAimLerpPowerForUncontrollable; }

  // Moves the gun by a share of the remaining rotation. The direction is first brought into the
  // space of the mount, which does not turn with the gun, so the limit is measured from the
  // vehicle's forward direction. For a point 90 degrees to the side and a limit of 45, the goal is
  // 45 degrees; from rest, a share of 0.2 turns the gun by 9. The share is capped at 1 so that a
  // long frame cannot turn the gun past its goal.
  void AimAt(const Vec3& point, float share) {
    const SceneObject& mount = *_gunRotator->Parent();
    const Vec3 way = mount.Rotation().Inverse() * (point - _shotRaycastOrigin->Position());
    const Quat aim = RotateTowards(Quat(), Quat::Look(way), _maxGunAngle);
    SetAim(Slerp(_aim, aim, std::min(share, 1.0f)));
  }
  void OnEnable() override { SetAim(Quat()); }
  static void Describe(ClassBuilder<TurretMovableGunView>& is);

 private:
  // Splits the aim into yaw for the rotator and pitch for the tilter, and drops the roll. The
  // whole rotation is kept in _aim, from which the next Slerp starts.
  void SetAim(const Quat& aim) {
    _aim = aim;
    const Vec3 angles = aim.EulerAngles();
    _gunRotator->SetLocalEulerAngles({0, angles.y, 0});
    _gunTilter->SetLocalEulerAngles({angles.x, 0, 0});
  }

  Ref<SceneObject> _gunRotator, _gunTilter, _shotRaycastOrigin;
  // The angle is in degrees. The dot product is a cosine: 0.985 allows an error of about 10
  // degrees.
  float _maxGunAngle = 45, _minDotToShot = 0.985f, _gunAimLerpPowerForUncontrollable = 30;
  Quat _aim;
};
ENGINE_DESCRIBE(TurretMovableGunView) {
  using Self = TurretMovableGunView;
  is.Base<MachineGunView>();
  is.Fields<&Self::_gunRotator, &Self::_gunTilter, &Self::_shotRaycastOrigin, &Self::_maxGunAngle, &Self::_minDotToShot,
            &Self::_gunAimLerpPowerForUncontrollable>();
}

class TurretMovableBattleUnitView : public MachineBattleUnitView {
 public:
  TurretMovableGunView& GunView() const { return *_gunView; }
  static void Describe(ClassBuilder<TurretMovableBattleUnitView>& is);

 private:
  Ref<TurretMovableGunView> _gunView;
};
ENGINE_DESCRIBE(TurretMovableBattleUnitView) {
  is.Base<MachineBattleUnitView>();
  is.Fields<&TurretMovableBattleUnitView::_gunView>();
}

// --- Unit

constexpr MachineBattleUnit::Kind kCrawler{"MiasTurret", "MiasTurretMovableBlow", "MiasTurretHideEffect"};

// A gun on wheels. It drives until it sees an enemy, and fires from there.
class TurretMovableBattleUnitUncontrollable : public GunBattleUnit {
 public:
  TurretMovableBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle)
      : GunBattleUnit(record, battle, kCrawler),
        MoveSpeed(BattleUnitsFactory::Required(record.MoveSpeed, "MoveSpeed")),
        RotationSpeed(record.RotationSpeed.value_or(0)),
        AimSpeed(record.AimSpeed.value_or(0)) {}

  // Only the move speed is required. A missing rotation or aim speed becomes 0, which gives a
  // share of 0, so that part does not turn.
  const float MoveSpeed, RotationSpeed, AimSpeed;  // metres per second; fractions of the remaining rotation per second
  TurretMovableBattleUnitView* View() const { return static_cast<TurretMovableBattleUnitView*>(BattleUnitView()); }

  void ProcessShootingData(const battle::BattleUnitShotEvent& shotData) override {
    if (View() && !Control()) {
      TurretMovableGunView& gun = View()->GunView();
      // This runs once for each shot, not in each frame. At 60 frames per second the share is 30 /
      // 60, so each shot brings the gun halfway to the hit point.
      gun.AimAt(shotData.HitPoint, gun.GunAimLerpPowerForUncontrollable() * Time::Delta());
    }
    GunBattleUnit::ProcessShootingData(shotData);
  }

 protected:
  MachineGunView& Gun() const override { return View()->GunView(); }
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;
};

// --- Control

class TurretMovableBattleUnitControllable : public MachineControl {
 public:
  // Needs a unit with a view, because the gun's objects are taken from it here. A vehicle with no
  // speed, or on a map without a surface for its agent type, stays where it is and works as a
  // fixed gun.
  TurretMovableBattleUnitControllable(const TurretMovableBattleUnitUncontrollable& unit, const IBattle& battle)
      : MachineControl(unit, battle),
        _unit(unit),
        _canMove(unit.MoveSpeed > 0 &&
                 battle.NavMeshSurfacesCtrl().HasAnyNavMeshSurfaceForAgent(NavMeshAgentType::TurretMovable)),
        _driver(unit, unit.MoveSpeed),
        _shotCalculator(unit.Weapon(), *unit.UnitOwner(), battle, unit.View()->GunView().ShotOrigin()),
        _targetVisibilityCtrl(unit.View()->GunView().ShotRaycastOrigin(), kSightBlockingLayers),
        _targetsVisibilityCtrlPool(unit.View()->GunView().ShotRaycastOrigin(), kSightBlockingLayers) {
    // The control turns the vehicle itself, towards its target or along its path, and the agent
    // must not turn it as well.
    _driver.Agent().updatesRotation = false;
  }

  void CustomUpdateControllableUnit() override {
    if (_unit.View()->IsDead()) return;
    if (_agroUnit && (_agroUnit->IsDead() || !_agroUnit->MustTakePartInAutoAiming())) SetAgroUnit(nullptr);
    const auto seen = _targetVisibilityCtrl.Process();
    // With a medium range of 30, a vehicle that can move aims at an enemy 40 metres away but does
    // not fight yet. A fixed one fights at any distance, since it cannot get closer.
    _isFighting = seen && (!_canMove || seen->distance < _unit.Weapon().MediumRange);
    if (seen) _unit.View()->GunView().AimAt(seen->point->Owner().Position(), _unit.AimSpeed * Time::Delta());
    if (_isFighting) {
      _driver.Agent().isStopped = true;
      _driver.RotateTo(seen->point->Owner().Position(), _unit.RotationSpeed * Time::Delta());
      CalculateShooting(seen->point->Owner().Position());
    } else if (_canMove) {
      DriveToTarget();
    } else {
      TraceSuitableTargetByVisibility();
    }
    _driver.ReportPose();
  }

  // Attacks the shooter, unless the gun is already fighting another target.
  void OnDamaged(const BaseCombatUnit* shooter) override {
    if (!_isFighting && IsAggressor(shooter)) SetAgroUnit(const_cast<BaseCombatUnit*>(shooter));
  }

 private:
  static constexpr int kSightBlockingLayers = LayersHelper::Mask(LayersHelper::DEFAULT);
  static constexpr float kTargetTraceByNavmeshDelaySec = 3, kTargetTraceByVisibilityDelaySec = 0.5f;

  // Clears the fighting state as well, because it was true of the old target only. The next update
  // works it out again for the new one.
  void SetAgroUnit(BaseCombatUnit* unit) {
    _agroUnit = unit;
    _isFighting = false;
    _targetVisibilityCtrl.SetTargetPointsToCheck(unit);
  }

  void CalculateShooting(const Vec3& target) {
    const TurretMovableGunView& gun = _unit.View()->GunView();
    const Vec3 way = (target - gun.ShotRaycastOrigin().Position()).Normalized();
    if (_unit.Weapon().LoadedAmmo < 1 || Dot(way, gun.ShotRaycastOrigin().Forward()) <= gun.MinDotToShot()) return;
    if (const auto shot = _shotCalculator.Fire()) _unit.Report(*shot);
  }

  // Drives towards a target that the gun cannot hit from its current position. Every three seconds, updates the target
  // and the path.
  void DriveToTarget() {
    _traceTimer += Time::Delta();
    if (_traceTimer >= kTargetTraceByNavmeshDelaySec) {
      _traceTimer = 0;
      NavPath path;
      // Keeps the current target as long as a path leads to it. Otherwise the scanner chooses one
      // and fills in the path, so below the path belongs to the current target in both cases.
      if (!_agroUnit || !FindPathTo(*_agroUnit, path)) {
        SetAgroUnit(
            TeamScaner::GetClosestTargetForWeaponPursuerBattleUnit(*_unit.View(), _driver.Agent(), Battle(), path));
      }
      _agroUnit ? void(_driver.Agent().SetPath(path)) : _driver.Agent().ResetPath();
    }
    _driver.RotateToNavMeshDestination(_unit.RotationSpeed * Time::Delta());
  }

  // A target that is off the navigation surface may have no direct path. The second try goes to
  // the nearest surface point within 5 metres of it, and fails if there is none.
  bool FindPathTo(const BaseCombatUnit& target, NavPath& path) {
    constexpr float kMaxDistanceToSurface = 5;  // metres
    NavAgent& agent = _driver.Agent();
    if (agent.CalculatePath(target.WorldPosition(), path)) return true;
    const auto near =
        Navigation::Sample(target.WorldPosition(), kMaxDistanceToSurface, {agent.agentTypeId, agent.areaMask});
    return near && agent.CalculatePath(*near, path);
  }

  void TraceSuitableTargetByVisibility() {
    _traceTimer += Time::Delta();
    if (_traceTimer >= kTargetTraceByVisibilityDelaySec) {
      _traceTimer = 0;
      // An update either renews the list of candidates or checks their visibility. A unit found
      // here becomes the target now, and is aimed at from the next update on.
      _targetsVisibilityCtrlPool.SetTargetPointsToCheck(
          TeamScaner::GetDistanceSortedActiveTargetsForBattleUnit(*_unit.View(), Battle()));
    } else if (BaseCombatUnit* const seen = _targetsVisibilityCtrlPool.Process(); seen && seen != _agroUnit.Get()) {
      SetAgroUnit(seen);
    }
  }

  const TurretMovableBattleUnitUncontrollable& _unit;
  const bool _canMove;
  BattleUnitDriver _driver;
  BattleUnitShotCalculator _shotCalculator;
  BattleUnitVisibilityController _targetVisibilityCtrl;
  BattleUnitVisibilityControllersPool _targetsVisibilityCtrlPool;
  Ref<BaseCombatUnit> _agroUnit;
  bool _isFighting = false;  // its target is visible and within range
  float _traceTimer = 0;
};

std::unique_ptr<IBattleUnitControllable> TurretMovableBattleUnitUncontrollable::CreateControl() {
  return View() ? std::make_unique<TurretMovableBattleUnitControllable>(*this, Battle()) : nullptr;
}

const bool isTurretMovableDefined = BattleUnitsFactory::Define<TurretMovableBattleUnitUncontrollable>(
    BattleUnitType::TurretMovable, BattleUnitsFactory::Owned::ByPlayer);

}  // namespace
