#pragma once

#include <array>

#include "game/battle/contracts/IBattle.h"
#include "game/battle/units/objects/DeathAreaBattleUnit.h"
#include "game/battle/units/objects/SupplyBattleUnits.h"

// Controllers for objects on the map. They send a request to the server when the local player reaches one.
// BattleManager calls their updates, and creates them before the first unit is added.

// A timer that is due once every `steps` physics steps.
class PhysicsStepTimer {
 public:
  explicit PhysicsStepTimer(int steps) : _steps(steps), _stepsLeft(steps) {}
  bool IsDue() {
    if (--_stepsLeft > 0) return false;
    _stepsLeft = _steps;
    return true;
  }

 private:
  const int _steps;
  int _stepsLeft;
};

class ProvisionBattleUnitsController : public engine::Object {
 public:
  explicit ProvisionBattleUnitsController(IBattle& battle);

  void CustomFixedUpdate();  // requests what the local player has reached

  using Filter = std::function<bool(const ProvisionBattleUnit&)>;
  // The nearest provision that is within its own pick-up distance and passes the filter, or null.
  ProvisionBattleUnit* CheckIfPlayerHasNearbyProvision(const IBattlePlayer& pl, const Filter& filter = {}) const;
  std::vector<ProvisionBattleUnit*> CollectProvisionBattleUnitsInRange(const engine::Vec3& position, float sqrDist,
                                                                       const Filter& filter = {}) const;
  engine::Event<ProvisionBattleUnit&> OnProvisionPickedOrRemovedEvent;

 private:
  void OnAdded(BattleUnitBase& unit);
  void OnGone(BattleUnitBase& unit);

  IBattle& _battle;  // the battle that owns this object
  std::vector<engine::Ref<ProvisionBattleUnit>> _provisionBattleUnits;
  PhysicsStepTimer _search{10};
};

class SupplyCasesController : public engine::Object {
 public:
  explicit SupplyCasesController(IBattle& battle);

  void CustomFixedUpdate();

  using Filter = std::function<bool(const SupplyCaseBattleUnit&)>;
  // Both functions also find cases that are still falling.
  SupplyCaseBattleUnit* CheckIfPlayerHasNearbySupplyCase(const IBattlePlayer& pl, const Filter& filter = {}) const;
  std::vector<SupplyCaseBattleUnit*> CollectDroppedCasesInRange(const engine::Vec3& position, float sqrDist,
                                                                const Filter& filter = {}) const;
  engine::Event<SupplyCaseBattleUnit&> OnCaseDroppedEvent, OnCasePickedOrRemovedEvent;

 private:
  void OnAdded(BattleUnitBase& unit);
  void OnGone(BattleUnitBase& unit);

  IBattle& _battle;
  std::vector<engine::Ref<SupplyCaseBattleUnit>> _supplyCases;
  PhysicsStepTimer _search{15};
  float _nextRequestTime = 0;
};

class DeathAreaBattleUnitsController : public engine::Object {
 public:
  explicit DeathAreaBattleUnitsController(IBattle& battle);

  void CustomUpdate();  // checks all fighters that this client controls

 private:
  void Report(const IBattlePlayer& pl, const DeathAreaBattleUnit& area);

  IBattle& _battle;
  std::vector<engine::Ref<DeathAreaBattleUnit>> _deathAreaBattleUnit;
  std::array<float, 256> _curState{};  // by actor id: time of the last report, in game time
};
