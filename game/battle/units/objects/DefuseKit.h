#pragma once

#include "game/battle/units/objects/BombInBombGameMode.h"

// The defuse kit of the team Swat. It is carried and dropped like the bomb.
using CS_DefuseKitBattleUnitView = BombInBombGameModeBattleUnitView;

class CS_DefuseKitBattleUnitUncontrollable : public BattleUnitBase {
 public:
  CS_DefuseKitBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle);

  IBattlePlayer* Bearer() const { return _bearer.Get(); }  // null while it is not carried
  void Pick(IBattlePlayer& bearer) { _bearer = &bearer; }
  void Drop(const engine::Vec3& origin, const engine::Vec3& direction);
  CS_DefuseKitBattleUnitView* View() const;

  engine::Vec3 CurrentPosition() const override;  // the bearer's position while it is carried

 protected:
  LoadedBattleUnitInfo LoadView() const override;
  void ReturnModel(engine::SceneObject& model, BattleUnitViewBase& view) override;
  void PrepareView(BattleUnitViewBase& view) override;

 private:
  engine::Ref<IBattlePlayer> _bearer;
};
