#include "game/battle/units/core/BattleUnitVisibilityController.h"

#include <algorithm>

using namespace engine;

void BattleUnitVisibilityController::SetTargetPointsToCheck(BaseCombatUnit* unit) {
  _currentCombatUnit = unit && !unit->GetTargetPoints().empty() ? unit : nullptr;
}

std::optional<BattleUnitVisibilityController::VisiblePoint> BattleUnitVisibilityController::Process() {
  const auto visible = TakeAnswer();
  if (_currentCombatUnit && _rayOrigin && !_casts.IsWaiting()) Ask();
  return visible;
}

std::optional<BattleUnitVisibilityController::VisiblePoint> BattleUnitVisibilityController::TakeAnswer() {
  const auto hits = _casts.TakeAnswer();
  if (!hits || !_currentCombatUnit || _requestedTarget != _currentCombatUnit) return {};
  const auto& points = _currentCombatUnit->GetTargetPoints();
  for (size_t i = 0; i < std::min(hits->size(), points.size()); ++i) {
    const Ref<AssistTarget>& point = points[i];
    if (!(*hits)[i] && point) return VisiblePoint{point, _rays[i].maxDistance};
  }
  return {};
}

void BattleUnitVisibilityController::Ask() {
  const Vec3 from = _rayOrigin->Position();
  const size_t count = std::min(_currentCombatUnit->GetTargetPoints().size(), std::size(_rays));
  for (size_t i = 0; i < count; ++i) {
    const Ref<AssistTarget>& point = _currentCombatUnit->GetTargetPoints()[i];
    const Vec3 way = (point ? point->Owner().Position() : _currentCombatUnit->WorldPosition()) - from;
    _rays[i] = {{from, way}, way.Length(), _raycastLayerMask};
  }
  _requestedTarget = _currentCombatUnit;
  _casts.Ask(std::span(_rays).first(count));
}

// --- Several targets

void BattleUnitVisibilityControllersPool::SetTargetPointsToCheck(std::span<BaseCombatUnit* const> units) {
  _currentCount = std::min(units.size(), _pool.size());
  for (size_t i = 0; i < _currentCount; ++i) _pool[i].SetTargetPointsToCheck(units[i]);
}

BaseCombatUnit* BattleUnitVisibilityControllersPool::Process() {
  for (size_t i = 0; i < _currentCount; ++i) {
    if (_pool[i].Process()) return _pool[i].CurrentCombatUnit();
  }
  return nullptr;
}
