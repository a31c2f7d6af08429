#include "game/battle/units/objects/DefuseKit.h"

#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

static const bool isDefuseKitDefined = BattleUnitsFactory::Define<CS_DefuseKitBattleUnitUncontrollable>(
    BattleUnitType::CS_DefuseKit, BattleUnitsFactory::Owned::ByEither);

CS_DefuseKitBattleUnitUncontrollable::CS_DefuseKitBattleUnitUncontrollable(const battle::BattleUnitDataContract& record,
                                                                           IBattle* battle)
    : BattleUnitBase(record, battle), _bearer(UnitOwner()) {}

CS_DefuseKitBattleUnitView* CS_DefuseKitBattleUnitUncontrollable::View() const {
  return dynamic_cast<CS_DefuseKitBattleUnitView*>(BattleUnitView());
}

void CS_DefuseKitBattleUnitUncontrollable::Drop(const Vec3& origin, const Vec3& direction) {
  _bearer = nullptr;
  if (View()) View()->Drop(origin, direction);
}

Vec3 CS_DefuseKitBattleUnitUncontrollable::CurrentPosition() const {
  return _bearer ? _bearer->WorldPosition() : BattleUnitBase::CurrentPosition();
}

LoadedBattleUnitInfo CS_DefuseKitBattleUnitUncontrollable::LoadView() const {
  return PersonModelLoader::LoadCSDefuseKitBattleUnit(LayersHelper::DROPPED_WEAPON);
}

void CS_DefuseKitBattleUnitUncontrollable::ReturnModel(SceneObject& model, BattleUnitViewBase&) {
  SceneObject::Destroy(&model);
}

void CS_DefuseKitBattleUnitUncontrollable::PrepareView(BattleUnitViewBase& view) {
  view.SetTeam(BattleTeam::Swat);
  View()->MakeTargetable();
}
