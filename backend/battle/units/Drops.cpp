#include "backend/battle/units/Drops.h"

#include "backend/battle/fight/Fight.h"
#include "game/net/battle/responses/WeaponResponses.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

constexpr float kToTheHand = 1.2f;  // metres above the feet

}  // namespace

bool Drops::Drop(Fighter& fighter, uint8_t slot) {
  if (!fighter.life || !fighter.life->arsenal.MayDrop(slot)) return false;
  const Lying& drop = AddHis(fighter, slot, std::nullopt);
  _fight._audience.TellAll(MessageOf(DropWeaponEvent{fighter.actor, WriteRecord(drop.record)}));
  return true;
}

const DroppedWeaponDC& Drops::Place(const WeaponFigures& weapon, const Vec3& place, float heading) {
  Lying& drop = Add(weapon, {place, {0, heading, 0}});
  drop.loaded = std::min(weapon.sent.MaxLoadedAmmo, weapon.sent.MaxReservedAmmo);
  drop.reserve = weapon.sent.MaxReservedAmmo - drop.loaded;
  drop.record.DisableDropAcceleration = true;
  return drop.record;
}

bool Drops::Give(Fighter& fighter, const WeaponFigures& weapon) {
  if (!fighter.life) return false;
  const int loaded = std::min(weapon.sent.MaxLoadedAmmo, weapon.sent.MaxReservedAmmo);
  const int reserve = weapon.sent.MaxReservedAmmo - loaded;
  Arsenal& arsenal = fighter.life->arsenal;
  arsenal.Take({.figures = weapon, .loaded = loaded, .reserve = reserve, .isPicked = true}, _fight._now);
  // Every client shows it in his hand.
  const auto drawn = arsenal.HandOver(weapon.sent.WeaponSlot, _fight._now);
  PickWeaponEvent event{.ActorID = fighter.actor, .WpnData = weapon.sent.ToDictionary()};
  event.InterruptedReloadingWpnData = drawn->undoneReload;
  event.LoadedAmmo = static_cast<int16_t>(loaded);
  event.ReservedAmmo = static_cast<int16_t>(reserve);
  _fight._audience.TellAll(MessageOf(event));
  return true;
}

Dictionary Drops::ToDictionary() const {
  Dictionary table;
  for (const Lying& drop : _drops) table.Set(drop.record.DropID, WriteRecord(drop.record));
  return table;
}

DroppedPickedWeaponsStateEvent Drops::State() const {
  DroppedPickedWeaponsStateEvent state{.DroppedWeaponsData = ToDictionary()};
  for (const Fighter& fighter : _fight._fighters) {
    if (!fighter.life) continue;
    Dictionary picked;
    for (const Arsenal::Weapon& weapon : fighter.life->arsenal.Weapons()) {
      if (weapon.isPicked) picked.Set(weapon.Slot(), weapon.figures.sent.ToDictionary());
    }
    if (!picked.Empty()) state.PickedWeaponsData.Set(fighter.actor, picked);
    Dictionary grenades;
    for (const Arsenal::Grenade& grenade : fighter.life->arsenal.Grenades()) {
      if (grenade.given > 0) grenades.Set(grenade.figures.slot, Throws::RecordOf(grenade));
    }
    if (!grenades.Empty()) state.PickedGrenadesData.Set(fighter.actor, grenades);
  }
  return state;
}

void Drops::OnDying(Fighter& fighter) {
  const uint8_t slot = fighter.life->arsenal.InHand().Slot();
  if (!fighter.life->arsenal.MayDrop(slot)) return;
  const Lying& drop = AddHis(fighter, slot, std::nullopt);
  _fight._audience.TellAll(MessageOf(DropWeaponEvent{fighter.actor, WriteRecord(drop.record), true}));
}

// The clients do the same by the time that each drop names.
void Drops::Tick() {
  std::erase_if(_drops, [this](const Lying& drop) { return _fight._now >= drop.endsAt; });
}

// --- what a client asks

void Drops::DropWeapon(Fighter& fighter, const DropWeaponRequest& request) {
  DropWeaponResponse response;
  response.BotActorID = fighter.BotNumber();
  if (!fighter.life || !fighter.life->arsenal.MayDrop(request.SlotIndex)) {
    // He may have fallen on the way, or the server may have taken it from him.
    const bool isOvertaken = !fighter.life || fighter.life->arsenal.HadSlotJustNow(request.SlotIndex);
    return _fight._audience.Answer(
        fighter.runner, ResponseOf(response, isOvertaken ? ReturnCode::Overtaken : ReturnCode::InvalidOperation));
  }
  const Lying& drop = AddHis(fighter, request.SlotIndex, request.DropDirection);
  response.DropData = WriteRecord(drop.record);
  _fight._audience.Confirm(fighter.runner, response, DropWeaponEvent{fighter.actor, response.DropData});
  TellWhatHeHolds(fighter, request.SlotIndex);
}

