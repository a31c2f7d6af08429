#pragma once

#include "game/core/types/ItemTypes.h"
#include "game/core/types/WeaponType.h"
#include "game/net/battle/CustomTypes.h"

namespace battle {

// A part that is fitted to the dropped weapon. Identified by its id, or by type and name.
struct DroppedWeaponPartDC {
  std::optional<int16_t> PartID;
  std::optional<WeaponPartType> PartType;
  std::string SystemName;
  static void Describe(engine::ClassBuilder<DroppedWeaponPartDC>& is);
};

// A dropped weapon on the map. Decoded from the dictionaries of the drop messages. Times are battle-server time in
// milliseconds.
struct DroppedWeaponDC {
  uint8_t DropID = 0;
  WeaponType WpnType = WeaponType::NONE;
  uint8_t WpnSlotIndex = 0;  // the slot that the weapon fits
  int WpnID = 0;
  std::optional<std::vector<DroppedWeaponPartDC>> WpnParts;
  std::optional<int> TimeWhenDropWillDisappear;
  Direction DropTrajectoryData;              // Rotation is in degrees
  std::optional<uint8_t> OldDropIDToRemove;  // another drop, which this one replaces
  bool DisableDropAcceleration = false;      // the weapon falls straight down
  static void Describe(engine::ClassBuilder<DroppedWeaponDC>& is);
};

}  // namespace battle
