#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/physics/Physics.h"
#include "game/battle/contracts/BaseCombatUnit.h"

// Tests whether a unit's gun has a free line of sight to a target's head, body or feet. The result is one frame late.
class BattleUnitVisibilityController {
 public:
  struct VisiblePoint {
    engine::Ref<AssistTarget> point;  // the first visible one of the target's head, body and feet
    float distance;
  };

  // `raycastLayerMask`: the layers that block the line of sight.
  BattleUnitVisibilityController(const engine::SceneObject& rayOrigin, int raycastLayerMask)
      : _rayOrigin(&rayOrigin), _raycastLayerMask(raycastLayerMask) {}

  void SetTargetPointsToCheck(BaseCombatUnit* unit);  // null stops the tests
  BaseCombatUnit* CurrentCombatUnit() const { return _currentCombatUnit.Get(); }
  // Call it once a frame. Returns nothing if no point is visible.
  std::optional<VisiblePoint> Process();

 private:
  static constexpr int RAYCAST_COMMANDS_COUNT =
      3;  // head, body and feet, in the order of a fighter's target points; a unit may have fewer

  std::optional<VisiblePoint> TakeAnswer();
  void Ask();

  const engine::Ref<const engine::SceneObject> _rayOrigin;
  const int _raycastLayerMask;
  engine::Ref<BaseCombatUnit> _currentCombatUnit;
  // The target for which the pending ray casts were started. If the target has changed since then, their results are
  // ignored.
  engine::Ref<BaseCombatUnit> _requestedTarget;
  engine::CastBatch _casts;
  engine::CastBatch::Cast _rays[RAYCAST_COMMANDS_COUNT];
};

// Finds the first visible one of several targets.
class BattleUnitVisibilityControllersPool {
 public:
  static constexpr int MAX_POOL_LENGTH = 10;  // further targets are ignored

  BattleUnitVisibilityControllersPool(const engine::SceneObject& rayOrigin, int raycastLayerMask)
      : _pool(MAX_POOL_LENGTH, {rayOrigin, raycastLayerMask}) {}

  void SetTargetPointsToCheck(std::span<BaseCombatUnit* const> units);
  BaseCombatUnit* Process();  // call it once a frame; null if none is visible

 private:
  std::vector<BattleUnitVisibilityController> _pool;
  size_t _currentCount = 0;
};
