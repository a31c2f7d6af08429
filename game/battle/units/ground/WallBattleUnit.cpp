/*
 * Defines a wall that adds only its type and fixed view answers to the shared damageable unit, and
 * has no control of its own.
 */
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/core/DamageableBattleUnit.h"

using namespace engine;

namespace {

// Cover that blocks shots and fighters. It never moves, and disappears without an effect.
class WallBattleUnitView : public BattleUnitViewBase {
 public:
  bool IsDamageable() const override { return true; }
  // The turret skips units that answer false here, so this is what makes a wall a target for it.
  // It checks separately whether the target is dead.
  bool MustTakePartInAutoAiming() const override { return true; }
  bool MustBeVisibleOnRadar() const override { return true; }
  static void Describe(ClassBuilder<WallBattleUnitView>& is);
};
ENGINE_DESCRIBE(WallBattleUnitView) {
  is.Base<BattleUnitViewBase>();
}

class WallBattleUnitUncontrollable : public DamageableBattleUnit {
 public:
  WallBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle)
      : DamageableBattleUnit(record, battle, KillStreakType::Wall) {}
};

const bool isWallDefined =
    BattleUnitsFactory::Define<WallBattleUnitUncontrollable>(BattleUnitType::Wall, BattleUnitsFactory::Owned::ByPlayer);

}  // namespace
