#include "engine/base/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/battle/contracts/AngleComparableProjection.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/units/core/BattleUnitShotCalculator.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/core/TeamScaner.h"
#include "game/battle/units/ground/MachineBattleUnit.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/net/battle/operations/UnitOperations.h"

using namespace engine;

namespace {

// --- View

// The turret's gun. Its barrels start to spin with the first shot, and slow down some time after the last one.
class TurretGunView : public MachineGunView {
 public:
  void SingleShotEffect() override {
    MachineGunView::SingleShotEffect();
    _turnTime = 1 / _shotSpeed;
    _currentSpinTime = 0;
  }

  void OnFrame() override {
    if (_turnTime <= 0 || !_barrels) return;
    _currentSpinTime += Time::Delta();
    if (_currentSpinTime >= _turretShotSpinTimeout) _turnTime += Time::Delta() * _stoppageSpeed;
    if (_turnTime >= kMaxTurnSeconds) _turnTime = 0;
    if (_turnTime <= 0) return;
    _barrels->SetLocalRotation(_barrels->LocalRotation() * Quat::Euler({0, 0, 360 * Time::Delta() / _turnTime}));
  }
  void OnDisable() override { _turnTime = 0; }
  static void Describe(ClassBuilder<TurretGunView>& is);

 private:
  static constexpr float kMaxTurnSeconds = 2;

  Ref<SceneObject> _barrels;
  // Rotations per second while firing. After that, each rotation gets longer by `_stoppageSpeed` seconds per second.
  float _shotSpeed = 4, _stoppageSpeed = 1;
  float _turretShotSpinTimeout = 0.3f;
  // Seconds that a rotation of the barrels takes (0: at rest), and seconds since the last shot.
  float _turnTime = 0, _currentSpinTime = 0;
};
ENGINE_DESCRIBE(TurretGunView) {
  using Self = TurretGunView;
  is.Base<MachineGunView>();
  is.Fields<&Self::_barrels, &Self::_shotSpeed, &Self::_stoppageSpeed, &Self::_turretShotSpinTimeout>();
}

class TurretBattleUnitView : public MachineBattleUnitView {
 public:
  MachineGunView& Gun() const { return *_turretGunView; }
  const engine::Camera& Camera() const { return *_camera; }
  // The pivot of the gun. It is inside the turret's body, so the body never blocks lines of sight from this point.
  const SceneObject& UpDownTransform() const { return *_upDownTransform; }

  // In degrees. x: pitch of the gun; y: yaw of its mount.
  Vec3 CurrentRotation() const {
    return {_upDownTransform->LocalEulerAngles().x, _orbitalTransform->LocalEulerAngles().y, 0};
  }
  void SetTurretGunOrientation(const Vec3& rotation) {
    _orbitalTransform->SetLocalEulerAngles({0, rotation.y, 0});
    _upDownTransform->SetLocalEulerAngles({rotation.x, 0, 0});
  }

  Vec3 ViewDirection() const override { return _orbitalTransform->Forward(); }
  static void Describe(ClassBuilder<TurretBattleUnitView>& is);

 private:
  Ref<TurretGunView> _turretGunView;
  Ref<SceneObject> _upDownTransform, _orbitalTransform;
  Ref<engine::Camera> _camera;  // the angles to targets are measured from it
};
ENGINE_DESCRIBE(TurretBattleUnitView) {
  using Self = TurretBattleUnitView;
  is.Base<MachineBattleUnitView>();
  is.Fields<&Self::_turretGunView, &Self::_upDownTransform, &Self::_orbitalTransform, &Self::_camera>();
}

// --- Unit

constexpr MachineBattleUnit::Kind kTurret{"Turret", "TurretBlow", "TurretHideEffect"};

class TurretBattleUnitUncontrollable : public GunBattleUnit {
 public:
  TurretBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle)
      : GunBattleUnit(record, battle, kTurret) {}

  TurretBattleUnitView* View() const { return static_cast<TurretBattleUnitView*>(BattleUnitView()); }

 protected:
  MachineGunView& Gun() const override { return View()->Gun(); }
  Vec3 CurrentRotation() const override { return View()->CurrentRotation(); }
  void SetPositionAndRotation(std::optional<Vec3> position, std::optional<Vec3> rotation) override {
    BattleUnitBase::SetPositionAndRotation(position, {});
    if (View() && rotation) View()->SetTurretGunOrientation(*rotation);
  }
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;
};

// --- Control

// Aims and fires the turret's gun. The turret only sees targets ahead of it, but turns towards a shooter in another
// direction.
class TurretBattleUnitControllable : public MachineControl {
 public:
  static constexpr int SCAN_PERIOD_MSEC = 100;
  static constexpr float MIN_SHOOT_ANGLE = 10;
  static constexpr int LAYER_MASK = BattleUnitShotCalculator::LAYER_MASK_TO_HIT;

  TurretBattleUnitControllable(const TurretBattleUnitUncontrollable& unit, const IBattle& battle)
      : MachineControl(unit, battle),
        _unit(unit),
        _shotCalculator(unit.Weapon(), *unit.UnitOwner(), battle, unit.View()->Gun().ShotOrigin()),
        _prevRotation(unit.View()->CurrentRotation()) {}

  void CustomUpdateControllableUnit() override {
    if (!_unit.View() || _unit.View()->IsDead()) return;
    const AngleComparableProjection target = FindTarget();
    const bool isTargetTracked = target.isContainTarget() ? TurnToTarget(target) : TurnToAggressor();
    if (isTargetTracked) ReportRotation();
    if (!isTargetTracked || !target.IsContainerVisibleByObject || target.Angle >= MIN_SHOOT_ANGLE) return;
    if (_unit.Weapon().LoadedAmmo <= 0) return;
    if (const auto shot = _shotCalculator.Fire()) _unit.Report(*shot);
  }