// The client does not switch by itself.
void Drops::TellWhatHeHolds(const Fighter& fighter, uint8_t removedSlot) const {
  SwitchWeaponEvent event{
      .ActorID = fighter.actor,
      .WpnSlotIndexToSelect = fighter.life->arsenal.InHand().Slot(),
      .WhenSwitchingWillFinish = _fight.OnServersClock(std::max(fighter.life->arsenal.DrawnAt(), _fight._now))};
  _fight._audience.Tell(fighter.runner, MessageOf(event));
  event.WeaponSlotToRemove = removedSlot;
  _fight._audience.TellOthers(fighter.runner, MessageOf(event));
}

// A refusal takes the drop from his map.
void Drops::PickWeapon(Fighter& fighter, const PickDroppedWeaponRequest& request) {
  constexpr float kMaxDistance = 10;  // each client tosses it with its own physics, and walkers push it along
  PickDroppedWeaponResponse response;
  response.DropID = request.DropID;
  response.BotActorID = fighter.BotNumber();
  const auto found = std::ranges::find(_drops, request.DropID, [](const Lying& drop) { return drop.record.DropID; });
  const bool lies = found != _drops.end();
  if (lies && !fighter.life) return;  // it is still there when he comes back
  const bool isNear = lies && Referee::DistanceToTossed(found->record.DropTrajectoryData.Origin,
                                                        fighter.life->trail.Place()) <= kMaxDistance;
  if (lies) _fight.Accept(fighter, isNear ? Verdict::Fair : Verdict::OutOfReach);
  if (!isNear) {
    return _fight._audience.Answer(fighter.runner,
                                   ResponseOf(response, lies ? ReturnCode::InvalidOperation : ReturnCode::Overtaken));
  }
  const Lying taken = std::move(*found);
  _drops.erase(found);

  Arsenal& arsenal = fighter.life->arsenal;
  const uint8_t slot = taken.weapon.sent.WeaponSlot;
  if (arsenal.InSlot(slot)) {
    // What it replaces goes, also where it could not be dropped for nothing.
    Arsenal::Weapon old = *arsenal.InSlot(slot);
    Lying& drop = Add(old.figures, {fighter.life->trail.Place() + Vec3::Up() * kToTheHand, {}});
    drop.loaded = old.loaded;
    drop.reserve = old.reserve;
    LetExpire(drop);
    _fight._audience.TellAll(MessageOf(DropWeaponEvent{fighter.actor, WriteRecord(drop.record), true}));
  }
  arsenal.Take({.figures = taken.weapon, .loaded = taken.loaded, .reserve = taken.reserve, .isPicked = true},
               _fight._now);
  response.PickedWeaponData = taken.weapon.sent.ToDictionary();
  _fight.Note(fighter, {.Type = QuestType::GameAction, .GameActionType = QuestGameActionType::PickDroppedWeapon});
  response.LoadedAmmo = static_cast<int16_t>(taken.loaded);
  response.ReservedAmmo = static_cast<int16_t>(taken.reserve);
  _fight._audience.Confirm(fighter.runner, response,
                           PickDroppedWeaponEvent{fighter.actor, request.DropID, response.PickedWeaponData});
}

// --- what lies there

Drops::Lying& Drops::AddHis(Fighter& fighter, uint8_t slot, const std::optional<Direction>& toss) {
  constexpr float kDegreesAStep = 360.f / 256, kMaxHandDistance = 3;
  const Vec3 hand = fighter.life->trail.Place() + Vec3::Up() * kToTheHand;
  const bool isFromHim = toss && Referee::IsAPlace(toss->Origin) && Distance(toss->Origin, hand) <= kMaxHandDistance &&
                         Referee::IsAPlace(toss->Rotation);
  const Arsenal::Weapon weapon = fighter.life->arsenal.Remove(slot, _fight._now);
  Lying& drop =
      Add(weapon.figures, isFromHim ? *toss : Direction{hand, {0, fighter.life->move.RotY * kDegreesAStep, 0}});
  drop.loaded = weapon.loaded;
  drop.reserve = weapon.reserve;
  LetExpire(drop);
  return drop;
}

void Drops::LetExpire(Lying& drop) const {
  constexpr int kLiesMSec = 30'000;
  drop.endsAt = _fight._now + kLiesMSec;
  drop.record.TimeWhenDropWillDisappear = _fight.OnServersClock(drop.endsAt);
}

Drops::Lying& Drops::Add(const WeaponFigures& weapon, const Direction& toss) {
  const auto isTaken = [this](uint8_t id) {
    return std::ranges::count(_drops, id, [](const Lying& drop) { return drop.record.DropID; }) > 0;
  };
  constexpr size_t kMaxDrops = 200;  // their ids are bytes
  if (_drops.size() >= kMaxDrops) _drops.erase(_drops.begin());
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
  return _drops.emplace_back(Lying{std::move(record), weapon});
}

}  // namespace backend
