#pragma once

#include <map>
#include <vector>

#include "game/records/JsonLocalUser.h"

// One kit as the servers know it: item ids in the order of the slots, 0 for an empty one.
struct Loadout {
  std::vector<int> weapons = std::vector<int>(7);
  std::vector<int> wears = std::vector<int>(9);  // in the order of CCWearType: hats first, heads last
  std::vector<int> grenades = std::vector<int>(3);
  std::vector<int> boosters = std::vector<int>(2);
  std::vector<int> killStreaks = std::vector<int>(3);

  // Every kit that one of the profile's lists names, by its number. A list that does not name it leaves those slots
  // empty; of two records the first counts.
  static std::map<int, Loadout> Read(const JSON_LocalUserTotalInfo::JSON_UserKits& kits);
  static JSON_LocalUserTotalInfo::JSON_UserKits Write(const std::map<int, Loadout>& loadouts);

  bool operator==(const Loadout&) const = default;
  static void Describe(engine::ClassBuilder<Loadout>& is);
};
