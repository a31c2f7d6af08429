/*
 * Hunts the closest enemy with a car that carries a bomb. The unit class holds the speed and blast
 * radius from the record, and its control does the driving. In each update the control drops a
 * dead target, searches again when its timer allows, explodes when the target is near enough and
 * reports the car's pose. A search yields the target together with the path to it, so the two
 * change together.
 */
#include "engine/base/Time.h"
#include "engine/navigation/NavAgent.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/core/BlastEffects.h"
#include "game/battle/units/core/BlowTargets.h"
#include "game/battle/units/core/TeamScaner.h"
#include "game/battle/units/ground/Driving.h"
#include "game/battle/units/ground/MachineBattleUnit.h"

using namespace engine;

namespace {

constexpr MachineBattleUnit::Kind kRadioCar{"RadioCar", "RadioCarBlow", "RadioCarHideEffect"};

// A bomb on wheels. It drives to the nearest enemy and explodes there.
class RadioCarBattleUnitUncontrollable : public MachineBattleUnit {
 public:
  RadioCarBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle)
      : MachineBattleUnit(record, battle, kRadioCar),
        _moveSpeed(BattleUnitsFactory::Required(record.MoveSpeed, "MoveSpeed")),
        _blowRadius(BattleUnitsFactory::Required(record.BlowRadius, "BlowRadius")) {}

  float MoveSpeed() const { return _moveSpeed; }
  float BlowRadius() const { return _blowRadius; }

  bool CanVictimTrackThisUnitPosition() const override { return false; }
  void PlayAdditionalInjuryEffectsOnLocalPlayer(IFirstLookBattlePlayer&, const Vec3&, int) override {
    BlastEffects::ShakeLocalPlayer(CurrentPosition());
  }

 protected:
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;

 private:
  const float _moveSpeed, _blowRadius;
};

class RadioCarBattleUnitControllable : public MachineControl {
 public:
  static constexpr float TARGET_TRACE_DELAY_SEC = 0.5f;
  // Compared with a squared length, so 4 means a distance of 2 metres.
  static constexpr float SQR_DISTANCE_TO_TARGET_TO_BLOW = 4;

  RadioCarBattleUnitControllable(const RadioCarBattleUnitUncontrollable& unit, const IBattle& battle)
      : MachineControl(unit, battle), _unit(unit), _driver(unit, unit.MoveSpeed()) {}

  void CustomUpdateControllableUnit() override {
    if (HasBlown()) return;
    _traceTimer += Time::Delta();
    // Filling up the timer lets the search below run in this same update instead of up to half a
    // second later. If the car is crossing a link, the timer stays full and the search runs once
    // the crossing is over.
    if (_lastAgroItem && _lastAgroItem->IsDead()) {
      _lastAgroItem = nullptr;
      _traceTimer = TARGET_TRACE_DELAY_SEC;
    }
    // The car cannot turn round while it crosses a navigation link.
    if (_traceTimer >= TARGET_TRACE_DELAY_SEC && !_driver.Agent().Crossing()) TraceTarget();
    if (_lastAgroItem &&
        (_lastAgroItem->WorldPosition() - _driver.Position()).SqrLength() <= SQR_DISTANCE_TO_TARGET_TO_BLOW) {
      Blow();
    }
    _driver.ReportPose();
  }

 protected:
  // The explosion also damages the owner's other units.
  BlowReach Reach() const override {
    return {.radius = BlowReach::kSearchRadiusFactor * _unit.BlowRadius(), .ownUnits = BlowReach::OwnUnits::Hit};
  }

 private:
  void TraceTarget() {
    constexpr float kMaxDistanceToSurface = 4;  // metres
    _traceTimer = 0;
    NavAgent& agent = _driver.Agent();
    NavPath path;
    _lastAgroItem = TeamScaner::GetClosestTargetForRadioCarBattleUnit(
        *_unit.BattleUnitView(), agent, {agent.agentTypeId, agent.areaMask}, kMaxDistanceToSurface, Battle(), path);
    // Without a target the old path must go too, or the car would drive on to where the last enemy
    // was. The cast is there because both branches must have the type void.
    _lastAgroItem ? void(agent.SetPath(path)) : agent.ResetPath();
  }

  const RadioCarBattleUnitUncontrollable& _unit;
  BattleUnitDriver _driver;
  Ref<BaseCombatUnit> _lastAgroItem;
  // Starts full, so the first update can already look for a target.
  float _traceTimer = TARGET_TRACE_DELAY_SEC;
};

std::unique_ptr<IBattleUnitControllable> RadioCarBattleUnitUncontrollable::CreateControl() {
  // The control reads the view without a null check, so it must not exist without one.
  return BattleUnitView() ? std::make_unique<RadioCarBattleUnitControllable>(*this, Battle()) : nullptr;
}

const bool isRadioCarDefined = BattleUnitsFactory::Define<RadioCarBattleUnitUncontrollable>(
    BattleUnitType::RadioCar, BattleUnitsFactory::Owned::ByPlayer);

}  // namespace
