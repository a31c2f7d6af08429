/*
 * Keeps a unit body's copy of health and armour and raises the change events after the new values
 * are stored.
 */
#include "game/battle/contracts/BattleUnitViewBase.h"

#include "game/battle/contracts/IBattlePlayer.h"

using namespace engine;

ENGINE_DESCRIBE(BattleUnitViewBase) {
  is.Base<BaseCombatUnit>();
}

// Leaves _isDead as it was, so a reused body needs SetIsDeadFlag as well.
void BattleUnitViewBase::SetVitals(float health, float maxHealth, float armor, float maxArmor) {
  _health = health;
  _maxHealth = maxHealth;
  _armor = armor;
  _maxArmor = maxArmor;
  DispatchOnHealthHasBeenChanged(false);
  DispatchOnEnergyHasBeenChanged(false);
}

void BattleUnitViewBase::ApplyDamage(int healthDmg, int armorDmg) {
  if (healthDmg + armorDmg < 1) return;
  _armor = std::max(0.f, _armor - static_cast<float>(armorDmg));
  if (_maxHealth > 0) _health = std::max(0.f, _health - static_cast<float>(healthDmg));
  // Health decides death if the unit has any maximum health, otherwise armour does: 30 health
  // minus 40 is clamped to 0, so the unit is dead even with armour left. The flag is set before
  // the events, so handlers already see it.
  if ((_maxHealth > 0 ? _health : _armor) <= 0) _isDead = true;
  if (_maxHealth > 0) DispatchOnHealthHasBeenChanged(true);
  DispatchOnEnergyHasBeenChanged(true);
}
