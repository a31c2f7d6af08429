#include "game/battle/units/objects/SupplyBattleUnits.h"

#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/profile/catalogue/ShopManagerUtils.h"

using namespace engine;

namespace {

float SquareOf(float distance) {
  return distance * distance;
}

ProvisionType ProvisionTypeOf(const battle::BattleUnitDataContract& record) {
  const ProvisionType type{BattleUnitsFactory::Required(record.ProvisionType, "ProvisionType")};
  if (type != ProvisionType::None && !EnumName(type).empty()) return type;
  throw std::runtime_error(Format("Unknown ProvisionBattleUnit.ProvisionType '{0}'!", type));
}

}  // namespace

// --- Provisions

ProvisionBattleUnit::ProvisionBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle)
    : BattleUnitBase(record, battle),
      _type(ProvisionTypeOf(record)),
      _minSqrDistToTake(SquareOf(BattleUnitsFactory::Required(record.Distance, "Distance"))),
      _grenadeID(_type == ProvisionType::Grenade ? BattleUnitsFactory::Required(record.GrenadeID, "GrenadeID") : 0) {}

LoadedBattleUnitInfo ProvisionBattleUnit::LoadView() const {
  std::string name = Format("Provision_{0}", _type);
  if (_type == ProvisionType::Grenade) {
    const std::string grenade = ShopManagerUtils::GetGrenadeSystemName(_grenadeID);
    if (grenade.empty()) return {};
    name += "_" + grenade;
  }
  return PersonModelLoader::LoadBattleUnit(name, -1);
}

// --- Supply cases

ENGINE_DESCRIBE(SupplyCaseBattleUnitView) {
  is.Base<BattleUnitViewBase>();
  is.Fields<&SupplyCaseBattleUnitView::_parachute>();
}

void SupplyCaseBattleUnitView::ShowParachute(bool isOpen) {
  if (_parachute) _parachute->SetActive(isOpen);
}

SupplyCaseBattleUnit::SupplyCaseBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle)
    : TrajectoryPointsBattleUnit(record, battle),
      _minSqrDistanceToTakeDrop(SquareOf(BattleUnitsFactory::Required(record.Distance, "Distance"))),
      _dropItemType(SupplyCaseDropType{BattleUnitsFactory::Required(record.SupplyCaseDropType, "SupplyCaseDropType")}),
      _dropItemID(BattleUnitsFactory::Required(record.SupplyCaseDropItemID, "SupplyCaseDropItemID")) {}

LoadedBattleUnitInfo SupplyCaseBattleUnit::LoadView() const {
  return PersonModelLoader::LoadBattleUnit("SupplyCase", -1);
}

void SupplyCaseBattleUnit::PrepareView(BattleUnitViewBase& view) {
  TrajectoryPointsBattleUnit::PrepareView(view);
  static_cast<SupplyCaseBattleUnitView&>(view).ShowParachute(true);
}

void SupplyCaseBattleUnit::CustomUpdateView() {
  TrajectoryPointsBattleUnit::CustomUpdateView();
  // The case has landed when its view, which follows with a delay, is this close to the end of the path, in metres.
  constexpr float kMaxLandingDistance = 0.05f;
  if (_isOnTheGround || !HasArrived()) return;
  if (BattleUnitView() && Distance(CurrentPosition(), LastTrajectoryPos()) > kMaxLandingDistance) return;
  _isOnTheGround = true;
  if (BattleUnitView()) static_cast<SupplyCaseBattleUnitView*>(BattleUnitView())->ShowParachute(false);
  OnCaseDropped(*this);
}

namespace {

const bool areSuppliesDefined[] = {
    BattleUnitsFactory::Define<ProvisionBattleUnit>(BattleUnitType::Provision, BattleUnitsFactory::Owned::ByNobody),
    BattleUnitsFactory::Define<SupplyCaseBattleUnit>(BattleUnitType::SupplyCase, BattleUnitsFactory::Owned::ByNobody)};

}  // namespace
