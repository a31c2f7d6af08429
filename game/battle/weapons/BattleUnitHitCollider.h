#pragma once

#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/core/types/HitZones.h"

// On each collider of a battle unit's body, beside the tag "BattleUnit": whose it is, and what a shot hits there.
class BattleUnitHitCollider : public engine::Component {
 public:
  static constexpr std::string_view TAG = "BattleUnit";

  // The point to which whoever aims measures the distance.
  const engine::SceneObject& Root() const { return _root ? *_root : Owner(); }
  BattleUnitViewBase* View();  // where the template names none, the nearest one above it
  PlayerHitZone HitZone() const { return _hitZone; }

  static void Describe(engine::ClassBuilder<BattleUnitHitCollider>& is);

 protected:
  void SetView(BattleUnitViewBase* view) { _view = view; }

 private:
  engine::Ref<engine::SceneObject> _root;
  engine::Ref<BattleUnitViewBase> _view;
  PlayerHitZone _hitZone = PlayerHitZone::BASE;
};
