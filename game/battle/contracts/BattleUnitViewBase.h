#pragma once

#include <string>

#include "game/battle/contracts/BaseCombatUnit.h"
#include "game/battle/contracts/Ids.h"
#include "game/core/types/BattleUnitType.h"

enum class GrenadeType : uint8_t;

// The body of a battle unit: the component on its template, pooled between its lives. It has the unit's health, since
// weapons, aim assistance, the radar and the display take it for a fighter like any other. A kind says what may be done
// to it; the defaults are those of a thing that only lies there.
class BattleUnitViewBase : public BaseThirdLookCombatUnit {
 public:
  // --- Set by its unit, before it is seen
  std::string SystemName;  // of its model
  UnitId BattleUnitID;
  BattleUnitType UnitType{};
  GrenadeType GType{};                         // None for what is not thrown
  engine::Ref<IBattlePlayer> BattleUnitOwner;  // null: it is nobody's

  // Whole again, or as it stands for one who comes late.
  void SetVitals(float health, float maxHealth, float armor, float maxArmor);
  // As the server has counted it. One without health lives on its armour. It is dead at 0, but goes only by the
  // server's word.
  void ApplyDamage(int healthDmg, int armorDmg);
  void SetIsDeadFlag(bool isDead) { _isDead = isDead; }  // the dead are passed over as targets

  virtual void CustomUpdate() {}  // once a frame, while it is seen

  // --- What may be done to it
  virtual bool IsDamageable() const { return false; }
  bool MustTakePartInAutoAiming() const override { return false; }
  bool MustShowCombatUnitInfoPanel() const override { return IsDamageable(); }
  bool MustBeVisibleOnRadar() const override { return false; }

  ::CombatUnitType CombatUnitType() const final { return ::CombatUnitType::BattleUnit; }
  const IBattlePlayer* UnitOwner() const final { return BattleUnitOwner.Get(); }

  static void Describe(engine::ClassBuilder<BattleUnitViewBase>& is);
};
