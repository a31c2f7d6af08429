/*
 * Implements what combatants share: position and view direction read from the body, the team, the
 * aim points, and the health and armor of players. UpdateHealth and TakeDamage both go through
 * ChangeHealth and ChangeEnergy, which store the value first and then notify.
 */
#include "game/battle/contracts/BaseCombatUnit.h"

#include "engine/base/Format.h"
#include "game/battle/contracts/IBattlePlayer.h"

using namespace engine;

Vec3 Combatant::WorldPosition() const {
  return Body().Position();
}

Vec3 Combatant::ViewDirection() const {
  return Body().Forward();
}

void Combatant::SetTeam(BattleTeam team) {
  // The new team is stored before the event is raised, so handlers already see it. Setting the
  // same team raises nothing.
  const BattleTeam previous = std::exchange(_team, team);
  if (previous != team) OnTeamChangedEvent(*this, previous, team);
}

ENGINE_DESCRIBE(AssistTarget) {
  is.Fields<&AssistTarget::BodyTargetType>();
}

ENGINE_DESCRIBE(BaseCombatUnit) {
  is.Fields<&BaseCombatUnit::_targetPoints>();
}

AssistTarget* BaseCombatUnit::BaseTarget() const {
  for (const Ref<AssistTarget>& point : _targetPoints) {
    if (point && point->BodyTargetType == BodyTargetType::Body) return point.Get();
  }
  return nullptr;
}

void BaseCombatUnit::CollectAssistTargets() {
  const auto points = Owner().GetComponentsInChildren<AssistTarget>();
  _targetPoints.assign(points.begin(), points.end());
}

void IBattlePlayer::UpdateHealth(std::optional<float> health, std::optional<float> maxHealth,
                                 std::optional<float> armor, std::optional<float> maxArmor) {
  // Each maximum is set before its value, because ChangeHealth and ChangeEnergy notify at once and
  // receivers would otherwise see the old maximum. A maximum passed alone notifies nobody here.
  _maxHealth = maxHealth.value_or(_maxHealth);
  if (health) ChangeHealth(*health, false, false);
  _maxArmor = maxArmor.value_or(_maxArmor);
  if (armor) ChangeEnergy(*armor, false, false);
}

void IBattlePlayer::TakeDamage(int healthDamage, int energyDamage) {
  // The two amounts are independent: health 100 and armor 50 with damages 30 and 20 become 70 and
  // 30.
  ChangeHealth(_health - static_cast<float>(healthDamage), false, true);
  ChangeEnergy(_armor - static_cast<float>(energyDamage), false, true);
}

void IBattlePlayer::ChangeHealth(float value, bool useAsMaxValue, bool changedByDamage) {
  _health = value;
  if (useAsMaxValue) _maxHealth = value;
  DispatchOnHealthHasBeenChanged(changedByDamage);
}

void IBattlePlayer::ChangeEnergy(float value, bool useAsMaxValue, bool changedByDamage) {
  _armor = value;
  if (useAsMaxValue) _maxArmor = value;
  DispatchOnEnergyHasBeenChanged(changedByDamage);
}

std::string IBattlePlayer::ToIDsAndNameString() const {
  return Format("UID={0}, AID={1}, UN={2}", UserID(), ActorID(), UserName());
}
