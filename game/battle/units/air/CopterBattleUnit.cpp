// The copter drones: one with a gun, one with a flamethrower. A copter follows a navigation agent that moves on the
// ground towards the nearest enemy.

#include <algorithm>

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/navigation/NavAgent.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/units/core/BattleUnitShotCalculator.h"
#include "game/battle/units/core/BattleUnitVisibilityController.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/core/BlowTargets.h"
#include "game/battle/units/core/TeamScaner.h"
#include "game/battle/units/ground/MachineBattleUnit.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/battle/world/navigation/MapWaypointsManager.h"
#include "game/battle/world/navigation/NavMeshSurfacesController.h"
#include "game/core/types/LayersHelper.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "game/net/battle/state/KitRecords.h"

using namespace engine;

namespace {

// --- View

class CopterGunViewBase : public MachineGunView {
 public:
  // Receives the weapon from the view's Prepare. Guns whose effects do not depend on weapon data
  // need not override it.
  virtual void Init(const BattleWeapon&) {}
  // Lines of sight to targets start at this object. Its forward axis is the gun's aim.
  const SceneObject& ShotRaycastOrigin() const { return *_shotRaycastOrigin; }
  // Turns the gun forward, because a copter from the pool may still aim at its last target.
  void OnEnable() override { Owner().SetLocalRotation({}); }
  static void Describe(ClassBuilder<CopterGunViewBase>& is);

 private:
  Ref<SceneObject> _shotRaycastOrigin;
};
ENGINE_DESCRIBE(CopterGunViewBase) {
  is.Base<MachineGunView>();
  is.Fields<&CopterGunViewBase::_shotRaycastOrigin>();
}

// Adds nothing to its base, so its shots look as MachineGunView shows them.
class CopterTurretGunView : public CopterGunViewBase {
 public:
  static void Describe(ClassBuilder<CopterTurretGunView>& is);
};
ENGINE_DESCRIBE(CopterTurretGunView) {
  is.Base<CopterGunViewBase>();
}

// Shows a series of shots as one continuous flame.
class CopterFlamerGunView : public CopterGunViewBase {
 public:
  void Init(const BattleWeapon& weapon) override {
    // Twice the duration of a shot, in seconds: 100 ms gives 0.2 s. The flame thus bridges the gap
    // to the next shot even if that comes somewhat late.
    _delayBeforeStopShotEffect = 2 * static_cast<float>(weapon.ShotDurMSec) * 0.001f;
  }
  void SingleShotEffect() override {
    // Only the first shot of a series starts the effects. Later ones just restart the countdown.
    if (_secondsLeft <= 0) {
      _flamerEffect->Play();
      _shotAudioSource->Play();
    }
    _secondsLeft = _delayBeforeStopShotEffect;
  }
  void OnFrame() override {
    if (_secondsLeft <= 0) return;
    _secondsLeft -= Time::Delta();
    if (_secondsLeft <= 0) StopFlame();
  }
  // Also resets the countdown. Otherwise a gun disabled in the middle of a series would count as
  // still burning when it is used again, and its first shot would not start the effects.
  void OnDisable() override { StopFlame(); }
  static void Describe(ClassBuilder<CopterFlamerGunView>& is);

 private:
  void StopFlame() {
    _secondsLeft = 0;
    if (_flamerEffect) _flamerEffect->Stop();
    if (_shotAudioSource) _shotAudioSource->Stop();
  }

