#include "backend/battle/modes/DefuseKits.h"

#include "backend/battle/modes/ModeRequest.h"

using namespace engine;
using namespace battle;

namespace backend {

ENGINE_DESCRIBE(KitsTuning) {
  is.Fields<&KitsTuning::MinDistToPickDroppedDefuseKit>();
}

DefuseKits::DefuseKits(RoundsFlow& rounds) : _rounds(rounds), _tuning(ModeTuning::Read<KitsTuning>(rounds.Type())) {}

bool DefuseKits::Has(const Fighter& fighter) const {
  return std::ranges::count(_kits, fighter.actor, &Kit::bearer) > 0;
}

void DefuseKits::Give(Fighter& fighter) {
  Fight& fight = _rounds.GetFight();
  const BattleUnitDataContract& record =
      fight.GetUnits().AddWithoutEvent({.OwnerActorID = fighter.actor, .Type = BattleUnitType::CS_DefuseKit});
  _kits.push_back({.unit = record.UnitID, .bearer = fighter.actor});
  CS_PickDefuseKitEvent event;
  event.BearerActorID = fighter.actor;
  event.DefuseKitBattleUnitDC = record;
  fight.SendToAll(event);
}

// Forgets the kits of the last round, whose units have been removed. The kits of survivors still have their bearers.
void DefuseKits::OnState(GameModeState state) {
  if (state != GameModeState::EquipmentChoosing) return;
  _survivors.clear();
  for (const Kit& kit : _kits) {
    if (kit.bearer != 0 && !_rounds.BeginsHalf()) _survivors.insert(kit.bearer);
  }
  _kits.clear();
}

void DefuseKits::OnSpawn(Fighter& fighter) {
  if (_survivors.erase(fighter.actor) > 0) Give(fighter);
}

void DefuseKits::OnDying(Fighter& fighter) {
  const auto kit = std::ranges::find(_kits, fighter.actor, &Kit::bearer);
  if (kit == _kits.end() || _rounds.IsClosing()) return;
  Fight& fight = _rounds.GetFight();
  kit->bearer = 0;
  kit->position = fighter.life->moveHistory.Place() + Vec3::Up() * Referee::kChestHeight;
  if (BattleUnitDataContract* const record = fight.GetUnits().Find(kit->unit)) {
    record->OwnerActorID.reset();
    record->Position = kit->position;
  }
  CS_DropDefuseKitEvent event;
  event.DefuseKitBattleUnitID = kit->unit;
  event.PreviousBearerActorID = fighter.actor;
  event.DropDirection = Direction{kit->position, Vec3::Forward()};
  fight.SendToAll(event);
}

bool DefuseKits::Serve(uint8_t client, const OperationRequest& operation) {
  if (KindOf(operation) != GameModeUniqueOperationType::CS_PickDroppedDefuseKit) return false;
  ServeModeRequest(*this, _rounds, client, operation, &DefuseKits::ServePick, Result::CantFindPlayer, &_lastGrant);
  return true;
}

DefuseKits::Result DefuseKits::ServePick(Fighter& fighter, const CS_PickDroppedDefuseKitRequest& request,
                                         CS_PickDroppedDefuseKitResponse& response, CS_PickDefuseKitEvent& event) {
  if (fighter.team != BattleTeam::Swat) return Result::WrongTeam;
  if (!fighter.life) return Result::WrongPlayerState;
  if (Has(fighter)) return Result::AlreadyHasDefuseKit;
  const auto kit = std::ranges::find(_kits, request.DefuseKitBattleUnitID, &Kit::unit);
  if (kit == _kits.end()) return Result::CantFindDefuseKitBattleUnit;
  if (kit->bearer != 0) return Result::DefuseKitBearerIsNotNull;
  // Each client simulates the dropped kit by itself, like the bomb, so its position differs between them.
  constexpr float kMaxRollDistance = 4.5f;
  if (Referee::DistanceToTossed(kit->position, fighter.life->moveHistory.Place()) >
      _tuning.MinDistToPickDroppedDefuseKit + kMaxRollDistance) {
    return Result::WrongDistance;
  }
  kit->bearer = fighter.actor;
  if (auto* const record = _rounds.GetFight().GetUnits().Find(kit->unit)) record->OwnerActorID = fighter.actor;
  event.BearerActorID = fighter.actor;
  event.DefuseKitBattleUnitID = response.DefuseKitBattleUnitID = kit->unit;
  return Result::OK;
}

}  // namespace backend
