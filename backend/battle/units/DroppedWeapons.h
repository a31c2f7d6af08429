#pragma once

#include <vector>

#include "backend/battle/fight/Fighter.h"
#include "game/net/battle/events/WeaponEvents.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/state/DroppedWeapon.h"

namespace backend {

class Fight;

// The weapons that lie on the map, and those that fighters get in the course of a life.
class DroppedWeapons {
 public:
  explicit DroppedWeapons(Fight& fight) : _fight(fight) {}

  // --- For the modes
  // He loses the weapon of this slot and it lies before him; all hear of it. False when he has none that can be
  // dropped.
  bool Drop(Fighter& fighter, uint8_t slot);
  // A new one with all its rounds, which only falls. An event of the mode tells of it.
  const battle::DroppedWeaponDC& Place(const WeaponStats& weapon, const engine::Vec3& place, float heading);
  // As such an event carries all that lie there.
  engine::Dictionary ToDictionary() const;
  // The clients clear theirs by themselves when a mode's round ends.
  void Clear() { _droppedWeapons.clear(); }
  // A new one into his hands, in place of what its slot holds. False for the dead.
  bool Give(Fighter& fighter, const WeaponStats& weapon);

  // --- For the rest of the fight
  void Tick();
  void OnDying(Fighter& fighter);  // what he held lies there for others; his next life has it again
  // For whoever comes, after the state: without it a client drops the shots of a weapon that it does not know.
  battle::DroppedPickedWeaponsStateEvent State() const;

  // --- What a client asks
  void DropWeapon(Fighter& fighter, const battle::DropWeaponRequest& request);
  void PickWeapon(Fighter& fighter, const battle::PickDroppedWeaponRequest& request);

 private:
  struct Lying {
    battle::DroppedWeaponDC record;
    WeaponStats weapon;
    int loaded = 0, reserve = 0;
    int endsAt = std::numeric_limits<int>::max();
  };
  Lying& Add(const WeaponStats& weapon, const battle::Direction& toss);
  Lying& AddHis(Fighter& fighter, uint8_t slot, const std::optional<battle::Direction>& toss);
  void LeaveReplaced(const Fighter& fighter, const Arsenal::Weapon& weapon);
  void LetExpire(Lying& drop) const;
  void SendHeldWeapon(const Fighter& fighter, uint8_t removedSlot) const;

  Fight& _fight;
  std::vector<Lying> _droppedWeapons;
  uint8_t _lastID = 0;
};

}  // namespace backend
