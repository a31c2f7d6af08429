/*
 * Places provisions and supply cases in the fight as battle units, and hands their content to the
 * fighter who takes them. The two Add methods describe the supply in a unit record, and the
 * requests later read it back from there, so no other list of supplies is kept here. Both requests
 * go through FindNear first, then give the content, and remove the unit last.
 */
#include "backend/battle/units/Supplies.h"

#include "backend/battle/fight/Fight.h"
#include "backend/battle/kits/GearBuilder.h"
#include "game/net/battle/responses/UnitResponses.h"
#include "game/net/battle/responses/WeaponResponses.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

constexpr float kArmsReach = 2;  // metres

}  // namespace

// Returns the ID of the new unit, or 0 without adding anything if the grenade is unknown. The
// grenade's ID matters only for provisions of that kind.
int16_t Supplies::AddProvision(Provision kind, const Vec3& place, int grenade) {
  if (kind == Provision::Grenade && !GearBuilder::GrenadeOf(grenade)) return 0;
  BattleUnitDataContract record{.Type = BattleUnitType::Provision, .Position = place, .Rotation = PackedAngles()};
  record.Distance = kArmsReach;
  record.ProvisionType = static_cast<uint8_t>(kind);
  if (kind == Provision::Grenade) record.GrenadeID = static_cast<int16_t>(grenade);
  return _fight._units.Add(std::move(record));
}

// Returns 0 for an unknown item. Content other than a weapon is looked up as a killstreak, which
// matches how TakeFromCase hands it out.
int16_t Supplies::AddCase(Content content, int item, const Vec3& place) {
  constexpr float kFallHeight = 40;
  constexpr int kFallMSec = 6000;
  const bool isKnown = content == Content::Weapon ? GearBuilder::WeaponOf(item).has_value()
                                                  : GearBuilder::KillstreakOf(item).has_value();
  if (!isKnown) return 0;
  const Vec3 sky = place + Vec3::Up() * kFallHeight;
  BattleUnitDataContract record{.Type = BattleUnitType::SupplyCase, .Position = sky, .Rotation = PackedAngles()};
  // The case starts 40 m above its place and reaches it 6 seconds later. FindNear relies on the
  // last point being the landing place.
  record.MoveVector3TimeTrajectory = {{sky, _fight.OnServersClock(_fight._now)},
                                      {place, _fight.OnServersClock(_fight._now + kFallMSec)}};
  record.Distance = kArmsReach;
  record.SupplyCaseDropType = static_cast<uint8_t>(content);
  record.SupplyCaseDropItemID = item;
  return _fight._units.Add(std::move(record));
}

// Returns null if the fighter may not take the unit. A result also guarantees that he is alive, so
// callers use his life without checking it again.
const BattleUnitDataContract* Supplies::FindNear(Fighter& fighter, BattleUnitType type, int16_t id) const {
  constexpr float kToleranceMetres = 2;
  const BattleUnitDataContract* const unit = _fight._units.Find(id);
  // This is no foul, because another fighter may have taken the supply first.
  if (!fighter.life || !unit || unit->Type != type) return nullptr;
  const auto& path = unit->MoveVector3TimeTrajectory;
  const Vec3 place = path.empty() ? unit->Position.value_or(Vec3()) : path.back().Position;
  // With the reach of 2 m stored in the record, a fighter is accepted up to 4 m from the place.
  const bool isNear =
      Distance(place, fighter.life->moveHistory.Place()) <= unit->Distance.value_or(0) + kToleranceMetres;
  return _fight.Accept(fighter, isNear ? Verdict::Fair : Verdict::OutOfReach) ? unit : nullptr;
}

// Always sends a response, because the client makes no further request without one.
void Supplies::PickProvision(Fighter& fighter, const PickProvisionBattleUnitRequest& request) {
  PickProvisionBattleUnitResponse response;
  response.ProvisionBattleUnitID = request.UnitID;
  response.BotActorID = fighter.BotNumber();
  const BattleUnitDataContract* const unit = FindNear(fighter, BattleUnitType::Provision, request.UnitID);
  _fight._clients.Answer(fighter.clientActor,
                         ResponseOf(response, unit ? ReturnCode::Ok : ReturnCode::InvalidOperation));
  if (!unit) return;
  switch (Provision{unit->ProvisionType.value_or(0)}) {
    case Provision::Ammo:
      RefillAmmo(fighter);
      break;
    case Provision::HealthAndArmor:
      fighter.life->vitals = fighter.FullVitals();
      fighter.life->hasHealthChanged = true;
      break;
    case Provision::Grenade:
      _fight._projectiles.GiveGrenade(fighter, unit->GrenadeID.value_or(0));
      break;
  }
  _fight._units.Remove(request.UnitID);
}

// Fills up the ammunition of all weapons of the fighter. Clients have no message for this, but they accept responses to
// reloads that they have not requested.
void Supplies::RefillAmmo(Fighter& fighter) const {
  // The fighter must be alive.
  Arsenal& arsenal = fighter.life->arsenal;
  // Iterates over a copy, so that SetRounds can change the arsenal during the loop.
  for (const Arsenal::Weapon& weapon : std::vector(arsenal.Weapons())) {
    const WeaponDC& has = weapon.stats.sent;
    if (weapon.killstreak != 0 || has.MaxReservedAmmo <= 0) continue;
    // The maximum includes the loaded rounds: with a maximum of 90 and 12 loaded, the reserve
    // becomes 78. The magazine itself is not filled.
    arsenal.SetRounds(has.WeaponID, weapon.loaded, has.MaxReservedAmmo - weapon.loaded);
    ReloadWeaponResponse response;
    response.WeaponID = has.WeaponID;
    response.BotActorID = fighter.BotNumber();
    // The reload ends at the current time, so it involves no wait.
    response.TimeWhenReloadingWillBeFinished = _fight.OnServersClock(_fight._now);
    response.LoadedAmmo = static_cast<int16_t>(weapon.loaded);
    response.ReservedAmmo = static_cast<int16_t>(has.MaxReservedAmmo - weapon.loaded);
    _fight._clients.Answer(fighter.clientActor, ResponseOf(response));
  }
}

// Unlike PickProvision, this sends no response of its own, even when the request is refused.
void Supplies::TakeFromCase(Fighter& fighter, const TakeSupplyCaseBattleUnitDropRequest& request) {
  const BattleUnitDataContract* const unit = FindNear(fighter, BattleUnitType::SupplyCase, request.UnitID);
  if (!unit) return;
  const int item = unit->SupplyCaseDropItemID.value_or(0);
  if (Content{unit->SupplyCaseDropType.value_or(0)} == Content::Weapon) {
    if (const auto weapon = GearBuilder::WeaponOf(item)) _fight._droppedWeapons.Give(fighter, *weapon);
  } else {
    _fight._killstreaks.Give(fighter, item);
  }
  _fight._units.Remove(request.UnitID);
}

}  // namespace backend
