#pragma once

#include "game/core/types/ItemTypes.h"
#include "game/core/types/WeaponType.h"
#include "game/net/battle/CustomTypes.h"

namespace battle {

// Known by its id, or else by its type and its name.
struct DroppedWeaponPartDC {
  std::optional<int16_t> PartID;
  std::optional<WeaponPartType> PartType;
  std::string SystemName;
  static void Describe(engine::ClassBuilder<DroppedWeaponPartDC>& is);
};

// A weapon that lies on the map, as the dictionaries of drops hold it. Times are the battle server's, in milliseconds.
struct DroppedWeaponDC {
  uint8_t DropID = 0;
  WeaponType WpnType = WeaponType::NONE;
  uint8_t WpnSlotIndex = 0;  // that it fills
  int WpnID = 0;
  std::optional<std::vector<DroppedWeaponPartDC>> WpnParts;
  std::optional<int> TimeWhenDropWillDisappear;
  Direction DropTrajectoryData;              // with its rotation in degrees
  std::optional<uint8_t> OldDropIDToRemove;  // which this one replaces
  bool DisableDropAcceleration = false;      // the weapon only falls
  static void Describe(engine::ClassBuilder<DroppedWeaponDC>& is);
};

}  // namespace battle
