/*
 * Plays the dog on the clients and steers it on the one that controls it. The control picks a
 * target or follows the owner, moves the navigation agent through its driver, and reports poses
 * and bites. It only requests a bite; the animation and sound start when the shot event reaches
 * ProcessShootingData(). When the dog's time is over, ShowEnd() stores a home point, and from then
 * on RunAway() moves the same agent until HasLeft() is true.
 */
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Physics.h"
#include "game/animation/dog/DogAnimatorHelper.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/core/DamageableBattleUnit.h"
#include "game/battle/units/core/TeamScaner.h"
#include "game/battle/units/core/UnitAbilities.h"
#include "game/battle/units/ground/Driving.h"
#include "game/battle/world/navigation/BattlePlayerAIJumpController.h"
#include "game/battle/world/navigation/MapWaypointsManager.h"
#include "game/core/types/LayersHelper.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/KillStreak.h"

using namespace engine;

namespace {

// --- View

class DogBattleUnitView : public BattleUnitViewBase {
 public:
  bool IsDamageable() const override { return true; }
  bool MustTakePartInAutoAiming() const override { return true; }
  bool MustBeVisibleOnRadar() const override { return true; }

  // Dereferences the component unchecked, so the dog's template must have a navigation agent.
  NavAgent& Agent() const { return *Owner().GetComponent<NavAgent>(); }
  void Attack() {
    constexpr int kBiteLayer = 1;
    _animator->Play(Format("Dog_Attack{0}", Random::Range(1, _attackClipsCount + 1)), kBiteLayer, 0);
    _bite->PlayOnce(_bite->clip.Get());
  }
  void OnDogGetTarget() { _voice->PlayOnce(_voice->clip.Get()); }
  void OnDogAway() { OnDogGetTarget(); }

  void OnStart() override {
    BattleUnitViewBase::OnStart();
    _jumpController->InitializeParameters(0.5f, 0.5f, 0.8f);
    // Three jump states share one animator flag. A change to any other state clears it, so landing
    // needs no code of its own.
    _jumpController->OnBotStateChanged.Add(this, [this](BotState, BotState state) {
      _animator->SetBool("IsJump", state == BotState::JumpState || state == BotState::JumpDownState ||
                                       state == BotState::JumpAcrossState);
    });
  }
  static void Describe(ClassBuilder<DogBattleUnitView>& is);

 private:
  Ref<Animator> _animator;
  Ref<AudioSource> _voice, _bite;
  Ref<BattlePlayerAIJumpController> _jumpController;
  int _attackClipsCount = 1;
};
ENGINE_DESCRIBE(DogBattleUnitView) {
  using Self = DogBattleUnitView;
  is.Base<BattleUnitViewBase>();
  is.Fields<&Self::_animator, &Self::_voice, &Self::_bite, &Self::_jumpController, &Self::_attackClipsCount>();
}

// --- Unit

// Returns the system name of the dog's killstreak item, which determines the breed and the model.
std::string BreedOf(const battle::BattleUnitDataContract& record) {
  for (const auto& item : ShopManager::Instance().KillStreaks) {
    if (item->KType == KillStreakType::Dog && item->ItemID == record.KillstreakID) return item->SystemName;
  }
  // A failed lookup does not stop the dog from being created: the default name is used instead.
  // The log prints a missing id as 0.
  Log::Error("[DogBattleUnitUncontrollable] Can't find Killstreak of type {0} and ID = {1}. Loading default = {2}",
             KillStreakType::Dog, record.KillstreakID.value_or(0), "Dog");
  return "Dog";
}

// The dog stays near its owner until an enemy comes close, and then bites the enemy. When its time is over, it runs
// away.
class DogBattleUnitUncontrollable : public DamageableBattleUnit, public IShotBattleUnit {
 public:
  // BreedOf() runs before the base class is constructed, so it can use only the record and not the
  // unit.
  DogBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle)
      : DamageableBattleUnit(record, battle, BreedOf(record)),
        MoveSpeed(BattleUnitsFactory::Required(record.MoveSpeed, "MoveSpeed")),
        BiteDistance(BattleUnitsFactory::Required(record.Distance, "Distance")),
        RapidityMSec(BattleUnitsFactory::Required(record.RapidityMSec, "RapidityMSec")) {}

