#pragma once

#include <array>

#include "game/battle/contracts/IBattle.h"
#include "game/battle/units/objects/DeathAreaBattleUnit.h"
#include "game/battle/units/objects/SupplyBattleUnits.h"

// Controllers that watch what lies on the map, and ask the server when the local player has come to it. The battle
// gives them their steps. They are made before its first unit comes.

// Counts the physics steps from one look to the next.
class PhysicsStepTimer {
 public:
  explicit PhysicsStepTimer(int steps) : _steps(steps), _left(steps) {}
  bool IsDue() {
    if (--_left > 0) return false;
    _left = _steps;
    return true;
  }

 private:
  const int _steps;
  int _left;
};

class ProvisionBattleUnitsController : public engine::Object {
 public:
  explicit ProvisionBattleUnitsController(IBattle& battle);

  void CustomFixedUpdate();  // the player takes what he comes to

  using Filter = std::function<bool(const ProvisionBattleUnit&)>;
  // The nearest within its own reach, or null.
  ProvisionBattleUnit* CheckIfPlayerHasNearbyProvision(const IBattlePlayer& pl, const Filter& filter = {}) const;
  std::vector<ProvisionBattleUnit*> CollectProvisionBattleUnitsInRange(const engine::Vec3& position, float sqrDist,
                                                                       const Filter& filter = {}) const;
  engine::Event<ProvisionBattleUnit&> OnProvisionPickedOrRemovedEvent;

 private:
  void OnAdded(BattleUnitBase& unit);
  void OnGone(BattleUnitBase& unit);

  IBattle& _battle;  // which owns this
  std::vector<engine::Ref<ProvisionBattleUnit>> _provisionBattleUnits;
  PhysicsStepTimer _search{10};
};

class SupplyCasesController : public engine::Object {
 public:
  explicit SupplyCasesController(IBattle& battle);

  void CustomFixedUpdate();

  using Filter = std::function<bool(const SupplyCaseBattleUnit&)>;
  // Also one that still falls.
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
  float _nextAsk = 0;
};

class DeathAreaBattleUnitsController : public engine::Object {
 public:
  explicit DeathAreaBattleUnitsController(IBattle& battle);

  void CustomUpdate();  // for all fighters of this client

 private:
  void Report(const IBattlePlayer& pl, const DeathAreaBattleUnit& area);

  IBattle& _battle;
  std::vector<engine::Ref<DeathAreaBattleUnit>> _deathAreaBattleUnit;
  std::array<float, 256> _curState{};  // when each actor's last report was, in game time
};
