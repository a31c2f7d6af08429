#include "game/battle/units/core/DamageableBattleUnit.h"

#include "engine/physics/Collider.h"
#include "game/battle/weapons/BattleUnitHitCollider.h"
#include "game/core/types/LayersHelper.h"
#include "game/profile/items/KillStreak.h"

using namespace engine;

namespace {

// Adds target points for aim assistance near the top, in the middle and near the bottom of a unit.
void AddAssistTargets(const Collider& collider) {
  const Bounds bounds = collider.WorldBounds();
  for (const auto& [type, height] :
       {std::pair(BodyTargetType::Head, 0.85f), {BodyTargetType::Body, 0.5f}, {BodyTargetType::Bottom, 0.15f}}) {
    SceneObject& point = SceneObject::Create("AssistTarget", &collider.Owner());
    point.SetPosition({bounds.center.x, Lerp(bounds.Min().y, bounds.Max().y, height), bounds.center.z});
    point.AddComponent<AssistTarget>().BodyTargetType = type;
  }
}

void MakeHittable(BattleUnitViewBase& view) {
  for (const Collider* const collider : view.Owner().GetComponentsInChildren<Collider>(true)) {
    SceneObject& part = collider->Owner();
    if (part.Layer() != LayersHelper::BATTLE_UNIT || part.GetComponent<BattleUnitHitCollider>()) continue;
    part.SetTag(std::string(BattleUnitHitCollider::TAG));
    part.AddComponent<BattleUnitHitCollider>();
    AddAssistTargets(*collider);
  }
}

}  // namespace

DamageableBattleUnit::DamageableBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle,
                                           KillStreakType ksType)
    : DamageableBattleUnit(record, battle, std::string(KillStreak::GetKillstreakModelnameByType(ksType))) {}

DamageableBattleUnit::DamageableBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle,
                                           std::string modelName)
    : BattleUnitBase(record, battle),
      _modelName(std::move(modelName)),
      _health(record.Health.value_or(0)),
      _maxHealth(record.MaxHealth.value_or(0)),
      _armor(record.Armor.value_or(0)),
      _maxArmor(record.MaxArmor.value_or(0)) {}

std::string DamageableBattleUnit::ToString() const {
  const BattleUnitViewBase* const view = BattleUnitView();
  if (!view) return BattleUnitBase::ToString();
  return BattleUnitBase::ToString() +
         Format(", HP={0}/{1}, AP={2}/{3}", view->Health(), view->MaxHealth(), view->Armor(), view->MaxArmor());
}

LoadedBattleUnitInfo DamageableBattleUnit::LoadView() const {
  return PersonModelLoader::LoadBattleUnit(_modelName, -1);
}

void DamageableBattleUnit::PrepareView(BattleUnitViewBase& view) {
  view.SetVitals(_health, _maxHealth, _armor, _maxArmor);
  view.Owner().SetActive(true);
  MakeHittable(view);
  view.CollectAssistTargets();
}