  Ref<ParticleSystem> _flamerEffect;
  Ref<AudioSource> _shotAudioSource;
  float _delayBeforeStopShotEffect = 0, _secondsLeft = 0;
};
ENGINE_DESCRIBE(CopterFlamerGunView) {
  is.Base<CopterGunViewBase>();
  is.Fields<&CopterFlamerGunView::_flamerEffect, &CopterFlamerGunView::_shotAudioSource>();
}

// Flight parameters. Lerp powers are fractions of the remaining distance per second; distances are in metres.
struct CopterFlight {
  // Applies while the agent crosses a link between surfaces: a move speed of 4 becomes 2.
  float onNavMeshLinkAgentSpeedFactor = 0.5f;
  float moveLerpPower = 2, rotationLerpPower = 2, gunAimLerpPower = 5, gunAimLerpPowerForUncontrollable = 30;
  float underCeilMaxHeightFactor = 0.7f;  // flight height below a ceiling, relative to the ceiling's height
  float additionalVerticalForceFactor = 3, horizontalSpeedDecreasingFactor = 0.7f;  // while rising over an obstacle
  // A squared horizontal distance: 9 means 3 metres.
  float maxSqrDistToForgetLastCeilPos = 9;
  float yOffsetFromGround = 3, yOffsetFromObstacle = 2, minMaxYOffset = 1;
  // The cosine of the largest aiming error at which the gun fires. 0.98 allows about 11 degrees.
  float minDotToShot = 0.98f;
  // A squared distance: the agent waits when it is more than 10 metres from the copter.
  float maxSqrDistBetweenAgentAndCopterToWaitCopter = 100;
  // 0.5 radians are about 29 degrees.
  float maxInclineTowardsMovementRad = 0.5f;
  float navMeshStoppingDistForBattleUnits = 8, navMeshStoppingDistForThirdLookPlayers = 2;
  static void Describe(ClassBuilder<CopterFlight>& is);
};
ENGINE_DESCRIBE(CopterFlight) {
  using Self = CopterFlight;
  is.Fields<&Self::onNavMeshLinkAgentSpeedFactor, &Self::moveLerpPower, &Self::rotationLerpPower,
            &Self::gunAimLerpPower, &Self::gunAimLerpPowerForUncontrollable, &Self::underCeilMaxHeightFactor,
            &Self::additionalVerticalForceFactor, &Self::horizontalSpeedDecreasingFactor,
            &Self::maxSqrDistToForgetLastCeilPos, &Self::yOffsetFromGround, &Self::yOffsetFromObstacle,
            &Self::minMaxYOffset, &Self::minDotToShot, &Self::maxSqrDistBetweenAgentAndCopterToWaitCopter,
            &Self::maxInclineTowardsMovementRad, &Self::navMeshStoppingDistForBattleUnits,
            &Self::navMeshStoppingDistForThirdLookPlayers>();
}

class CopterBattleUnitView : public MachineBattleUnitView {
 public:
  void Prepare(const BattleWeapon& wpn) {
    _gunView->Init(wpn);
    // Without this, the first update would measure the speed from wherever the view was last used,
    // and the pitch would jump.
    _lastPos = Owner().Position();
  }
  CopterGunViewBase& GunView() const { return *_gunView; }
  // The agent that leads the copter along the ground. It is an inactive child of the copter, unless this client
  // controls the copter.
  NavAgent& Agent() const { return *_navMeshAgent; }
  const CopterFlight& Flight() const { return _flight; }

  // Spins the rotors, and raises the pitch of their sound with the copter's speed.
  void CustomUpdate() override {
    constexpr float kPitchLerpPower = 2;
    for (float turn = _bladesRotationSpeed * Time::Delta(); const Ref<SceneObject>& blade : _blades) {
      blade->SetLocalRotation(blade->LocalRotation() * Quat::AngleAxis(turn, Vec3::Up()));
      turn = -turn;
    }
    const Vec3 place = Owner().Position();
    // A frame without elapsed time skips the division and leaves _lastPos alone, so any movement
    // is counted in the next frame.
    const float speed = Time::Delta() > 0 ? Distance(place, std::exchange(_lastPos, place)) / Time::Delta() : 0;
    float& pitch = _movementAudioSource->pitch;
    // The goal is a pitch of 1 at rest and 2 at the reference speed, which is 4 by default. The
    // pitch approaches it gradually, so the sound does not jump when the copter brakes.
    pitch = Lerp(pitch, speed / _maxMovementSpeedForSoundPitch + 1, Clamp01(kPitchLerpPower * Time::Delta()));
  }
  static void Describe(ClassBuilder<CopterBattleUnitView>& is);

