#pragma once

#include <map>

#include "game/profile/items/KillStreak.h"

struct JSON_WEAR_REF_KILLSTREAK;

// The two killstreaks that the catalogue assigns to a piece of clothing, for the first and second killstreak slot.
struct WearKillstreak {
  int WearId = 0;
  int KillstreakFirstId = 0, KillstreakSecondId = 0;
  engine::Ref<KillStreak> KillstreakFirst, KillstreakSecond;  // null if the catalogue does not contain the killstreak
  std::string ToString() const;
};

class WearRefKillstreakManager {
 public:
  void LoadWearKillstreak(const JSON_WEAR_REF_KILLSTREAK& json, const ItemList<KillStreak>& killstreaks);
  void Clean() { _wearRefKillstreak.clear(); }

  // Returns null if the clothing has no killstreak for this slot.
  KillStreak* GetKillstreak(int wearId, int slot) const;
  const std::map<int, WearKillstreak>& WearRefKillstreak() const { return _wearRefKillstreak; }

 private:
  std::map<int, WearKillstreak> _wearRefKillstreak;  // by wear id
};
