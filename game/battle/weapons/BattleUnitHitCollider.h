#pragma once

#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/core/types/HitZones.h"

// Says to which battle unit and hit zone a collider belongs. Each collider of a unit's body has this component, and the
// tag "BattleUnit".
class BattleUnitHitCollider : public engine::Component {
 public:
  static constexpr std::string_view TAG = "BattleUnit";

  // The point from which a shooter's distance to the unit is measured.
  const engine::SceneObject& Root() const { return _root ? *_root : Owner(); }
  BattleUnitViewBase* View();  // set by the template, or else found on this object or its nearest parent that has one
  PlayerHitZone HitZone() const { return _hitZone; }

  static void Describe(engine::ClassBuilder<BattleUnitHitCollider>& is);

 protected:
  void SetView(BattleUnitViewBase* view) { _view = view; }

 private:
  engine::Ref<engine::SceneObject> _root;
  engine::Ref<BattleUnitViewBase> _view;
  PlayerHitZone _hitZone = PlayerHitZone::BASE;
};
