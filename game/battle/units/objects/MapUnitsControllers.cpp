#include "game/battle/units/objects/MapUnitsControllers.h"

#include "engine/base/Time.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IShotController.h"
#include "game/net/battle/operations/UnitOperations.h"

using namespace engine;

namespace {

// Returns the nearest unit within its own reach, or null. If several are equally near, returns the first one.
template <class Unit, class Reach, class Filter>
Unit* NearestOf(const std::vector<Ref<Unit>>& units, const Vec3& to, Reach sqrReach, const Filter& filter) {
  Unit* nearest = nullptr;
  float best = std::numeric_limits<float>::max();
  for (const Ref<Unit>& unit : units) {
    if (!unit || (filter && !filter(*unit))) continue;
    const float sqrDist = (unit->CurrentPosition() - to).SqrLength();
    if (sqrDist >= std::min(best, ((*unit).*sqrReach)())) continue;
    best = sqrDist;
    nearest = unit.Get();
  }
  return nearest;
}

template <class Unit, class Filter>
std::vector<Unit*> CollectInRange(const std::vector<Ref<Unit>>& units, const Vec3& position, float sqrDist,
                                  const Filter& filter) {
  std::vector<Unit*> found;
  for (const Ref<Unit>& unit : units) {
    if (!unit || !unit->BattleUnitView() || (filter && !filter(*unit))) continue;
    if ((unit->CurrentPosition() - position).SqrLength() < sqrDist) found.push_back(unit.Get());
  }
  return found;
}

}  // namespace

// --- Provisions

ProvisionBattleUnitsController::ProvisionBattleUnitsController(IBattle& battle) : _battle(battle) {
  battle.OnBattleUnitHasBeenAdded.Add(this, &ProvisionBattleUnitsController::OnAdded);
  battle.OnBattleUnitHasBeenDestroyed.Add(this, &ProvisionBattleUnitsController::OnGone);
  battle.OnBattleUnitHasBeenRemoved.Add(this, &ProvisionBattleUnitsController::OnGone);
}

void ProvisionBattleUnitsController::OnAdded(BattleUnitBase& unit) {
  if (auto* const provision = dynamic_cast<ProvisionBattleUnit*>(&unit)) _provisionBattleUnits.emplace_back(provision);
}

void ProvisionBattleUnitsController::OnGone(BattleUnitBase& unit) {
  auto* const provision = dynamic_cast<ProvisionBattleUnit*>(&unit);
  if (!provision) return;
  std::erase(_provisionBattleUnits, provision);
  OnProvisionPickedOrRemovedEvent(*provision);
}

void ProvisionBattleUnitsController::CustomFixedUpdate() {
  IFirstLookBattlePlayer* const player = _battle.LocalPlayer();
  if (!player || player->IsDead() || !player->ShotController() || !_search.IsDue()) return;
  ProvisionBattleUnit* const near = CheckIfPlayerHasNearbyProvision(*player);
  if (near) player->ShotController()->PickProvisionBattleUnit(*near);
}

ProvisionBattleUnit* ProvisionBattleUnitsController::CheckIfPlayerHasNearbyProvision(const IBattlePlayer& pl,
                                                                                     const Filter& filter) const {
  return NearestOf(_provisionBattleUnits, pl.WorldPosition(), &ProvisionBattleUnit::MinSqrDistToTake, filter);
}

std::vector<ProvisionBattleUnit*> ProvisionBattleUnitsController::CollectProvisionBattleUnitsInRange(
    const Vec3& position, float sqrDist, const Filter& filter) const {
  return CollectInRange(_provisionBattleUnits, position, sqrDist, filter);
}

// --- Supply cases

SupplyCasesController::SupplyCasesController(IBattle& battle) : _battle(battle) {
  battle.OnBattleUnitHasBeenAdded.Add(this, &SupplyCasesController::OnAdded);
  battle.OnBattleUnitHasBeenDestroyed.Add(this, &SupplyCasesController::OnGone);
  battle.OnBattleUnitHasBeenRemoved.Add(this, &SupplyCasesController::OnGone);
}

