#pragma once

#include <map>

#include "game/core/types/ItemTypes.h"
#include "game/net/battle/state/DroppedWeapon.h"

// A weapon that lies on the map: the server's record, with its parts as system names.
struct DroppedWeaponData : battle::DroppedWeaponDC {
  // Leaves out parts that the catalogue does not have, and logs an error. Of two parts of the same type, the later one
  // is kept.
  explicit DroppedWeaponData(battle::DroppedWeaponDC record);

  std::map<WeaponPartType, std::string> Parts;
  std::string ToString() const;
};
