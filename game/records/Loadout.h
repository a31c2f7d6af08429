#pragma once

#include <map>
#include <vector>

#include "game/records/JsonLocalUser.h"

// A kit in the servers' format: item ids in the order of the slots. 0: empty.
struct Loadout {
  std::vector<int> weapons = std::vector<int>(7);
  std::vector<int> wears = std::vector<int>(9);  // in the order of CCWearType: hats first, heads last
  std::vector<int> grenades = std::vector<int>(3);
  std::vector<int> boosters = std::vector<int>(2);
  std::vector<int> killStreaks = std::vector<int>(3);

  // Returns the kits by number. The profile has a separate list for each type of item. If a kit is missing in a list,
  // its slots for that type stay empty. If a list has a kit twice, the first record is used.
  static std::map<int, Loadout> Read(const JSON_LocalUserTotalInfo::JSON_UserKits& kits);
  static JSON_LocalUserTotalInfo::JSON_UserKits Write(const std::map<int, Loadout>& loadouts);

  bool operator==(const Loadout&) const = default;
  static void Describe(engine::ClassBuilder<Loadout>& is);
};