void SupplyCasesController::OnAdded(BattleUnitBase& unit) {
  auto* const supplyCase = dynamic_cast<SupplyCaseBattleUnit*>(&unit);
  if (!supplyCase) return;
  supplyCase->OnCaseDropped.Add(this, [this](SupplyCaseBattleUnit& dropped) { OnCaseDroppedEvent(dropped); });
  _supplyCases.emplace_back(supplyCase);
}

void SupplyCasesController::OnGone(BattleUnitBase& unit) {
  auto* const supplyCase = dynamic_cast<SupplyCaseBattleUnit*>(&unit);
  if (!supplyCase) return;
  std::erase(_supplyCases, supplyCase);
  OnCasePickedOrRemovedEvent(*supplyCase);
}

// Requests the supply case within the player's reach. Pauses after each request, because the server does not reply if
// another player was faster.
void SupplyCasesController::CustomFixedUpdate() {
  constexpr float kPauseSeconds = 1;
  IFirstLookBattlePlayer* const player = _battle.LocalPlayer();
  if (!player || player->IsDead() || !player->ShotController() || Time::Now() < _nextRequestTime || !_search.IsDue())
    return;
  SupplyCaseBattleUnit* const near = CheckIfPlayerHasNearbySupplyCase(
      *player, [](const SupplyCaseBattleUnit& supplyCase) { return supplyCase.IsOnTheGround(); });
  if (near && player->ShotController()->TakeSupplyCaseDrop(*near)) _nextRequestTime = Time::Now() + kPauseSeconds;
}

SupplyCaseBattleUnit* SupplyCasesController::CheckIfPlayerHasNearbySupplyCase(const IBattlePlayer& pl,
                                                                              const Filter& filter) const {
  return NearestOf(_supplyCases, pl.WorldPosition(), &SupplyCaseBattleUnit::MinSqrDistanceToTakeDrop, filter);
}

std::vector<SupplyCaseBattleUnit*> SupplyCasesController::CollectDroppedCasesInRange(const Vec3& position,
                                                                                     float sqrDist,
                                                                                     const Filter& filter) const {
  return CollectInRange(_supplyCases, position, sqrDist, filter);
}

// --- Death areas

DeathAreaBattleUnitsController::DeathAreaBattleUnitsController(IBattle& battle) : _battle(battle) {
  battle.OnBattleUnitHasBeenAdded.Add(this, [this](BattleUnitBase& unit) {
    if (auto* const area = dynamic_cast<DeathAreaBattleUnit*>(&unit)) _deathAreaBattleUnit.emplace_back(area);
  });
}

void DeathAreaBattleUnitsController::CustomUpdate() {
  if (_deathAreaBattleUnit.empty()) return;
  for (const Ref<IBattlePlayer>& player : _battle.BattlePlayers()) {
    if (!player || player->IsDead()) continue;
    for (const Ref<DeathAreaBattleUnit>& area : _deathAreaBattleUnit) {
      if (area && area->ProcessPlayer(*player)) Report(*player, *area);
    }
  }
}

void DeathAreaBattleUnitsController::Report(const IBattlePlayer& pl, const DeathAreaBattleUnit& area) {
  constexpr float INTERVAL_SEC_TO_REPEAT_ENTER_DEATH_AREA_SENDING = 1;
  IBattleRequests* const requests = _battle.RequestsOf(pl.ActorID());
  float& lastReport = _curState[pl.ActorID()];
  if (!requests || Time::Now() - lastReport <= INTERVAL_SEC_TO_REPEAT_ENTER_DEATH_AREA_SENDING) return;
  battle::EnterDeathAreaRequest request;
  request.UnitID = area.UnitID();
  if (requests->Send(request)) lastReport = Time::Now();
}
