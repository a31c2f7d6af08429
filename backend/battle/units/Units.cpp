#include "backend/battle/units/Units.h"

#include <algorithm>
#include <limits>

#include "backend/battle/fight/Fight.h"
#include "game/net/battle/events/UnitEvents.h"

using namespace engine;
using namespace battle;

namespace backend {

int16_t Units::Add(BattleUnitDataContract record) {
  const BattleUnitDataContract& added = Enlist(std::move(record));
  _fight.GetAudience().TellAll(MessageOf(BattleUnitAddedEvent{added}));
  return added.UnitID;
}

const BattleUnitDataContract& Units::Enlist(BattleUnitDataContract record) {
  record.UnitID = NextID();
  return _units.emplace_back(Unit{std::move(record)}).record;
}

BattleUnitDataContract* Units::Find(int16_t id) {
  const auto found = std::ranges::find(_units, id, [](const Unit& unit) { return unit.record.UnitID; });
  return found != _units.end() ? &found->record : nullptr;
}

void Units::Remove(int16_t id) {
  if (_units.remove_if([&](const Unit& unit) { return unit.record.UnitID == id; }) == 0) return;
  _fight.GetAudience().TellAll(MessageOf(BattleUnitRemovedEvent{id}));
}

void Units::RemoveAll(const std::vector<int16_t>& exceptions) {
  _units.remove_if([&](const Unit& unit) { return std::ranges::count(exceptions, unit.record.UnitID) == 0; });
  _fight.GetAudience().TellAll(MessageOf(AllBattleUnitsRemovedEvent{exceptions}));
}

int16_t Units::AddDeathArea(const Bounds& bounds, BattleTeam victims, float delaySeconds) {
  return Add({.Type = BattleUnitType::DeathArea, .Bounds = bounds, .Team = victims, .DelaySec = delaySeconds});
}

// They are not used again for long: a request for the last one may still be on its way.
int16_t Units::NextID() {
  do {
    _lastID = _lastID == std::numeric_limits<int16_t>::max() ? 1 : static_cast<int16_t>(_lastID + 1);
  } while (Find(_lastID));
  return _lastID;
}

}  // namespace backend
