#pragma once

#include <vector>

#include "game/profile/items/CCItem.h"

class IUpgradableCCItem;
class Weapon;
class Wear;
struct JSON_Assemblage;

// An equipment set: weapons and wears of the catalogue that belong together.
class Assemblage : public CCItem {
 public:
  Assemblage() = default;
  explicit Assemblage(const JSON_Assemblage& json);
  std::string ToString() const override;

  // Finds its things, and tells them and their upgrades that they belong to it. Whatever the catalogue lacks is
  // reported, and left out.
  void SyncWithShop(const ItemList<Wear>& wears, const ItemList<Weapon>& weapons);
  std::vector<IUpgradableCCItem*> Pieces() const;  // the wears first

  std::vector<engine::Ref<Weapon>> Weapons;
  std::vector<engine::Ref<Wear>> Wears;

 private:
  std::vector<int> _wearsIDs, _weaponsIDs;
};
