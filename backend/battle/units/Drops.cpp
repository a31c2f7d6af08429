#include "backend/battle/units/Drops.h"

#include <algorithm>

#include "backend/battle/fight/Fight.h"
#include "game/net/battle/events/WeaponEvents.h"

using namespace engine;
using namespace battle;

namespace backend {

bool Drops::Drop(Fighter& fighter, uint8_t slot) {
  if (!fighter.life || !fighter.life->arsenal.MayDrop(slot)) return false;
  constexpr float kDegreesAStep = 360.f / 256;
  const Vec3 hand = fighter.life->trail.Place() + Vec3::Up() * Referee::kChestHeight;
  Arsenal& arsenal = fighter.life->arsenal;
  const Arsenal::Weapon weapon = arsenal.Remove(slot);
  Lying& drop = Add(weapon.figures, {hand, {0, fighter.life->move.RotY * kDegreesAStep, 0}});
  drop.loaded = weapon.loaded;
  drop.reserve = weapon.reserve;
  _fight.GetAudience().TellAll(MessageOf(DropWeaponEvent{fighter.actor, WriteRecord(drop.record)}));
  return true;
}

const DroppedWeaponDC& Drops::Place(const WeaponFigures& weapon, const Vec3& place, float heading) {
  Lying& drop = Add(weapon, {place, {0, heading, 0}});
  drop.loaded = std::min(weapon.sent.MaxLoadedAmmo, weapon.sent.MaxReservedAmmo);
  drop.reserve = weapon.sent.MaxReservedAmmo - drop.loaded;
  drop.record.DisableDropAcceleration = true;
  return drop.record;
}

Dictionary Drops::ToDictionary() const {
  Dictionary table;
  for (const Lying& drop : _drops) table.Set(drop.record.DropID, WriteRecord(drop.record));
  return table;
}

Drops::Lying& Drops::Add(const WeaponFigures& weapon, const Direction& toss) {
  while (++_lastID == 0 ||
         std::ranges::count(_drops, _lastID, [](const Lying& lying) { return lying.record.DropID; })) {
  }
  DroppedWeaponDC record{.DropID = _lastID,
                         .WpnType = weapon.sent.Type,
                         .WpnSlotIndex = weapon.sent.WeaponSlot,
                         .WpnID = weapon.sent.WeaponID,
                         .DropTrajectoryData = toss};
  for (const WeaponPartsDC& part : weapon.sent.WeaponParts) {
    if (!record.WpnParts) record.WpnParts.emplace();
    record.WpnParts->push_back({part.PartID, part.PartType, part.SystemName});
  }
  return _drops.emplace_back(Lying{std::move(record), weapon});
}

}  // namespace backend
