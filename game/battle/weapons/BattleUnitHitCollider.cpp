#include "game/battle/weapons/BattleUnitHitCollider.h"

ENGINE_DESCRIBE(BattleUnitHitCollider) {
  is.Fields<&BattleUnitHitCollider::_root, &BattleUnitHitCollider::_view, &BattleUnitHitCollider::_hitZone>();
}

BattleUnitViewBase* BattleUnitHitCollider::View() {
  if (!_view) _view = Owner().GetComponentInParent<BattleUnitViewBase>();
  return _view.Get();
}