  const float MoveSpeed, BiteDistance;  // metres per second; metres
  const int RapidityMSec;
  DogBattleUnitView* View() const { return static_cast<DogBattleUnitView*>(BattleUnitView()); }

  bool CanVictimTrackThisUnitPosition() const override { return true; }
  void ProcessShootingData(const battle::BattleUnitShotEvent&) override {
    if (View()) View()->Attack();
  }

  // `_runAwayPoint` is also the state of the unit. While it is empty the normal update runs; once
  // ShowEnd() has set it, RunAway() replaces that update.
  void CustomUpdateView() override { _runAwayPoint ? RunAway() : DamageableBattleUnit::CustomUpdateView(); }

  // Without a home point or a view there is no run to wait for, so the answer is true at once. It
  // is also true before ShowEnd() has set a point, so it has meaning only after the end has begun.
  bool HasLeft() const override { return !_runAwayPoint || !View() || _runAwaySeconds > kMaxRunSeconds; }

 protected:
  void PrepareView(BattleUnitViewBase& view) override {
    DamageableBattleUnit::PrepareView(view);
    View()->Agent().speed = MoveSpeed;
  }
  // RunAway() leaves the agent enabled when it finishes, so it is switched off here.
  void ReleaseView(BattleUnitViewBase&) override { View()->Agent().SetEnabled(false); }
  void ShowEnd(battle::DestroyReason) override {
    _runAwayPoint = NearestHome();
    // With no home point the dog neither barks nor runs, and HasLeft() stays true.
    if (!_runAwayPoint) return;
    StopFollowing();
    View()->OnDogAway();
  }
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;

 private:
  static constexpr float kMaxRunSeconds = 12;

  // The nearest place where dogs of the owner's team appear. Empty if the map has none.
  std::optional<Vec3> NearestHome() const {
    // Deathmatch accepts the points of both teams. Without a known owner there is no team to
    // compare, so the filter in the loop lets both teams through as well.
    const bool usesHomesOfBothTeams = Battle().GameMode().Type() == GameModeType::DEATHMATCH;
    std::optional<Vec3> nearest;
    for (const BattleTeam team : {BattleTeam::Swat, BattleTeam::Terror}) {
      if (!usesHomesOfBothTeams && UnitOwner() && team != UnitOwner()->Team()) continue;
      for (const auto& point : Battle().MapWaypointsMngr().GetDogBattleUnitSpawnPointsByTeam(team)) {
        // The distance is measured from the owner, and from the dog itself only if it has no
        // owner.
        const Vec3 from = UnitOwner() ? UnitOwner()->WorldPosition() : CurrentPosition();
        if (!nearest || Distance(point.Pos, from) < Distance(*nearest, from)) nearest = point.Pos;
      }
    }
    return nearest;
  }

  void RunAway() {
    constexpr float kArrivalMetres = 0.5f;
    NavAgent& agent = View()->Agent();
    // Zero seconds marks the start of the run, so this setup is done before the clock advances and
    // not again once it has.
    if (_runAwaySeconds == 0) {
      // The dead flag also makes CustomUpdateControllableUnit() return early, so the control
      // cannot steer the agent against the run.
      View()->SetIsDeadFlag(true);
      // The driver disables the agent when it is destroyed, so it is enabled again here. Warp()
      // puts it where the view stands before it gets its destination.
      agent.SetEnabled(true);
      agent.Warp(View()->Owner().Position());
      agent.updatesRotation = true;
      agent.stoppingDistance = 0;
      agent.SetDestination(*_runAwayPoint);
    }
    _runAwaySeconds += Time::Delta();
    // Arrival and a missing path both end the run by moving the clock past the limit: 12 + 1 = 13
    // is more than 12, so HasLeft() becomes true. Otherwise the dog leaves when the clock itself
    // passes 12 seconds.
    if (!agent.HasPath() || agent.RemainingDistance() < kArrivalMetres) _runAwaySeconds = kMaxRunSeconds + 1;
  }

  std::optional<Vec3> _runAwayPoint;  // where it runs to when its time is over
  float _runAwaySeconds = 0;
};

// --- Control

