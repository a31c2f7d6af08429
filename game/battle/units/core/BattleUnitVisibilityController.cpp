#include "game/battle/units/core/BattleUnitVisibilityController.h"

#include "engine/base/Log.h"

using namespace engine;

void BattleUnitVisibilityController::SetTargetPointsToCheck(BaseCombatUnit* unit) {
  const int count = unit ? static_cast<int>(unit->GetTargetPoints().size()) : 0;
  _currentCombatUnit = count >= RAYCAST_COMMANDS_COUNT ? unit : nullptr;
  if (count == 0 || _currentCombatUnit) return;
  Log::Error(
      "[BattleUnitVisibilityController.SetTargetPointsToCheck] AssistTarget[] count must be equal to {0}! count={1}, "
      "unit={2}",
      RAYCAST_COMMANDS_COUNT, count, unit->Owner().Name());
}

std::optional<BattleUnitVisibilityController::VisiblePoint> BattleUnitVisibilityController::Process() {
  const auto visible = TakeAnswer();
  if (_currentCombatUnit && _rayOrigin && !_casts.IsWaiting()) Ask();
  return visible;
}

std::optional<BattleUnitVisibilityController::VisiblePoint> BattleUnitVisibilityController::TakeAnswer() {
  const auto hits = _casts.TakeAnswer();
  if (!hits || !_currentCombatUnit || _askedFor != _currentCombatUnit) return {};
  for (int i = 0; i < RAYCAST_COMMANDS_COUNT; ++i) {
    const Ref<AssistTarget>& point = _currentCombatUnit->GetTargetPoints()[i];
    if (!(*hits)[i] && point) return VisiblePoint{point, _rays[i].maxDistance};
  }
  return {};
}

void BattleUnitVisibilityController::Ask() {
  const Vec3 from = _rayOrigin->Position();
  for (int i = 0; i < RAYCAST_COMMANDS_COUNT; ++i) {
    const Ref<AssistTarget>& point = _currentCombatUnit->GetTargetPoints()[i];
    const Vec3 way = (point ? point->Owner().Position() : _currentCombatUnit->WorldPosition()) - from;
    _rays[i] = {{from, way}, way.Length(), _raycastLayerMask};
  }
  _askedFor = _currentCombatUnit;
  _casts.Ask(_rays);
}

// --- several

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
