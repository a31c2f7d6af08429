#pragma once

#include <vector>

#include "game/core/singletons/Singleton.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Grenade.h"

// What the signed-in player owns. The items are those of the catalogue, marked as bought.
class Inventory : public Singleton<Inventory> {
 public:
  std::vector<Grenade*> Grenades() const { return Alive(_grenades); }
  std::vector<Booster*> Boosters() const { return Alive(_boosters); }

  // Owns a grenade or a booster from now on.
  void AddItem(CCItem& item);

  // One that is left for this slot of a kit and that the selected kit does not carry, or null.
  Grenade* GetNotEmptyGrenade(int slot) const;
  Booster* GetNotEmptyBooster(int slot) const;

 private:
  template <class T>
  static std::vector<T*> Alive(const std::vector<engine::Ref<T>>& items) {
    std::vector<T*> alive;
    for (const auto& item : items) {
      if (item) alive.push_back(item.Get());
    }
    return alive;
  }

  std::vector<engine::Ref<Grenade>> _grenades;
  std::vector<engine::Ref<Booster>> _boosters;
};