 private:
  Ref<AudioSource> _movementAudioSource;
  Ref<CopterGunViewBase> _gunView;
  Ref<NavAgent> _navMeshAgent;
  std::vector<Ref<SceneObject>> _blades;  // neighbouring rotors turn in opposite directions
  float _bladesRotationSpeed = 1;         // degrees per second
  float _maxMovementSpeedForSoundPitch = 4;
  CopterFlight _flight;
  Vec3 _lastPos;
};
ENGINE_DESCRIBE(CopterBattleUnitView) {
  using Self = CopterBattleUnitView;
  is.Base<MachineBattleUnitView>();
  is.Fields<&Self::_movementAudioSource, &Self::_gunView, &Self::_navMeshAgent, &Self::_blades,
            &Self::_bladesRotationSpeed, &Self::_maxMovementSpeedForSoundPitch, &Self::_flight>();
}

// --- Unit

constexpr MachineBattleUnit::Kind kCopter{"Copter", "CopterBlow", "CopterHideEffect"};
constexpr MachineBattleUnit::Kind kCopterFlamer{"CopterFlamer", "CopterBlow", "CopterHideEffect"};

// The copter without any decisions of its own: it holds the record's data, and shows shots and gun
// movement. Where this client controls the copter, the object made by CreateControl flies it and
// fires.
class CopterBattleUnitUncontrollable : public GunBattleUnit {
 public:
  CopterBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle)
      : GunBattleUnit(record, battle, record.Type == BattleUnitType::Copter ? kCopter : kCopterFlamer),
        moveSpeed(BattleUnitsFactory::Required(record.MoveSpeed, "MoveSpeed")),
        aimSpeed(record.AimSpeed.value_or(0)) {}

  const float moveSpeed;  // speed of the navigation agent, in metres per second
  const float aimSpeed;   // 0: uses the view's value

  CopterBattleUnitView* View() const { return static_cast<CopterBattleUnitView*>(BattleUnitView()); }

  // Keeps the direction of the shot for CustomUpdateView. Until the first shot there is none, and
  // the gun is left as it is.
  void ProcessShootingData(const battle::BattleUnitShotEvent& shot) override {
    _lastShotRot = Quat::Look(shot.HitPoint - shot.ShotOrigin);
    GunBattleUnit::ProcessShootingData(shot);
  }
  void CustomUpdateView() override {
    // With a control, Shoot turns the gun, and a second rotation here would work against it.
    if (View() && !Control() && _lastShotRot) {
      SceneObject& gun = View()->GunView().Owner();
      // With a power of 30, a frame of 20 ms covers 0.6 of the remaining angle. From about 34 ms
      // on, the share is clamped to 1 and the gun turns all the way at once.
      const float share = View()->Flight().gunAimLerpPowerForUncontrollable * Time::Delta();
      gun.SetRotation(Slerp(gun.Rotation(), *_lastShotRot, Clamp01(share)));
    }
    GunBattleUnit::CustomUpdateView();
  }

 protected:
  void PrepareView(BattleUnitViewBase& view) override {
    GunBattleUnit::PrepareView(view);
    // The flamer's view needs the weapon, because the length of its flame depends on the shot
    // duration.
    View()->Prepare(Weapon());
  }
  // May be called only while the unit has a view.
  MachineGunView& Gun() const override { return View()->GunView(); }
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;

 private:
  std::optional<Quat> _lastShotRot;
};

// --- Control

constexpr float kMaxDistanceToSurface = 10;