class DogBattleUnitControllable : public IBattleUnitControllable {
 public:
  // Interval for finding a target, and for updating the path to it.
  static constexpr float TARGET_TRACE_DELAY_SEC = 0.5f;
  // Metres between the owner and a dog that follows, and the squared distance within which it finds enemies.
  static constexpr float OWNER_FOLLOW_DISTANCE = 2.5f, TARGET_TRACE_SQR_DISTANCE = 400;

  DogBattleUnitControllable(const DogBattleUnitUncontrollable& unit, const IBattle& battle)
      : _unit(unit), _battle(battle), _driver(unit, unit.MoveSpeed) {}

  void CustomUpdateControllableUnit() override {
    if (!_unit.View() || _unit.View()->IsDead()) return;
    _timer += Time::Delta();
    const bool isDue = _timer >= TARGET_TRACE_DELAY_SEC;
    // The rest is dropped, not carried over: with frames of 0.2 s the timer reaches 0.6 s before a
    // search is due, and then starts from 0.
    if (isDue) _timer = 0;
    // A dead target is dropped before the search, so a due search can find a new one in the same
    // call.
    if (_lastAgroItem && _lastAgroItem->IsDead()) _lastAgroItem = nullptr;
    // The path is not replaced while the agent is crossing. A search that falls in that time is
    // skipped, not postponed, because the timer is already back at 0; the next chance comes at
    // least half a second later.
    if (isDue && !_driver.Agent().Crossing()) _lastAgroItem ? ValidatePathToTarget() : TraceTarget();
    _lastAgroItem ? Chase() : FollowOwner(isDue);
    // Comes last, so that the reported pose includes the turn that Chase() made in this call.
    _driver.ReportPose();
  }

  // The dog turns to the shooter only if it has no target yet.
  void OnDamaged(const BaseCombatUnit* shooter) override {
    auto* const player = dynamic_cast<const IBattlePlayer*>(shooter);
    // Shooters that are not players are ignored. `player` is tested before it is dereferenced for
    // the enemy check.
    if (_lastAgroItem || !player || !_battle.GameMode().ArePlayersEnemies(*_unit.UnitOwner(), *player)) return;
    _lastAgroItem = const_cast<BaseCombatUnit*>(shooter);
    // If no path leads to the shooter, this call drops him again at once.
    ValidatePathToTarget();
  }

 private:
  bool FindPathTo(const BaseCombatUnit& target) {
    constexpr float kPathEndFraction = 0.05f;  // allowed gap between path and target, as a fraction of BiteDistance
    // Fills `_currentPath`, which callers hand to the agent right after a success. With a
    // BiteDistance of 2 metres, the path may end up to 0.1 metres from the target.
    return TeamScaner::ValidatePathToEnemy(_driver.Position(), target.WorldPosition(),
                                           _unit.BiteDistance * kPathEndFraction, _currentPath);
  }

  void TraceTarget() {
    // The radius is squared, so 400 means 20 metres. The first candidate with a path is taken; if
    // none has one, there is still no target and the dog follows its owner.
    for (BaseCombatUnit* const target : TeamScaner::GetDistanceSortedActiveTargetsForBattleUnit(
             *_unit.View(), _battle, {.units = false, .sqrRadius = TARGET_TRACE_SQR_DISTANCE})) {
      if (!FindPathTo(*target)) continue;
      _lastAgroItem = target;
      _driver.Agent().SetPath(_currentPath);
      return _unit.View()->OnDogGetTarget();
    }
  }

  void ValidatePathToTarget() {
    // A target that can no longer be reached is given up, and the next due update searches again.
    // The casts give both branches of the conditional operator the same type.
    FindPathTo(*_lastAgroItem) ? void(_driver.Agent().SetPath(_currentPath)) : void(_lastAgroItem = nullptr);
  }

  void Chase() {
    const Vec3 target = _lastAgroItem->WorldPosition();
    const bool isInReach = Distance(target, _driver.Position()) <= _unit.BiteDistance;
    // Within reach RotateTo() turns the dog, so the agent must not turn it as well. Out of reach
    // the agent takes the rotation back.
    _driver.Agent().updatesRotation = !isInReach;
    if (!isInReach) return;
    _driver.RotateTo(target, 1);
    // After a bite at 10000 ms with an interval of 800 ms, 10800 is still too early and 10801 is
    // allowed.
    if (_lastShotTime + _unit.RapidityMSec >= BattleTimeMSec()) return;
    // Stored before Bite() looks for a victim, so an attempt that finds nobody also uses up the
    // interval.
    _lastShotTime = BattleTimeMSec();
    Bite();
  }

