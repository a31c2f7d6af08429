#pragma once

#include <vector>

#include "backend/battle/fight/Fighter.h"
#include "game/net/battle/events/WeaponEvents.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/state/DroppedWeapon.h"

namespace backend {

class Fight;

// The weapons on the ground. Also gives new weapons to living fighters.
class DroppedWeapons {
 public:
  explicit DroppedWeapons(Fight& fight) : _fight(fight) {}

  // --- For the modes
  // Drops the fighter's weapon from this slot in front of him, and notifies all clients. Returns false if the slot is
  // empty, or if its weapon cannot be dropped.
  bool Drop(Fighter& fighter, uint8_t slot);
  // Places a new, fully loaded weapon, which falls straight down. The caller must notify the clients.
  const battle::DroppedWeaponDC& Place(const WeaponStats& weapon, const engine::Vec3& place, float heading);
  // All dropped weapons, in the form that events contain.
  engine::Dictionary ToDictionary() const;
  // Removes all dropped weapons. The clients are not notified, because they also remove them at the end of a round.
  void Clear() { _droppedWeapons.clear(); }
  // Gives the fighter a new weapon, instead of the one in the same slot, and selects it. Returns false if he is dead.
  bool Give(Fighter& fighter, const WeaponStats& weapon);

  // --- Called by Fight and its other parts
  void Tick();
  void OnDying(Fighter& fighter);  // drops the selected weapon; he has it again in his next life
  // Tells a client that joins which weapons were dropped and picked up. Sent after the game state. Without this event,
  // the client ignores shots of weapons that it does not know.
  battle::DroppedPickedWeaponsStateEvent State() const;

  // --- Requests
  void DropWeapon(Fighter& fighter, const battle::DropWeaponRequest& request);
  void PickWeapon(Fighter& fighter, const battle::PickDroppedWeaponRequest& request);

 private:
  struct DroppedWeapon {
    battle::DroppedWeaponDC record;
    WeaponStats weapon;
    int loaded = 0, reserve = 0;
    int endsAt = std::numeric_limits<int>::max();
  };
  DroppedWeapon& Add(const WeaponStats& weapon, const battle::Direction& toss);
  DroppedWeapon& DropFromFighter(Fighter& fighter, uint8_t slot, const std::optional<battle::Direction>& toss);
  void DropReplaced(const Fighter& fighter, const Arsenal::Weapon& weapon);
  void LetExpire(DroppedWeapon& drop) const;
  void SendHeldWeapon(const Fighter& fighter, uint8_t removedSlot) const;

  Fight& _fight;
  std::vector<DroppedWeapon> _droppedWeapons;
  uint8_t _lastID = 0;
};

}  // namespace backend
