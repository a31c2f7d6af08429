#pragma once

#include <map>

#include "game/core/singletons/Singleton.h"
#include "game/core/types/WeaponType.h"
#include "game/profile/Blueprint.h"

// The catalogue of everything that players can own.
class ShopManager : public Singleton<ShopManager> {
 public:
  // The kit slot of each weapon type: that of the catalogue's first weapon of the type.
  std::map<WeaponType, int> WpnSlotToTypeBindDict;
  std::map<int, ::Blueprint> Blueprint;  // by id
};
