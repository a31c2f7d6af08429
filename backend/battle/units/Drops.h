#pragma once

#include <vector>

#include "backend/battle/kits/Gear.h"
#include "game/net/battle/state/DroppedWeapon.h"

namespace backend {

class Fight;
struct Fighter;

// The weapons that lie on the map.
class Drops {
 public:
  explicit Drops(Fight& fight) : _fight(fight) {}

  // --- For the modes
  // He loses the weapon of this slot and it lies before him; all hear of it. False when he has none that can be
  // dropped.
  bool Drop(Fighter& fighter, uint8_t slot);
  // A new one with all its rounds, which only falls. An event of the mode tells of it.
  const battle::DroppedWeaponDC& Place(const WeaponFigures& weapon, const engine::Vec3& place, float heading);
  // As such an event carries all that lie there.
  engine::Dictionary ToDictionary() const;
  // The clients clear theirs by themselves when a mode's round ends.
  void Clear() { _drops.clear(); }

 private:
  struct Lying {
    battle::DroppedWeaponDC record;
    WeaponFigures weapon;
    int loaded = 0, reserve = 0;
  };
  Lying& Add(const WeaponFigures& weapon, const battle::Direction& toss);

  Fight& _fight;
  std::vector<Lying> _drops;
  uint8_t _lastID = 0;
};

}  // namespace backend
