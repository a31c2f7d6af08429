#pragma once

#include <map>

#include "game/profile/items/Wear.h"

// The wears of one character, one of each type.
class PlayerView {
 public:
  void Dress(Wear& wear) { _wears[wear.WearType] = &wear; }
  // Null where the character wears none.
  Wear* operator[](CCWearType type) const {
    const auto found = _wears.find(type);
    return found == _wears.end() ? nullptr : found->second.Get();
  }
  // What the servers are told: 0 for none, and for one that is not owned.
  int GetWearID(CCWearType type) const {
    const Wear* wear = (*this)[type];
    return wear && wear->IsBuyed ? wear->ItemID : 0;
  }

 private:
  std::map<CCWearType, engine::Ref<Wear>> _wears;
};