// Flies the copter on the client that controls it. A navigation agent walks along the ground
// towards the target, and the copter follows it horizontally while choosing its own height. Each
// update aims and shoots first, then looks for a target if it is time, and flies last, because the
// flight depends on whether the copter is engaged.
class CopterBattleUnitControllable : public MachineControl {
 public:
  static constexpr float TARGET_TRACE_DELAY_SEC = 0.333f;

  // The unit must have a view and an owner, because both are dereferenced here.
  CopterBattleUnitControllable(CopterBattleUnitUncontrollable& unit, const IBattle& battle)
      : MachineControl(unit, battle),
        _unit(unit),
        _flight(unit.View()->Flight()),
        _agent(&unit.View()->Agent()),
        _navMeshQueryFilter(FilterOf(battle)),
        _maxWpnRange(unit.Weapon().MaxRange * 0.5f),
        _aimSpeed(unit.aimSpeed > 0 ? unit.aimSpeed : _flight.gunAimLerpPower),
        _shotCalculator(unit.Weapon(), *unit.UnitOwner(), battle, unit.View()->GunView().ShotOrigin()),
        _targetVisibilityCtrl(unit.View()->GunView().ShotRaycastOrigin(), LayersHelper::kMapLayers),
        _copterY(unit.CurrentPosition().y) {
    const Vec3 start = unit.CurrentPosition();
    // The copter is in the air, but its agent has to start on the surface. If no surface is found
    // within the limit, the agent starts at the copter's own position.
    const std::optional<Vec3> ground = Navigation::Sample(start, kMaxDistanceToSurface, _navMeshQueryFilter);
    if (!ground) {
      Log::Error("[CopterBattleUnitControllable.TrySampleNavMeshPosition] Can't sample position on NavMesh!");
    }
    _agent->agentTypeId = _navMeshQueryFilter.agentTypeId;
    _agent->updatesRotation = true;
    // As a child, the agent would be carried along by each move of the copter that is meant to
    // follow it. It becomes active only after its type and position are set.
    _agent->Owner().SetParent(nullptr);
    _agent->Owner().SetPosition(ground.value_or(start));
    _agent->Owner().SetActive(true);
  }
  // Returns the agent to the view, so that a later control finds it there again. If the view is
  // gone, the agent is only switched off.
  ~CopterBattleUnitControllable() override {
    if (!_agent) return;
    _agent->Owner().SetActive(false);
    if (_unit.View()) _agent->Owner().SetParent(&_unit.View()->Owner());
  }

  void CustomUpdateControllableUnit() override {
    if (!_unit.View() || _unit.View()->IsDead() || !_agent) return;
    const auto seen = _targetVisibilityCtrl.Process();
    if (seen) Shoot(*seen);
    // Engaged means that a living target has a visible point within range. The copter then looks
    // for no other target, and in the open it also stops its agent.
    const bool isEngaged = Target() && seen && seen->distance < _maxWpnRange;
    _traceTimer += Time::Delta();
    if (_traceTimer >= TARGET_TRACE_DELAY_SEC) {
      _traceTimer = 0;
      // An agent on a link finishes the crossing before it gets a new path. The timer has
      // restarted by now, so the next attempt comes a third of a second later.
      if (!isEngaged && !_agent->Crossing()) TraceTarget();
    }
    Fly(isEngaged);
  }

  // Attacks the shooter if the copter has no target.
  void OnDamaged(const BaseCombatUnit* shooter) override {
    if (Target() || !IsAggressor(shooter)) return;
    auto* const aggressor = const_cast<BaseCombatUnit*>(shooter);
    // A shooter that cannot be reached is ignored, and the regular search goes on.
    if (FindPathTo(*aggressor)) Follow(*aggressor);
  }

 private:
  // The surfaces on which the agent moves. On maps without surfaces for copters, it moves like a fighter.
  static NavFilter FilterOf(const IBattle& battle) {
    const auto type = NavMeshUtils::GetAgentID(NavMeshAgentType::Copter);
    if (!type || !battle.NavMeshSurfacesCtrl().HasAnyNavMeshSurfaceForAgent(NavMeshAgentType::Copter)) return {};
    return NavMeshUtils::CreateQueryFilter(*type, Navigation::AreaIndex("Walkable"));
  }

