/*
 * Manages the list of a fight's units: it assigns ids, announces units to clients and takes them
 * out again. Units of the mode come in through Add and those of fighters through Launch, while
 * single units leave through Remove or End, which send different events. Damage only marks a unit
 * as pending; ApplyPendingDestruction later ends it or makes it a wreck, and Tick ends whatever
 * has reached its time. Loops over the list first collect ids and remove afterwards, because
 * erasing the current element would invalidate the iteration.
 */
#include "backend/battle/units/Units.h"

#include "backend/battle/fight/Fight.h"

using namespace engine;
using namespace battle;

namespace backend {

// --- units of the modes

int16_t Units::Add(BattleUnitDataContract record) {
  const BattleUnitDataContract& added = AddWithoutEvent(std::move(record));
  _fight._clients.SendToAll(MessageOf(BattleUnitAddedEvent{added}));
  return added.UnitID;
}

// The reference stays valid while other units come and go, because a std::list does not move its
// elements. The kind is looked up by type alone, so a record of type Grenade would get the default
// kind.
const BattleUnitDataContract& Units::AddWithoutEvent(BattleUnitDataContract record) {
  record.UnitID = NextID();
  Unit& unit = _units.emplace_back(Unit{.record = std::move(record)});
  unit.kind = &UnitKind::Of(unit.record.Type);
  return unit.record;
}

// The pointer is valid until the unit is removed. Changing the record's type through it does not
// update the unit's kind.
BattleUnitDataContract* Units::Find(int16_t id) {
  Unit* const unit = FindUnit(id);
  return unit ? &unit->record : nullptr;
}

// An unknown id sends nothing, so a second call has no effect. The unit has already left the list
// when the killstreaks hear of it.
void Units::Remove(int16_t id) {
  if (!Forget(id)) return;
  _fight._clients.SendToAll(MessageOf(BattleUnitRemovedEvent{id}));
  _fight._killstreaks.OnUnitEnded(id);
}

// Clients get one event with the ids that stay. With units 3, 4 and 7, where 4 is a death area and
// 7 an exception, it lists 7 and 4, and only 3 is removed.
void Units::RemoveAll(std::vector<int16_t> exceptions) {
  std::vector<int16_t> removed;
  for (const Unit& unit : _units) {
    if (unit.record.Type == BattleUnitType::DeathArea) exceptions.push_back(unit.ID());
    if (std::ranges::count(exceptions, unit.ID()) == 0) removed.push_back(unit.ID());
  }
  _fight._clients.SendToAll(MessageOf(AllBattleUnitsRemovedEvent{exceptions}));
  for (const int16_t id : removed) {
    if (Forget(id)) _fight._killstreaks.OnUnitEnded(id);
  }
}

int16_t Units::AddDeathArea(const Bounds& bounds, BattleTeam victims, float delaySeconds) {
  return Add({.Type = BattleUnitType::DeathArea, .Bounds = bounds, .Team = victims, .DelaySec = delaySeconds});
}

// --- the life of a unit

Unit& Units::Launch(const Fighter& owner, Unit unit) {
  // Units without a topSpeed get some tolerance: a MoveSpeed of 4 allows 4 * 1.5 + 1 = 7, and a
  // missing one still allows 1.
  constexpr float kSpeedLeeway = 1.5f, kMinSpeed = 1;
  // The caller must have set the unit's kind, because the speed limit below depends on it. Id and
  // owner are overwritten here.
  unit.record.UnitID = NextID();
  unit.record.OwnerActorID = owner.actor;
  const float speed =
      unit.kind->topSpeed > 0 ? unit.kind->topSpeed : unit.record.MoveSpeed.value_or(0) * kSpeedLeeway + kMinSpeed;
  const Vec3 origin = unit.record.ThrowOriginData ? unit.record.ThrowOriginData->Origin : Vec3();
  unit.moveHistory.Begin(unit.record.Position.value_or(origin), speed, _fight._now,
                         std::max(speed, MoveHistory::kRiseSpeed));
  if (unit.record.ThrowOriginData) unit.throwPath = FindThrowPath(unit);
  // Must come before the unit is moved into the list, which leaves this record in a moved-from
  // state.
  _fight._clients.SendToAll(MessageOf(BattleUnitAddedEvent{unit.record}));
  return _units.emplace_back(std::move(unit));
}

void Units::End(int16_t id, DestroyReason reason) {
  if (!Forget(id)) return;
  _fight._clients.SendToAll(MessageOf(BattleUnitDestroyedEvent{id, reason}));
  _fight._killstreaks.OnUnitEnded(id);
}

bool Units::Forget(int16_t id) {
  return _units.remove_if([id](const Unit& unit) { return unit.ID() == id; }) > 0;
}

void Units::Tick() {
  std::vector<std::pair<int16_t, DestroyReason>> over;
  for (Unit& unit : _units) {
    // Taking the move out of the unit ensures that it is relayed only once. At most one move per
    // unit goes out in a tick.
    if (const auto move = std::exchange(unit.unsentMove, std::nullopt)) {
      const Fighter* const owner = _fight.Find(unit.Owner());
      _fight._clients.SendToOthers(owner ? owner->clientActor : 0, MessageOf(*move), BattleUnitMoveRequest::SentAs);
    }
    if (_fight._now >= unit.endsAt) over.emplace_back(unit.ID(), unit.endsBy);
  }
  // End ignores an id that has disappeared in the meantime.
  for (const auto& [id, reason] : over) End(id, reason);
  KillWhoeverStaysInDeathAreas();
}

// Removes all units of a player who leaves, because clients do not remove them by themselves.
void Units::OnLeaving(const Fighter& owner) {
  RemoveIf([&](const Unit& unit) { return unit.Owner() == owner.actor && !unit.kind->belongsToMode; });
}

// Units of the mode need no test here, because their rows leave survivesHandOver true.
void Units::OnHandOver(const Fighter& owner) {
  RemoveIf([&](const Unit& unit) { return unit.Owner() == owner.actor && !unit.kind->survivesHandOver; });
}

void Units::RemoveIf(const std::function<bool(const Unit&)>& isMeant) {
  std::vector<int16_t> ids;
  for (const Unit& unit : _units) {
    if (isMeant(unit)) ids.push_back(unit.ID());
  }
  for (const int16_t id : ids) Remove(id);
}

// A wreck gets 1000 ms for its explosion. If it broke at 5000 and is still there at 6000, Tick
// ends it as Killed.
void Units::ApplyPendingDestruction() {
  constexpr int kMaxBlowDelayMSec = 1000;
  std::vector<int16_t> dead;
  for (Unit& unit : _units) {
    if (!std::exchange(unit.isDestructionPending, false)) continue;
    if (!unit.kind->breaks) {
      dead.push_back(unit.ID());
      continue;
    }
    unit.isBroken = true;
    unit.endsAt = _fight._now + kMaxBlowDelayMSec;
    unit.endsBy = DestroyReason::Killed;
    _fight._clients.SendToAll(MessageOf(BattleUnitBrokenEvent{unit.ID()}));
  }
  for (const int16_t id : dead) End(id, DestroyReason::Killed);
}

// --- look-ups

Unit* Units::FindUnit(int16_t id) {
  const auto found = std::ranges::find(_units, id, &Unit::ID);
  return found != _units.end() ? &*found : nullptr;
}

// A unit of the mode counts as NotHis even for the fighter who carries it.
Unit* Units::FindOwn(Fighter& fighter, int16_t id) {
  Unit* const unit = FindUnit(id);
  const bool isHis = unit && unit->Owner() == fighter.actor && !unit->kind->belongsToMode;
  // The unit may have ended while the message was in transit, so this is no foul.
  if (!isHis) _fight.Accept(fighter, unit ? Verdict::NotHis : Verdict::Void);
  return isHis ? unit : nullptr;
}

// If the wearer is dead or gone, the unit's own history is used.
const MoveHistory& Units::MoveHistoryOf(const Unit& unit) const {
  const Fighter* const owner = unit.kind->isWorn ? _fight.Find(unit.Owner()) : nullptr;
  return owner && owner->life ? owner->life->moveHistory : unit.moveHistory;
}

// A grenade id takes precedence over a killstreak id; with neither, the weapon is 0.
Cause Units::CauseOf(const Unit& unit) {
  return {.attacker = unit.Owner(),
          .type = KillerType::BattleUnit,
          .unitType = unit.record.Type,
          .weapon = unit.record.GrenadeID ? *unit.record.GrenadeID : unit.record.KillstreakID.value_or(0),
          .launcher = unit.launcher};
}

// A unit whose owner is not found is nobody's enemy.
bool Units::AreEnemies(const Fighter& one, const Unit& other) const {
  const Fighter* const owner = _fight.Find(other.Owner());
  return owner && _fight._rules->AreEnemies(one, *owner);
}

// Ids are not reused at once, because requests for the previous unit with this id may still be in transit.
int16_t Units::NextID() {
  // After 32767 comes 1, so ids stay positive. Ids still in use are skipped.
  do {
    _lastID = _lastID == std::numeric_limits<int16_t>::max() ? 1 : static_cast<int16_t>(_lastID + 1);
  } while (FindUnit(_lastID));
  return _lastID;
}

}  // namespace backend
