#pragma once

#include <string>

#include "game/battle/contracts/BaseCombatUnit.h"
#include "game/battle/contracts/Ids.h"
#include "game/core/types/BattleUnitType.h"

enum class GrenadeType : uint8_t;

// The visible body of a battle unit, such as a turret: a component on the root of its template. Bodies are pooled. A
// body also stores the health of its unit, because weapons, aim assistance, the radar and the HUD treat units like
// fighters. By default a unit cannot be damaged or targeted; subclasses override this.
class BattleUnitViewBase : public BaseThirdLookCombatUnit {
 public:
  // --- Set by the unit before the body is shown
  std::string SystemName;  // name of its model
  UnitId BattleUnitID;
  BattleUnitType UnitType{};
  GrenadeType GType{};                         // None if the unit is not thrown
  engine::Ref<IBattlePlayer> BattleUnitOwner;  // null: no owner

  // Sets health and armour when the body appears. A player who joins late may see a unit that is already damaged.
  void SetVitals(float health, float maxHealth, float armor, float maxArmor);
  // Subtracts damage that the server has calculated. The unit counts as dead at 0 health, or at 0 armour if it only has
  // armour. It stays in the battle until the server removes it.
  void ApplyDamage(int healthDmg, int armorDmg);
  void SetIsDeadFlag(bool isDead) { _isDead = isDead; }  // dead units are ignored as targets

  virtual void CustomUpdate() {}  // called once a frame while the body is visible

  // --- How weapons, aim assistance and HUD treat the unit
  virtual bool IsDamageable() const { return false; }
  bool MustTakePartInAutoAiming() const override { return false; }
  bool MustShowCombatUnitInfoPanel() const override { return IsDamageable(); }
  bool MustBeVisibleOnRadar() const override { return false; }

  ::CombatUnitType CombatUnitType() const final { return ::CombatUnitType::BattleUnit; }
  const IBattlePlayer* UnitOwner() const final { return BattleUnitOwner.Get(); }

  static void Describe(engine::ClassBuilder<BattleUnitViewBase>& is);
};