  // --- Target

  BaseCombatUnit* Target() const { return _agroUnit && !_agroUnit->IsDead() ? _agroUnit.Get() : nullptr; }

  // Prefers the nearest enemy, but changes its target only for one that is much nearer. Otherwise it would turn back
  // and forth between two enemies at about the same distance.
  void TraceTarget() {
    constexpr float kMuchNearer = 0.7f;  // relative to the distance of the current target
    std::vector<BaseCombatUnit*> enemies =
        TeamScaner::GetDistanceSortedActiveTargetsForBattleUnit(*_unit.View(), Battle());
    const auto distance = [&](const BaseCombatUnit* enemy) {
      return Distance(enemy->WorldPosition(), _unit.CurrentPosition());
    };
    const auto current = std::ranges::find(enemies, Target());
    // With the current target at 20 m, an enemy at 15 m does not replace it, because 15 is more
    // than 14, but one at 13 m does. The rotation moves the current target to the front and keeps
    // the order of the others.
    if (current != enemies.end() && distance(enemies.front()) > kMuchNearer * distance(*current)) {
      std::rotate(enemies.begin(), current, current + 1);
    }
    // The first enemy with a path wins, so an unreachable one nearby does not keep the copter from
    // attacking another.
    for (BaseCombatUnit* const enemy : enemies) {
      if (FindPathTo(*enemy)) return Follow(*enemy);
    }
    // Both are cleared together, so that visibility is not checked for an enemy that the copter
    // has given up.
    _agroUnit = nullptr;
    _targetVisibilityCtrl.SetTargetPointsToCheck(nullptr);
  }

  // Finds a path to the enemy, or else to the nearest point on the navigation surface.
  bool FindPathTo(const BaseCombatUnit& enemy) {
    const Vec3 from = _agent->Owner().Position(), to = enemy.WorldPosition();
    // The flag describes the latest search only. It becomes true when the direct path fails and
    // the path to a nearby point succeeds.
    _isLastPosSampled = false;
    if (Navigation::CalculatePath(from, to, _currentPath, _navMeshQueryFilter)) return true;
    const std::optional<Vec3> near = Navigation::Sample(to, kMaxDistanceToSurface, _navMeshQueryFilter);
    _isLastPosSampled = near && Navigation::CalculatePath(from, *near, _currentPath, _navMeshQueryFilter);
    return _isLastPosSampled;
  }

  // Call this right after a successful FindPathTo, because it uses _currentPath, which the next
  // search overwrites.
  void Follow(BaseCombatUnit& enemy) {
    // The same enemy is usually chosen again several times a second, so its target points are set
    // only when the target changes.
    if (_agroUnit != &enemy) _targetVisibilityCtrl.SetTargetPointsToCheck(&enemy);
    _agroUnit = &enemy;
    const bool isUnit = enemy.CombatUnitType() == CombatUnitType::BattleUnit;
    _agent->stoppingDistance =
        isUnit ? _flight.navMeshStoppingDistForBattleUnits : _flight.navMeshStoppingDistForThirdLookPlayers;
    if (!_agent->SetPath(_currentPath)) _agent->Warp(_agent->Owner().Position());
  }

  // Turns the gun even when the target is out of range or there is no ammunition, so it is already
  // aimed when firing becomes possible.
  void Shoot(const BattleUnitVisibilityController::VisiblePoint& seen) {
    const CopterGunViewBase& gun = _unit.View()->GunView();
    const Vec3 way = seen.point->Owner().Position() - gun.ShotRaycastOrigin().Position();
    // With a speed of 5 and a frame of 20 ms, the gun covers a tenth of the remaining angle.
    gun.Owner().SetRotation(Slerp(gun.Owner().Rotation(), Quat::Look(way), Clamp01(_aimSpeed * Time::Delta())));
    if (_unit.Weapon().LoadedAmmo <= 0 || seen.distance > _maxWpnRange) return;
    // Holds fire while the gun is still turning towards the target.
    if (Dot(way.Normalized(), gun.ShotRaycastOrigin().Forward()) <= _flight.minDotToShot) return;
    // Fire may return no shot, and then nothing is reported.
    if (const auto shot = _shotCalculator.Fire()) _unit.Report(*shot);
  }

