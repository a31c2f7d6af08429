/*
 * Chases enemies with a walking order of states: approach an unseen target, fight a visible one,
 * and jump at it once the weapon is empty. The control chooses the state anew in each update from
 * the target, its visibility and the ammunition, but a jump is final. The unit class hangs a
 * pooled weapon model on the view and makes its muzzle the origin of the shots, which the control
 * then reads when it is created. Without a control, the gun follows the hit points of received
 * shots.
 */
#include "engine/base/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Rigidbody.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/units/core/BattleUnitShotCalculator.h"
#include "game/battle/units/core/BattleUnitVisibilityController.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/core/BlowTargets.h"
#include "game/battle/units/core/TeamScaner.h"
#include "game/battle/units/ground/Driving.h"
#include "game/battle/units/ground/MachineBattleUnit.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/net/battle/operations/UnitOperations.h"

using namespace engine;

namespace {

// --- View

class WeaponPursuerBattleUnitView : public MachineBattleUnitView {
 public:
  MachineGunView& GunView() const { return *_gunView; }
  SceneObject& WeaponContainer() const { return *_weaponContainer; }
  SceneObject& ShotRaycastOrigin() const { return *_shotRaycastOrigin; }

  // Turns by a share of the remaining rotation, so the gun slows down as it gets closer. The cap
  // keeps a long frame from turning it too far.
  void TurnTo(const Vec3& point, float share) {
    const Vec3 way = point - _rotationContainer->Position();
    _rotationContainer->SetRotation(Slerp(_rotationContainer->Rotation(), Quat::Look(way), std::min(share, 1.0f)));
  }
  // Turns the gun forward, because a pursuer from the pool may still aim at its last target.
  void OnEnable() override { _rotationContainer->SetLocalRotation({}); }
  static void Describe(ClassBuilder<WeaponPursuerBattleUnitView>& is);

 private:
  Ref<MachineGunView> _gunView;
  Ref<SceneObject> _weaponContainer, _rotationContainer, _shotRaycastOrigin;
};
ENGINE_DESCRIBE(WeaponPursuerBattleUnitView) {
  using Self = WeaponPursuerBattleUnitView;
  is.Base<MachineBattleUnitView>();
  is.Fields<&Self::_gunView, &Self::_weaponContainer, &Self::_rotationContainer, &Self::_shotRaycastOrigin>();
}

// --- Unit

constexpr MachineBattleUnit::Kind kPursuer{"WeaponPursuer", "WeaponPursuerBlow", "WeaponPursuerHideEffect"};

// The pursuer follows the nearest enemy with a real weapon. When its ammunition is used up, it jumps at the enemy and
// explodes.
class WeaponPursuerBattleUnitUncontrollable : public GunBattleUnit {
 public:
  WeaponPursuerBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle)
      : GunBattleUnit(record, battle, kPursuer),
        MoveSpeed(BattleUnitsFactory::Required(record.MoveSpeed, "MoveSpeed")),
        BlowRadius(BattleUnitsFactory::Required(record.BlowRadius, "BlowRadius")) {}

  const float MoveSpeed, BlowRadius;
  WeaponPursuerBattleUnitView* View() const { return static_cast<WeaponPursuerBattleUnitView*>(BattleUnitView()); }

  void ProcessShootingData(const battle::BattleUnitShotEvent& shotData) override {
    GunBattleUnit::ProcessShootingData(shotData);
    _lastHitPoint = shotData.HitPoint;
  }
  void CustomUpdateView() override {
    constexpr float kAimLerpPowerForUncontrollable = 30;
    GunBattleUnit::CustomUpdateView();
    // The point is empty until the first shot, and until then the gun keeps its direction. Unlike
    // the shot itself, the turning goes on in each frame: at 60 frames per second it covers half
    // of the remaining angle each time.
    if (_lastHitPoint && !Control() && View()) {
      View()->TurnTo(*_lastHitPoint, kAimLerpPowerForUncontrollable * Time::Delta());
    }
  }

 protected:
  MachineGunView& Gun() const override { return View()->GunView(); }
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;

