#include "backend/battle/units/DroppedWeapons.h"

#include "backend/battle/fight/Fight.h"
#include "game/net/battle/responses/WeaponResponses.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

constexpr float kHandHeight = 1.2f;  // metres above the feet

}  // namespace

bool DroppedWeapons::Drop(Fighter& fighter, uint8_t slot) {
  if (!fighter.life || !fighter.life->arsenal.MayDrop(slot)) return false;
  const DroppedWeapon& drop = DropFromFighter(fighter, slot, std::nullopt);
  _fight._clients.SendToAll(MessageOf(DropWeaponEvent{fighter.actor, WriteRecord(drop.record)}));
  return true;
}

const DroppedWeaponDC& DroppedWeapons::Place(const WeaponStats& weapon, const Vec3& place, float heading) {
  DroppedWeapon& drop = Add(weapon, {place, {0, heading, 0}});
  drop.loaded = std::min(weapon.sent.MaxLoadedAmmo, weapon.sent.MaxReservedAmmo);
  drop.reserve = weapon.sent.MaxReservedAmmo - drop.loaded;
  drop.record.DisableDropAcceleration = true;
  return drop.record;
}

bool DroppedWeapons::Give(Fighter& fighter, const WeaponStats& weapon) {
  if (!fighter.life) return false;
  const int loaded = std::min(weapon.sent.MaxLoadedAmmo, weapon.sent.MaxReservedAmmo);
  const int reserve = weapon.sent.MaxReservedAmmo - loaded;
  Arsenal& arsenal = fighter.life->arsenal;
  arsenal.Take({.stats = weapon, .loaded = loaded, .reserve = reserve, .isPicked = true}, _fight._now);
  // Also select the new weapon, because clients show it in the fighter's hand when they receive the event below.
  const auto drawn = arsenal.HandOver(weapon.sent.WeaponSlot, _fight._now);
  PickWeaponEvent event{.ActorID = fighter.actor, .WpnData = weapon.sent.ToDictionary()};
  event.InterruptedReloadingWpnData = drawn->undoneReload;
  event.LoadedAmmo = static_cast<int16_t>(loaded);
  event.ReservedAmmo = static_cast<int16_t>(reserve);
  _fight._clients.SendToAll(MessageOf(event));
  return true;
}

Dictionary DroppedWeapons::ToDictionary() const {
  Dictionary table;
  for (const DroppedWeapon& drop : _droppedWeapons) table.Set(drop.record.DropID, WriteRecord(drop.record));
  return table;
}

DroppedPickedWeaponsStateEvent DroppedWeapons::State() const {
  DroppedPickedWeaponsStateEvent state{.DroppedWeaponsData = ToDictionary()};
  for (const Fighter& fighter : _fight._fighters) {
    if (!fighter.life) continue;
    Dictionary picked;
    for (const Arsenal::Weapon& weapon : fighter.life->arsenal.Weapons()) {
      if (weapon.isPicked) picked.Set(weapon.Slot(), weapon.stats.sent.ToDictionary());
    }
    if (!picked.Empty()) state.PickedWeaponsData.Set(fighter.actor, picked);
    Dictionary grenades;
    for (const Arsenal::Grenade& grenade : fighter.life->arsenal.Grenades()) {
      if (grenade.given > 0) grenades.Set(grenade.stats.slot, Projectiles::RecordOf(grenade));
    }
    if (!grenades.Empty()) state.PickedGrenadesData.Set(fighter.actor, grenades);
  }
  return state;
}

void DroppedWeapons::OnDying(Fighter& fighter) {
  const uint8_t slot = fighter.life->arsenal.InHand().Slot();
  if (!_fight._rules->AllowsDrops() || !fighter.life->arsenal.MayDrop(slot)) return;
  const DroppedWeapon& drop = DropFromFighter(fighter, slot, std::nullopt);
  _fight._clients.SendToAll(MessageOf(DropWeaponEvent{fighter.actor, WriteRecord(drop.record), true}));
}