  // --- Flight

  void Fly(bool isEngaged) {
    // Four cases are tried in this order: the agent crosses a link, it is below a ceiling, the
    // copter has yet to leave a ceiling behind, or the sky is open. Each ends in Turn, so the
    // position is reported on every update.
    const Vec3 ground = _agent->Owner().Position(), copter = _unit.CurrentPosition();
    const RaycastHit between = Physics::Linecast(copter, ground, LayersHelper::kMapLayers);
    if (_agent->Crossing()) {
      // Only the height is used here. The result is dropped, so the copter does not get the faster
      // climb on links.
      ClimbOver(between, ground, copter);
      LetAgentWalk(_flight.onNavMeshLinkAgentSpeedFactor);
      return MoveTo(ground, false);
    }
    // The ray starts at the agent, not at the copter, so a ceiling is noticed before the copter
    // reaches it. With the ground at 2 and MaxY at 30, it looks 28 metres up.
    const float freeHeight = MaxY() - ground.y;
    if (const RaycastHit ceiling = Physics::Raycast({ground, Vec3::Up()}, freeHeight, LayersHelper::kMapLayers)) {
      return FlyBelow(ceiling.point.y, ground, copter);
    }

    _lowestYPosUnderCeil.reset();
    LetAgentWalk(1);
    if (_lastNavMeshAgentUnderCeilPos) {  // leave the area below the ceiling before rising
      // Until this is reset, _copterY keeps its value from below the ceiling. The reset takes
      // effect in the next update, as this one still moves at the old height.
      if (IsFar(*_lastNavMeshAgentUnderCeilPos, copter)) _lastNavMeshAgentUnderCeilPos.reset();
      return MoveTo(ground, false);
    }
    const bool climbs = ClimbOver(between, ground, copter);
    if (!between) {
      // The copter stops its agent only when nothing is between them. Otherwise it would hover
      // behind the obstacle instead of passing it.
      if (isEngaged) _agent->speed = 0;
      const BaseCombatUnit* const target = Target();
      constexpr float kHipHeight = 0.85f;
      // Other copters are excluded, because two that hunt each other would keep trying to rise
      // above one another. For other targets: with the ground at 0 the height is 3, and an enemy
      // standing at 2.5 raises it to 5.5, because 3 is less than 3.35.
      if (target && !IsCopter(*target) && _copterY < target->WorldPosition().y + kHipHeight) {
        _copterY = target->WorldPosition().y + _flight.yOffsetFromGround;
      }
    }
    MoveTo(ground, climbs);
  }

  // Sets the height above the ground, or above an obstacle between the copter and its agent. Returns true if there is
  // such an obstacle.
  bool ClimbOver(const RaycastHit& between, const Vec3& ground, const Vec3& copter) {
    // The base height, which the steps below replace if the obstacle is higher than the copter.
    _copterY = (between ? between.point.y : ground.y) + _flight.yOffsetFromGround;
    if (!between) return false;
    const Vec3 above{between.point.x, Battle().MapWaypointsMngr().Data().MapSizeMax.y, between.point.z};
    // A line from the top of the map down to the point that was hit finds the upper side of the
    // obstacle. If that is at 6 and the copter at 4, the new height is 8.
    const RaycastHit top = Physics::Linecast(above, between.point, LayersHelper::kMapLayers);
    if (top && top.point.y > copter.y) _copterY = top.point.y + _flight.yOffsetFromObstacle;
    return static_cast<bool>(top);
  }