  void OnDamaged(const BaseCombatUnit* shooter) override {
    if (IsAggressor(shooter)) _agroBattleItem = const_cast<BaseCombatUnit*>(shooter);
  }

 private:
  // Angles between the turret's forward direction and a target, in degrees. Up to the first one, the turret turns at
  // full speed. Beyond the second one, it does not see the target.
  static constexpr float kFullSpeedAngle = 0.25f, kSightAngle = 45;
  static constexpr float kMinSpeed = 5;              // fraction of the remaining rotation per second
  static constexpr float kMaxSightMetres = 500;      // metres at which the turret can see a shooter
  static constexpr float kMinRotationDelta = 0.04f;  // degrees squared

  // Updates the list of possible targets from time to time, because it changes slowly. FindTarget checks their
  // positions in each frame.
  void LookAround() {
    if (BattleTimeMSec() <= _nextTimeToLookAround) return;
    _nextTimeToLookAround = BattleTimeMSec() + SCAN_PERIOD_MSEC;
    _candidates.clear();
    for (BaseCombatUnit* const target :
         TeamScaner::GetDistanceSortedActiveTargetsForBattleUnit(*_unit.View(), Battle())) {
      _candidates.emplace_back(target);
    }
  }

  AngleComparableProjection FindTarget() {
    LookAround();
    const TurretBattleUnitView& view = *_unit.View();
    AngleComparableProjection nearest;
    for (const Ref<BaseCombatUnit>& target : _candidates) {
      if (!target || target->IsDead() || !target->MustTakePartInAutoAiming()) continue;
      if (!Battle().GameMode().AreEnemies(view, *target)) continue;
      const Vec3 way = target->WorldPosition() - view.Camera().Owner().Position();
      // Degrees. Skips targets that are clearly out of sight. Far larger than `kSightAngle`, because this angle is
      // measured to the target's feet, and the rest of its body may be closer to the centre of the view.
      constexpr float kRoughAngle = 90;
      if (Angle(way, view.Camera().Owner().Forward()) > kRoughAngle) continue;
      const AngleComparableProjection seen(*target, target->Owner(), view.Camera(), {}, LAYER_MASK);
      if (!seen.IsContainerVisibleByObject || seen.Angle >= kSightAngle) continue;
      if (!nearest.isContainTarget() || seen < nearest) nearest = seen;
    }
    return nearest;
  }

  // Returns false if the target is out of the gun's range.
  bool TurnToTarget(const AngleComparableProjection& target) {
    _agroBattleItem = nullptr;
    const float toEdge = std::max(0.0f, target.Angle - kFullSpeedAngle) / (kSightAngle - kFullSpeedAngle);
    _speed = Lerp(kMinSpeed, std::max(kMinSpeed, _unit.Weapon().Velocity * 100), 1 - toEdge);
    TurnTo(target.ProjectionDirection);
    const float reach = _unit.Weapon().LongRange;
    return reach == 0 || Distance(_unit.CurrentPosition(), target.TargetTranfrom->Position()) < reach;
  }

  // Turns to the last attacker if he is visible. Does not fire; the turret does that when it sees him ahead.
  bool TurnToAggressor() {
    if (!_agroBattleItem) return false;
    const Vec3 eye = _unit.View()->UpDownTransform().Position();
    for (const Ref<AssistTarget>& point : _agroBattleItem->GetTargetPoints()) {
      if (!point || _agroBattleItem->IsDead()) continue;
      const Vec3 way = point->Owner().Position() - eye;
      const RaycastHit hit = Physics::Raycast({eye, way}, kMaxSightMetres, LAYER_MASK);
      if (!hit || &hit.Object()->Root() != &point->Owner().Root()) continue;
      TurnTo(way);
      return true;
    }
    _agroBattleItem = nullptr;
    return false;
  }

  void TurnTo(const Vec3& direction) {
    const Vec3 from = _unit.View()->Camera().Owner().EulerAngles(), to = Quat::Look(direction).EulerAngles();
    const float share = std::min(1.0f, _speed * Time::Delta());
    _unit.View()->SetTurretGunOrientation(_unit.View()->CurrentRotation() +
                                          Vec3{DeltaAngle(from.x, to.x), DeltaAngle(from.y, to.y), 0} * share);
  }

  void ReportRotation() {
    if (BattleTimeMSec() <= _nextTimeToScan) return;
    _nextTimeToScan = BattleTimeMSec() + SCAN_PERIOD_MSEC;
    const Vec3 rotation = _unit.View()->CurrentRotation();
    if ((rotation - _prevRotation).SqrLength() <= kMinRotationDelta) return;
    _prevRotation = rotation;
    _unit.Report(battle::BattleUnitMoveRequest{.Timestamp = BattleTimeMSec(), .Rotation = rotation});
  }

  const TurretBattleUnitUncontrollable& _unit;
  BattleUnitShotCalculator _shotCalculator;
  std::vector<Ref<BaseCombatUnit>> _candidates;
  Ref<BaseCombatUnit> _agroBattleItem;
  Vec3 _prevRotation;
  float _speed = kMinSpeed;
  int _nextTimeToScan = 0, _nextTimeToLookAround = 0;
};

std::unique_ptr<IBattleUnitControllable> TurretBattleUnitUncontrollable::CreateControl() {
  return View() ? std::make_unique<TurretBattleUnitControllable>(*this, Battle()) : nullptr;
}

const bool isTurretDefined = BattleUnitsFactory::Define<TurretBattleUnitUncontrollable>(
    BattleUnitType::Turret, BattleUnitsFactory::Owned::ByPlayer);

}  // namespace