// Removes expired drops. Clients do the same, because each drop's record contains its end.
void DroppedWeapons::Tick() {
  std::erase_if(_droppedWeapons, [this](const DroppedWeapon& drop) { return _fight._now >= drop.endsAt; });
}

// --- requests

void DroppedWeapons::DropWeapon(Fighter& fighter, const DropWeaponRequest& request) {
  DropWeaponResponse response;
  response.BotActorID = fighter.BotNumber();
  const bool isAllowed = _fight._rules->AllowsDrops();
  if (!isAllowed || !fighter.life || !fighter.life->arsenal.MayDrop(request.SlotIndex)) {
    // The fighter may have died, or the server may have taken the weapon away, while the request was in transit.
    // Clients do not know which modes allow no drops, so a request there is no error either.
    const bool isOvertaken = !isAllowed || !fighter.life || fighter.life->arsenal.WasSlotJustChanged(request.SlotIndex);
    return _fight._clients.Answer(
        fighter.clientActor, ResponseOf(response, isOvertaken ? ReturnCode::Overtaken : ReturnCode::InvalidOperation));
  }
  const DroppedWeapon& drop = DropFromFighter(fighter, request.SlotIndex, request.DropDirection);
  response.DropData = WriteRecord(drop.record);
  _fight._clients.Confirm(fighter.clientActor, response, DropWeaponEvent{fighter.actor, response.DropData});
  SendHeldWeapon(fighter, request.SlotIndex);
}

// Tells all clients which weapon the fighter holds now, because his client does not switch by itself.
void DroppedWeapons::SendHeldWeapon(const Fighter& fighter, uint8_t removedSlot) const {
  SwitchWeaponEvent event{
      .ActorID = fighter.actor,
      .WpnSlotIndexToSelect = fighter.life->arsenal.InHand().Slot(),
      .WhenSwitchingWillFinish = _fight.OnServersClock(std::max(fighter.life->arsenal.DrawnAt(), _fight._now))};
  _fight._clients.SendTo(fighter.clientActor, MessageOf(event));
  event.WeaponSlotToRemove = removedSlot;
  _fight._clients.SendToOthers(fighter.clientActor, MessageOf(event));
}

// Gives the fighter a weapon from the ground. A refusal makes the client remove the drop from its map.
void DroppedWeapons::PickWeapon(Fighter& fighter, const PickDroppedWeaponRequest& request) {
  constexpr float kMaxDistance = 10;  // each client simulates the fall by itself, and fighters push the weapon along
  PickDroppedWeaponResponse response;
  response.DropID = request.DropID;
  response.BotActorID = fighter.BotNumber();
  const auto found =
      std::ranges::find(_droppedWeapons, request.DropID, [](const DroppedWeapon& drop) { return drop.record.DropID; });
  const bool isStillThere = found != _droppedWeapons.end();
  if (isStillThere && !fighter.life) return;  // a refusal would make the client remove the drop from its map
  const bool isNear = isStillThere && Referee::DistanceToTossed(found->record.DropTrajectoryData.Origin,
                                                                fighter.life->moveHistory.Place()) <= kMaxDistance;
  if (isStillThere) _fight.Accept(fighter, isNear ? Verdict::Fair : Verdict::OutOfReach);
  if (!isNear) {
    return _fight._clients.Answer(
        fighter.clientActor, ResponseOf(response, isStillThere ? ReturnCode::InvalidOperation : ReturnCode::Overtaken));
  }
  const DroppedWeapon taken = std::move(*found);
  _droppedWeapons.erase(found);

  Arsenal& arsenal = fighter.life->arsenal;
  Arsenal::Weapon picked{.stats = taken.weapon, .loaded = taken.loaded, .reserve = taken.reserve, .isPicked = true};
  if (const Arsenal::Weapon* const held = arsenal.InSlot(picked.Slot())) {
    if (held->stats.sent.WeaponID == taken.weapon.sent.WeaponID) {
      // The fighter already has this weapon. He keeps his own, with its parts, and only gets the ammunition.
      picked = *held;
      picked.reserve = std::min(held->reserve + taken.loaded + taken.reserve,
                                std::max(held->stats.sent.MaxReservedAmmo - held->loaded, held->reserve));
    } else {
      DropReplaced(fighter, Arsenal::Weapon(*held));
    }
  }
  arsenal.Take(picked, _fight._now);
  response.PickedWeaponData = picked.stats.sent.ToDictionary();
  _fight.CountAction(fighter,
                     {.Type = QuestType::GameAction, .GameActionType = QuestGameActionType::PickDroppedWeapon});
  response.LoadedAmmo = static_cast<int16_t>(picked.loaded);
  response.ReservedAmmo = static_cast<int16_t>(picked.reserve);
  _fight._clients.Confirm(fighter.clientActor, response,
                          PickDroppedWeaponEvent{fighter.actor, request.DropID, response.PickedWeaponData});
}