  // Bites the first enemy in front of the dog who is not behind a wall.
  void Bite() {
    constexpr float kMaxBiteAngle = 90;  // degrees to each side of the dog's forward direction
    const SceneObject& body = _unit.View()->Owner();
    // Looks at all players, not just at the chased target, so another enemy in front of the dog
    // may be bitten. The order of the list decides, not the distance.
    for (const Ref<IBattlePlayer>& player : _battle.BattlePlayers()) {
      auto* const victim = dynamic_cast<BaseCombatUnit*>(player.Get());
      if (!victim || player->IsDead() || player == _unit.UnitOwner()) continue;
      if (!_battle.GameMode().ArePlayersEnemies(*_unit.UnitOwner(), *player)) continue;
      const Vec3 way = player->WorldPosition() - body.Position();
      // Ninety degrees to each side covers the whole front half; a victim exactly beside the dog
      // still counts.
      if (way.Length() > _unit.BiteDistance || Angle(way, body.Forward()) > kMaxBiteAngle) continue;
      const AssistTarget* const point = victim->BaseTarget();
      const AssistTarget* const head = _unit.View()->BaseTarget();
      if (!point || !head) continue;
      const Vec3 from = head->Owner().Position(), to = point->Owner().Position();
      // The ray is only as long as the gap between the two aim points, so a wall behind the victim
      // does not prevent the bite.
      if (Physics::Raycast({from, to - from}, Distance(from, to), LayersHelper::Mask(LayersHelper::DEFAULT))) continue;
      return _unit.Report(battle::BattleUnitShotRequest{
          .ShotOrigin = from,
          .HitPoint = to,
          .ShotTarget = {.TargetID = player->ActorID(), .TargetType = ShotTargetType::PLAYER},
          .Timestamp = BattleTimeMSec()});
    }
  }

  // Moves between four positions around the owner, and randomly chooses the next or the previous one.
  void FollowOwner(bool isDue) {
    // These are world directions, so the four positions do not swing around when the owner merely
    // turns.
    static constexpr Vec3 kClockwiseDirections[] = {{0, 0, 1}, {1, 0, 0}, {0, 0, -1}, {-1, 0, 0}};
    constexpr float kArrivalMetres = 0.5f;
    NavAgent& agent = _driver.Agent();
    // Chase() switches this off within reach of a target, so it must be restored here.
    agent.updatesRotation = true;
    const bool isThere = agent.HasPath() && agent.RemainingDistance() < kArrivalMetres;
    // The goal is renewed when an update is due, because the owner moves, or at once when the dog
    // has arrived.
    if (!isDue && !isThere) return;
    // Adding 3 modulo 4 is a step back without negative numbers: 0 becomes 3, and 2 becomes 1.
    if (isThere) _currentFollowIndex = (_currentFollowIndex + (Random::Value() < 0.5f ? 1 : 3)) % 4;
    const Vec3 goal =
        _unit.UnitOwner()->WorldPosition() + kClockwiseDirections[_currentFollowIndex] * OWNER_FOLLOW_DISTANCE;
    // If the agent refuses the goal, the next attempt tries another side of the owner; after 3
    // comes 0.
    if (!agent.SetDestination(goal)) _currentFollowIndex = (_currentFollowIndex + 1) % 4;
  }

  const DogBattleUnitUncontrollable& _unit;
  const IBattle& _battle;
  BattleUnitDriver _driver;
  Ref<BaseCombatUnit> _lastAgroItem;
  NavPath _currentPath;
  float _timer = 0;
  int _lastShotTime = 0;
  int _currentFollowIndex = 0;
};

std::unique_ptr<IBattleUnitControllable> DogBattleUnitUncontrollable::CreateControl() {
  // The driver takes the view's scene object in its constructor, so there can be no control
  // without a view.
  return View() ? std::make_unique<DogBattleUnitControllable>(*this, Battle()) : nullptr;
}

// The initialisation of this constant is what calls Define() and ties BattleUnitType::Dog to the
// class.
const bool isDogDefined =
    BattleUnitsFactory::Define<DogBattleUnitUncontrollable>(BattleUnitType::Dog, BattleUnitsFactory::Owned::ByPlayer);

}  // namespace
