#include "game/battle/units/core/DamageableBattleUnit.h"

#include "engine/physics/Collider.h"
#include "game/battle/weapons/BattleUnitHitCollider.h"
#include "game/core/types/LayersHelper.h"
#include "game/profile/items/KillStreak.h"

using namespace engine;

namespace {

void MakeHittable(BattleUnitViewBase& view) {
  for (const Collider* const collider : view.Owner().GetComponentsInChildren<Collider>(true)) {
    SceneObject& part = collider->Owner();
    if (part.Layer() != LayersHelper::BATTLE_UNIT || part.GetComponent<BattleUnitHitCollider>()) continue;
    part.SetTag(std::string(BattleUnitHitCollider::TAG));
    part.AddComponent<BattleUnitHitCollider>();
    part.AddComponent<AssistTarget>().BodyTargetType = BodyTargetType::Body;
  }
}

}  // namespace

DamageableBattleUnit::DamageableBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle,
                                           KillStreakType ksType)
    : BattleUnitBase(record, battle),
      _ksType(ksType),
      _health(record.Health.value_or(0)),
      _maxHealth(record.MaxHealth.value_or(0)),
      _armor(record.Armor.value_or(0)),
      _maxArmor(record.MaxArmor.value_or(0)) {}

LoadedBattleUnitInfo DamageableBattleUnit::LoadView() const {
  return PersonModelLoader::LoadBattleUnit(std::string(KillStreak::GetKillstreakModelnameByType(_ksType)), -1);
}

void DamageableBattleUnit::PrepareView(BattleUnitViewBase& view) {
  view.SetVitals(_health, _maxHealth, _armor, _maxArmor);
  view.Owner().SetActive(true);
  MakeHittable(view);
  view.CollectAssistTargets();
}