// Drops the weapon that the fighter has exchanged for another one. This is always possible, even if `MayDrop` returns
// false for it.
void DroppedWeapons::DropReplaced(const Fighter& fighter, const Arsenal::Weapon& weapon) {
  DroppedWeapon& drop = Add(weapon.stats, {fighter.life->moveHistory.Place() + Vec3::Up() * kHandHeight, {}});
  drop.loaded = weapon.loaded;
  drop.reserve = weapon.reserve;
  LetExpire(drop);
  _fight._clients.SendToAll(MessageOf(DropWeaponEvent{fighter.actor, WriteRecord(drop.record), true}));
}

// --- the list of drops

DroppedWeapons::DroppedWeapon& DroppedWeapons::DropFromFighter(Fighter& fighter, uint8_t slot,
                                                               const std::optional<Direction>& toss) {
  constexpr float kDegreesAStep = 360.f / 256, kMaxHandDistance = 3;
  const Vec3 hand = fighter.life->moveHistory.Place() + Vec3::Up() * kHandHeight;
  const bool isValidToss = toss && Referee::IsValidPosition(toss->Origin) &&
                           Distance(toss->Origin, hand) <= kMaxHandDistance && Referee::IsValidPosition(toss->Rotation);
  const Arsenal::Weapon weapon = fighter.life->arsenal.Remove(slot, _fight._now);
  DroppedWeapon& drop =
      Add(weapon.stats, isValidToss ? *toss : Direction{hand, {0, fighter.life->move.RotY * kDegreesAStep, 0}});
  drop.loaded = weapon.loaded;
  drop.reserve = weapon.reserve;
  LetExpire(drop);
  return drop;
}

void DroppedWeapons::LetExpire(DroppedWeapon& drop) const {
  constexpr int kLifetimeMSec = 30'000;
  drop.endsAt = _fight._now + kLifetimeMSec;
  drop.record.TimeWhenDropWillDisappear = _fight.OnServersClock(drop.endsAt);
}

DroppedWeapons::DroppedWeapon& DroppedWeapons::Add(const WeaponStats& weapon, const Direction& toss) {
  const auto isTaken = [this](uint8_t id) {
    return std::ranges::count(_droppedWeapons, id, [](const DroppedWeapon& drop) { return drop.record.DropID; }) > 0;
  };
  constexpr size_t kMaxDrops = 200;  // less than 255, the number of possible ids
  if (_droppedWeapons.size() >= kMaxDrops) _droppedWeapons.erase(_droppedWeapons.begin());
  do {
    ++_lastID;
  } while (_lastID == 0 || isTaken(_lastID));
  DroppedWeaponDC record{.DropID = _lastID,
                         .WpnType = weapon.sent.Type,
                         .WpnSlotIndex = weapon.sent.WeaponSlot,
                         .WpnID = weapon.sent.WeaponID,
                         .DropTrajectoryData = toss};
  for (const WeaponPartsDC& part : weapon.sent.WeaponParts) {
    if (!record.WpnParts) record.WpnParts.emplace();
    record.WpnParts->push_back({part.PartID, part.PartType, part.SystemName});
  }
  return _droppedWeapons.emplace_back(DroppedWeapon{std::move(record), weapon});
}

}  // namespace backend
