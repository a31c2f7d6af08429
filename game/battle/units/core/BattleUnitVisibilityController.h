#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/physics/Physics.h"
#include "game/battle/contracts/BaseCombatUnit.h"

// Whether a unit's gun has a free line to a target's head, body or feet. The answer is a frame late.
class BattleUnitVisibilityController {
 public:
  struct VisiblePoint {
    engine::Ref<AssistTarget> point;  // the first in that order
    float distance;
  };

  // The layers are those that hide a target.
  BattleUnitVisibilityController(const engine::SceneObject& rayOrigin, int raycastLayerMask)
      : _rayOrigin(&rayOrigin), _raycastLayerMask(raycastLayerMask) {}

  void SetTargetPointsToCheck(BaseCombatUnit* unit);  // null: rests
  BaseCombatUnit* CurrentCombatUnit() const { return _currentCombatUnit.Get(); }
  // Once a frame.
  std::optional<VisiblePoint> Process();

 private:
  static constexpr int RAYCAST_COMMANDS_COUNT =
      3;  // head, body and bottom, as a fighter lists its points; a unit may have fewer

  std::optional<VisiblePoint> TakeAnswer();
  void Ask();

  const engine::Ref<const engine::SceneObject> _rayOrigin;
  const int _raycastLayerMask;
  engine::Ref<BaseCombatUnit> _currentCombatUnit;
  engine::Ref<BaseCombatUnit> _askedFor;  // an answer about another one does not count
  engine::CastBatch _casts;
  engine::CastBatch::Cast _rays[RAYCAST_COMMANDS_COUNT];
};

// The first of several targets that can be seen.
class BattleUnitVisibilityControllersPool {
 public:
  static constexpr int MAX_POOL_LENGTH = 10;  // targets beyond that are passed over

  BattleUnitVisibilityControllersPool(const engine::SceneObject& rayOrigin, int raycastLayerMask)
      : _pool(MAX_POOL_LENGTH, {rayOrigin, raycastLayerMask}) {}

  void SetTargetPointsToCheck(std::span<BaseCombatUnit* const> units);
  BaseCombatUnit* Process();  // once a frame; null: none is seen

 private:
  std::vector<BattleUnitVisibilityController> _pool;
  size_t _currentCount = 0;
};