  // Attaches the third-person model of the weapon.
  void PrepareView(BattleUnitViewBase& view) override {
    GunBattleUnit::PrepareView(view);
    // View() must already return the view that is being prepared, since the container comes from
    // it.
    _weapon = PersonModelLoader::LoadWeapon(Weapon().SystemName, Weapon().Type, &View()->WeaponContainer(),
                                            LayersHelper::IGNORE_PHYSICS);
    // Without a model, or without a muzzle on it, the shots keep the origin that the view already
    // has.
    if (!_weapon.view) return;
    _weapon.object->SetActive(true);
    for (const BattleWeaponPart& part : Weapon().WeaponParts) {
      _weapon.view->Attach(part.SystemName, part.PartType, LayersHelper::IGNORE_PHYSICS);
    }
    _weapon.view->RefreshView();
    WeaponSlotController* const muzzle = _weapon.view->slotController.Get();
    // The control passes this origin to its shot calculator when it is constructed, so the weapon
    // must be attached before that.
    if (muzzle && muzzle->ShotTarget()) View()->GunView().SetShotOrigin(*muzzle->ShotTarget());
  }
  void ReleaseView(BattleUnitViewBase& view) override {
    // The origin must leave the weapon's muzzle before the weapon goes to its pool. Otherwise this
    // view would still point into a model that another unit may be using. The base class comes
    // last, because the steps before it need the view.
    View()->GunView().SetShotOrigin(View()->ShotRaycastOrigin());
    if (_weapon.object) {
      if (_weapon.view) _weapon.view->AddToPool();  // also returns the weapon's parts to their pools
      _weapon.object->SetActive(false);
      PoolWrapper::Instance().AddObjectToPool(GroupKey::ThirdLookWeapon, _weapon.object.Get(), Weapon().SystemName,
                                              true);
    }
    _weapon = {};
    GunBattleUnit::ReleaseView(view);
  }

 private:
  LoadedWeaponInfo _weapon;
  std::optional<Vec3> _lastHitPoint;
};

// --- Control

class WeaponPursuerBattleUnitControllable : public MachineControl {
 public:
  static constexpr float TARGET_TRACE_DELAY_SEC = 0.2f;

  WeaponPursuerBattleUnitControllable(const WeaponPursuerBattleUnitUncontrollable& unit, const IBattle& battle)
      : MachineControl(unit, battle),
        _unit(unit),
        _maxWpnRange(unit.Weapon().MaxRange / 2),
        _driver(unit, unit.MoveSpeed),
        _shotCalculator(unit.Weapon(), *unit.UnitOwner(), battle, unit.View()->GunView().ShotOrigin()),
        _targetVisibilityCtrl(unit.View()->ShotRaycastOrigin(), LayersHelper::Mask(LayersHelper::DEFAULT)) {}

  // A jump leaves the body under physics. This undoes it, so that the view does not go on falling
  // when it is used again.
  ~WeaponPursuerBattleUnitControllable() override { SetFlying(false); }

  void CustomUpdateControllableUnit() override {
    if (HasBlown() || _unit.View()->IsDead()) return;
    const auto seen = _targetVisibilityCtrl.Process();
    _traceTimer += Time::Delta();
    // After the jump the target stays fixed and no new path is set, because the agent has been
    // switched off.
    if (_traceTimer >= TARGET_TRACE_DELAY_SEC && !_hasMadeJumpToTarget) {
      _traceTimer = 0;
      TraceTarget(seen && seen->distance < _maxWpnRange);
    }
    if (_agroUnit && HasAmmo()) {
      seen ? Fight(seen->point->Owner().Position(), seen->distance) : Approach();
    } else if (_agroUnit) {
      // A target out of sight counts as distance 0, which is below the limit in AwaitLanding, so
      // the pursuer then explodes at once.
      _hasMadeJumpToTarget ? AwaitLanding(seen ? seen->distance : 0) : TryJump();
    }
    _driver.ReportPose();
  }

  void OnDamaged(const BaseCombatUnit* shooter) override {
    if (!_agroUnit && IsAggressor(shooter)) SetAgroUnit(const_cast<BaseCombatUnit*>(shooter));
  }

 protected:
  BlowReach Reach() const override { return {.radius = _unit.BlowRadius, .owner = true}; }

 private:
  bool HasAmmo() const { return _unit.Weapon().HasAmmo(); }

  void SetAgroUnit(BaseCombatUnit* unit) {
    _agroUnit = unit;
    _targetVisibilityCtrl.SetTargetPointsToCheck(unit);
  }

  // Chooses the nearest target, unless the pursuer can already hit its current one.
  void TraceTarget(bool isInReach) {
    // With an empty weapon this never returns early, so the pursuer heads for whichever enemy is
    // nearest, and that is the one it jumps at.
    if (_agroUnit && !_agroUnit->IsDead() && HasAmmo() && isInReach && _agroUnit->MustTakePartInAutoAiming()) return;
    NavPath path;
    BaseCombatUnit* const nearest =
        TeamScaner::GetClosestTargetForWeaponPursuerBattleUnit(*_unit.View(), _driver.Agent(), Battle(), path);
    // The visibility check is set up again only for a different target, but the path is renewed
    // each time because the target moves.
    if (nearest != _agroUnit.Get()) SetAgroUnit(nearest);
    nearest ? void(_driver.Agent().SetPath(path)) : _driver.Agent().ResetPath();
  }