  void FlyBelow(float ceilingY, const Vec3& ground, const Vec3& copter) {
    if (_isLastPosSampled) {  // the copter cannot get any closer to its target
      _agent->speed = 0;
      _agent->Warp(copter);
      // Passes the copter's own position, so it hovers and only rotates.
      return Turn(ground, copter);
    }
    _agent->speed = _unit.moveSpeed;
    // Remembers the lowest ceiling together with its place. After a low beam at 3 m, a hall of 6 m
    // does not lift the copter until it is far enough from the beam.
    if (!_lowestYPosUnderCeil || ceilingY < _lowestYPosUnderCeil->y) {
      _lowestYPosUnderCeil = Vec3{ground.x, ceilingY, ground.z};
    }
    const float lowest = _lowestYPosUnderCeil->y;
    if (IsFar(*_lowestYPosUnderCeil, copter)) _lowestYPosUnderCeil.reset();
    // With the ground at 0 and a ceiling at 4, the copter flies at 2.8.
    _copterY = Lerp(ground.y, _lowestYPosUnderCeil ? lowest : ceilingY, _flight.underCeilMaxHeightFactor);
    // Fly reads this once the agent is in the open, to delay the climb.
    _lastNavMeshAgentUnderCeilPos = ground;
    MoveTo(ground, false);
  }

  // Keeps the agent from running away from the copter. The distance includes height, and the agent
  // walks on as soon as the copter has caught up.
  void LetAgentWalk(float speedFactor) {
    const float sqrDistance = (_agent->Owner().Position() - _unit.CurrentPosition()).SqrLength();
    const bool isAhead = sqrDistance > _flight.maxSqrDistBetweenAgentAndCopterToWaitCopter;
    _agent->speed = isAhead ? 0 : _unit.moveSpeed * speedFactor;
  }

  void MoveTo(const Vec3& ground, bool climbs) {
    const Vec3 copter = _unit.CurrentPosition();
    const float minY = Battle().MapWaypointsMngr().Data().MapSizeMin.y + _flight.minMaxYOffset;
    // The desired height is kept within the map, with a margin at the top and the bottom.
    _copterY = std::max(minY, std::min(_copterY, MaxY()));
    const float share = _flight.moveLerpPower * Time::Delta();
    // With a power of 2 and a frame of 20 ms, the share is 0.04. While climbing it becomes 0.028
    // across and 0.12 upwards, so the copter rises steeply instead of flying into the obstacle.
    const float across = Clamp01(climbs ? share * _flight.horizontalSpeedDecreasingFactor : share);
    const float up = Clamp01(climbs ? share * _flight.additionalVerticalForceFactor : share);
    Turn(ground, {Lerp(copter.x, ground.x, across), Lerp(copter.y, _copterY, up), Lerp(copter.z, ground.z, across)});
  }

  // Tilts the copter in the direction of flight.
  void Turn(const Vec3& ground, const Vec3& position) {
    const SceneObject& body = _unit.View()->Owner();
    // The copter faces where its agent faces, not where it drifts itself.
    Quat goal = Quat::Look(_agent->Owner().Forward());
    const Vec3 way{ground.x - position.x, 0, ground.z - position.z};
    // Within a metre of the agent the copter levels out. This also avoids normalising a vector of
    // almost no length.
    if (way.SqrLength() > 1) {
      const float incline = _flight.maxInclineTowardsMovementRad;
      // An upright vector tipped by the incline towards the agent. The sine and cosine keep its
      // length at 1.
      const Vec3 up = Vec3::Up() * std::cos(incline) + way.Normalized() * std::sin(incline);
      goal = Quat::FromTo(body.Up(), up) * goal;
    }
    const Vec3 rotation = Lerp(body.Rotation(), goal, Clamp01(_flight.rotationLerpPower * Time::Delta())).EulerAngles();
    _unit.SetPositionAndRotation(position, rotation);
    _unit.Report(
        battle::BattleUnitMoveRequest{.Timestamp = BattleTimeMSec(), .Position = position, .Rotation = rotation});
  }

