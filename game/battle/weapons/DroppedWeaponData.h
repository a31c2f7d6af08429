#pragma once

#include <map>

#include "game/core/types/ItemTypes.h"
#include "game/net/battle/state/DroppedWeapon.h"

// A weapon that lies on the map: the server's record, with its parts by their names.
struct DroppedWeaponData : battle::DroppedWeaponDC {
  // A part that the catalogue lacks is left out, with an error. Of two of one type the later counts.
  explicit DroppedWeaponData(battle::DroppedWeaponDC record);

  std::map<WeaponPartType, std::string> Parts;
  std::string ToString() const;
};
