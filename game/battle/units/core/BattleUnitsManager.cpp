#include "game/battle/units/core/BattleUnitsManager.h"

#include <algorithm>

#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/core/UnitAbilities.h"

using namespace engine;
using namespace battle;

BattleUnitsManager::BattleUnitsManager(IBattle& battle) : _battle(battle) {}
BattleUnitsManager::~BattleUnitsManager() {
  // A control uses its unit until it ends.
  for (const std::unique_ptr<BattleUnitBase>& unit : _allBattleUnits) unit->LoseControl();
}

BattleUnitBase* BattleUnitsManager::GetBattleUnit(UnitId unitID) const {
  const auto unit = std::ranges::find(_allBattleUnits, unitID, &BattleUnitBase::UnitID);
  return unit == _allBattleUnits.end() ? nullptr : unit->get();
}

std::vector<BattleUnitViewBase*> BattleUnitsManager::DamageableUnitViews() const {
  std::vector<BattleUnitViewBase*> views;
  for (const std::unique_ptr<BattleUnitBase>& unit : _allBattleUnits) {
    BattleUnitViewBase* const view = unit->BattleUnitView();
    if (view && view->IsDamageable() && !view->IsDead()) views.push_back(view);
  }
  return views;
}

// --- Adding and removing

BattleUnitBase* BattleUnitsManager::Add(const BattleUnitDataContract& buData) {
  if (GetBattleUnit(buData.UnitID)) {
    Log::Error("[BattleUnitsManager.Add] Battle unit with ID '{0}' already exist! ev={1}", buData.UnitID, buData);
    return nullptr;
  }
  if (buData.OwnerActorID && !_battle.GetPlayer(*buData.OwnerActorID)) return nullptr;
  std::unique_ptr<BattleUnitBase> unit = BattleUnitsFactory::Create(buData, _battle);
  if (!unit) return nullptr;
  std::optional<Vec3> rotation;
  if (buData.Rotation) rotation = buData.Rotation->Degrees();
  try {
    unit->InstantiateAndPrepareView(buData.Position, rotation);
    if (buData.OwnerActorID && _battle.RequestsOf(*buData.OwnerActorID)) unit->TakeUnderControl();
  } catch (const std::exception& e) {
    Log::Error("[BattleUnitsManager.Add] {0} ev={1}", e.what(), buData);
    unit->RemoveUnit();
    return nullptr;
  }
  _unitRefs.push_back(unit.get());
  return _allBattleUnits.emplace_back(std::move(unit)).get();
}

std::unique_ptr<BattleUnitBase> BattleUnitsManager::Take(UnitId unitID) {
  const auto unit = std::ranges::find(_allBattleUnits, unitID, &BattleUnitBase::UnitID);
  if (unit == _allBattleUnits.end()) return nullptr;
  std::unique_ptr<BattleUnitBase> taken = std::move(*unit);
  _allBattleUnits.erase(unit);
  std::erase(_unitRefs, taken.get());
  return taken;
}

void BattleUnitsManager::Destroy(UnitId unitID, DestroyReason reason) {
  std::unique_ptr<BattleUnitBase> unit = Take(unitID);
  if (!unit) return;
  unit->DestroyUnit(reason);
  if (!unit->HasLeft()) _departing.push_back(std::move(unit));
}

void BattleUnitsManager::Remove(UnitId unitID) {
  if (const std::unique_ptr<BattleUnitBase> unit = Take(unitID)) unit->RemoveUnit();
}

void BattleUnitsManager::RemoveDeparting() {
  for (const std::unique_ptr<BattleUnitBase>& unit : _departing) unit->RemoveUnit();
  _departing.clear();
}

void BattleUnitsManager::Clean() {
  for (const std::unique_ptr<BattleUnitBase>& unit : _allBattleUnits) unit->RemoveUnit();
  _allBattleUnits.clear();
  _unitRefs.clear();
  RemoveDeparting();
}

// --- Messages of the server

void BattleUnitsManager::Activate(UnitId unitID, bool success) {
  BattleUnitBase* const unit = GetBattleUnit(unitID);
  if (!unit) return;
  auto* const activable = dynamic_cast<IActivableBattleUnit*>(unit);
  if (!activable) {
    return Log::Error("[BattleUnitsManager.Activate] Battle unit isn't activable, so can't activate it! buID={0}.",
                      unitID);
  }
  activable->Activate(success);
  if (unit->Control()) unit->Control()->OnActivated(success);
}

void BattleUnitsManager::Break(UnitId unitID) {
  BattleUnitBase* const unit = GetBattleUnit(unitID);
  if (!unit) return;
  auto* const repairable = dynamic_cast<IRepairableBattleUnit*>(unit);
  if (!repairable) {
    return Log::Error("[BattleUnitsManager.Break] Battle unit isn't repairable, so can't break it! buID={0}.", unitID);
  }
  repairable->Break();
  if (unit->Control()) unit->Control()->OnBroken();
}

// --- Updates

void BattleUnitsManager::CustomUpdateUnits() {
  // An exception in one unit must not stop the others. No unit is added or removed during the loop, because only
  // messages of the server do that.
  for (const std::unique_ptr<BattleUnitBase>& unit : _allBattleUnits) {
    Log::Guard("BattleUnitBase.CustomUpdate", [&] {
      if (unit->Control()) unit->Control()->CustomUpdateControllableUnit();
      unit->CustomUpdateView();
    });
  }
  std::erase_if(_departing, [](const std::unique_ptr<BattleUnitBase>& unit) {
    Log::Guard("BattleUnitBase.CustomUpdate", [&] { unit->CustomUpdateView(); });
    if (!unit->HasLeft()) return false;
    unit->RemoveUnit();
    return true;
  });
}

void BattleUnitsManager::HideAll() {
  for (const std::unique_ptr<BattleUnitBase>& unit : _allBattleUnits) {
    if (BattleUnitViewBase* const view = unit->BattleUnitView()) view->Owner().SetActive(false);
  }
}

// --- Control

void BattleUnitsManager::TakeBotUnitsUnderControl(ActorId bot) {
  for (const std::unique_ptr<BattleUnitBase>& unit : _allBattleUnits) {
    if (unit->OwnerActorID() != bot) continue;
    Log::Guard("BattleUnitsManagerAI.TurnIntoControllable", [&] {  // an exception in one unit must not stop the others
      unit->TakeUnderControl();
      Log::Info("[BattleUnitsManagerAI.TurnIntoControllable] Unit {0} has been taken under control!", unit->ToString());
    });
  }
}

void BattleUnitsManager::LoseControlOfBotUnits(ActorId bot) {
  for (const std::unique_ptr<BattleUnitBase>& unit : _allBattleUnits) {
    if (unit->OwnerActorID() == bot) unit->LoseControl();
  }
}