  // Limits both the height of flight and the length of the search for a ceiling.
  float MaxY() const { return Battle().MapWaypointsMngr().Data().MapSizeMax.y - _flight.minMaxYOffset; }
  bool IsFar(const Vec3& cover, const Vec3& copter) const {
    // Height is left out, because the copter is always below the ceiling whose place it compares.
    return Vec2{cover.x - copter.x, cover.z - copter.z}.SqrLength() > _flight.maxSqrDistToForgetLastCeilPos;
  }
  // For a fighter the cast gives null, so the answer is false.
  static bool IsCopter(const BaseCombatUnit& unit) {
    const auto* const view = dynamic_cast<const BattleUnitViewBase*>(&unit);
    return view && (view->UnitType == BattleUnitType::Copter || view->UnitType == BattleUnitType::CopterFlamer);
  }

  CopterBattleUnitUncontrollable& _unit;
  // Must stay declared before _aimSpeed, which is initialised from it when the unit has no speed
  // of its own.
  const CopterFlight& _flight;
  const Ref<NavAgent> _agent;
  const NavFilter _navMeshQueryFilter;
  // The range is half of the weapon's MaxRange: 60 gives 30. Engaging and firing both use it, so
  // the copter does not stop where it may not shoot.
  const float _maxWpnRange, _aimSpeed;
  BattleUnitShotCalculator _shotCalculator;
  BattleUnitVisibilityController _targetVisibilityCtrl;

  // Read it through Target(), which returns null once the unit is dead.
  Ref<BaseCombatUnit> _agroUnit;
  NavPath _currentPath;
  bool _isLastPosSampled = false;  // the path ends near the target, not at it
  // Starts at the full delay, so the first update may look for a target at once.
  float _traceTimer = TARGET_TRACE_DELAY_SEC;

  float _copterY;  // desired height
  // The first is where the agent last was below a ceiling. The second has the agent's x and z, but
  // the ceiling's height as y.
  std::optional<Vec3> _lastNavMeshAgentUnderCeilPos, _lowestYPosUnderCeil;
};

// Without a view there is no control, because the control takes its agent, gun and flight
// parameters from it.
std::unique_ptr<IBattleUnitControllable> CopterBattleUnitUncontrollable::CreateControl() {
  return View() ? std::make_unique<CopterBattleUnitControllable>(*this, Battle()) : nullptr;
}

// Creates the type of copter that matches the weapon in the record, and ignores the record's own type.
std::unique_ptr<BattleUnitBase> CreateCopter(const battle::BattleUnitDataContract& record, IBattle& battle) {
  // A copy, because the type is replaced below and the constructor chooses the kind of copter by
  // it.
  battle::BattleUnitDataContract copter = record;
  switch (const WeaponType type = battle::LooseWeaponDC::From(record.WeaponData).Type) {
    case WeaponType::GATLING_GUN:
      copter.Type = BattleUnitType::Copter;
      break;
    case WeaponType::FLAMER:
      copter.Type = BattleUnitType::CopterFlamer;
      break;
    default:
      // Thrown before a unit exists, so a record with another weapon leaves nothing behind.
      throw std::runtime_error(Format("Unknown weapon type for copter '{0}'!", type));
  }
  return std::make_unique<CopterBattleUnitUncontrollable>(copter, &battle);
}

// Both types share one creator. The second is defined only if the first call returns true.
const bool areCoptersDefined =
    BattleUnitsFactory::Define(BattleUnitType::Copter, BattleUnitsFactory::Owned::ByPlayer, CreateCopter) &&
    BattleUnitsFactory::Define(BattleUnitType::CopterFlamer, BattleUnitsFactory::Owned::ByPlayer, CreateCopter);

}  // namespace