  void Fight(const Vec3& point, float distance) {
    constexpr float kAimLerpPower = 10, kMinDotToShot = 0.985f;
    _driver.Agent().stoppingDistance = _maxWpnRange;
    _unit.View()->TurnTo(point, kAimLerpPower * Time::Delta());
    // The weapon still has ammunition here, so an empty magazine only means waiting. Beyond the
    // range the pursuer keeps aiming while the agent brings it closer.
    if (_unit.Weapon().LoadedAmmo < 1 || distance > _maxWpnRange) return;
    const SceneObject& muzzle = _unit.View()->GunView().ShotOrigin();
    // The cosine of the angle between the muzzle and the target; 0.985 is about 10 degrees.
    if (Dot((point - muzzle.Position()).Normalized(), muzzle.Forward()) <= kMinDotToShot) return;
    if (const auto shot = _shotCalculator.Fire()) _unit.Report(*shot);
  }

  void Approach() {
    using enum BattleUnitType;
    // Distances in metres at which the pursuer stops: before a copter or another pursuer, and before any other target.
    constexpr float kStopBeforeCopters = 3, kStopBeforeOthers = 1;
    // The cast gives null for a target that is not a battle unit, and such a target gets the
    // shorter distance.
    const auto* const unit = dynamic_cast<const BattleUnitViewBase*>(_agroUnit.Get());
    const bool isFast =
        unit && (unit->UnitType == Copter || unit->UnitType == CopterFlamer || unit->UnitType == WeaponPursuer);
    _driver.Agent().stoppingDistance = isFast ? kStopBeforeCopters : kStopBeforeOthers;
  }

  // --- Without ammunition

  void TryJump() {
    // Squared, so the jump starts within 5 metres, with the difference in height included.
    constexpr float kSqrDistToTargetToJump = 25;
    // The jump's speed towards the target for each metre of distance, and its upward speed, in metres per second.
    constexpr float kSpeedPerMetre = 2, kUpwardSpeed = 5;
    _driver.Agent().stoppingDistance = 1;
    const Vec3 way = _agroUnit->WorldPosition() - _driver.Position();
    if (way.SqrLength() > kSqrDistToTargetToJump) return;
    // The order matters. The agent must let go of the body first, and the body must stop being
    // kinematic before it gets a velocity, as physics does not move a kinematic body by its
    // velocity. From 4 metres away the speed towards the target is 8 metres per second; since it
    // grows with the distance, the way takes about half a second from anywhere.
    _driver.Agent().SetEnabled(false);
    SetFlying(true);
    _unit.View()->GetComponent<Rigidbody>()->SetVelocity(way * kSpeedPerMetre + Vec3::Up() * kUpwardSpeed);
    _hasMadeJumpToTarget = true;
  }

  void AwaitLanding(float distance) {
    constexpr float kDistToTargetToBlow = 1;
    // Counts only after the jump, and makes the pursuer explode after 5 seconds even if it missed.
    _secToLastBlow -= Time::Delta();
    if (_secToLastBlow < 0 || distance < kDistToTargetToBlow) Blow();
  }

  // While the pursuer drives, the body is kinematic and without gravity, so the agent alone moves
  // it. The view may already be gone when the destructor calls this.
  void SetFlying(bool isFlying) {
    if (!_unit.View()) return;
    auto* const body = _unit.View()->GetComponent<Rigidbody>();
    body->SetKinematic(!isFlying);
    body->usesGravity = isFlying;
  }

  const WeaponPursuerBattleUnitUncontrollable& _unit;
  const float _maxWpnRange;
  BattleUnitDriver _driver;
  BattleUnitShotCalculator _shotCalculator;
  BattleUnitVisibilityController _targetVisibilityCtrl;
  Ref<BaseCombatUnit> _agroUnit;
  float _traceTimer = TARGET_TRACE_DELAY_SEC;
  // Stays true once set, so a control makes one jump at most.
  bool _hasMadeJumpToTarget = false;
  float _secToLastBlow = 5;
};

std::unique_ptr<IBattleUnitControllable> WeaponPursuerBattleUnitUncontrollable::CreateControl() {
  return View() ? std::make_unique<WeaponPursuerBattleUnitControllable>(*this, Battle()) : nullptr;
}

const bool isWeaponPursuerDefined = BattleUnitsFactory::Define<WeaponPursuerBattleUnitUncontrollable>(
    BattleUnitType::WeaponPursuer, BattleUnitsFactory::Owned::ByPlayer);

}  // namespace
