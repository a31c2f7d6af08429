#pragma once

#include <vector>

#include "game/profile/items/CCItem.h"

class IUpgradableCCItem;
class Weapon;
class Wear;
struct JSON_Assemblage;

// An equipment set: weapons and clothes from the catalogue that belong together.
class Assemblage : public CCItem {
 public:
  Assemblage() = default;
  explicit Assemblage(const JSON_Assemblage& json);
  std::string ToString() const override;

  // Finds the set's items, and links them and their upgrades to the set. Items that the catalogue lacks are logged and
  // ignored.
  void SyncWithShop(const ItemList<Wear>& wears, const ItemList<Weapon>& weapons);
  std::vector<IUpgradableCCItem*> Pieces() const;  // the clothes first

  std::vector<engine::Ref<Weapon>> Weapons;
  std::vector<engine::Ref<Wear>> Wears;

 private:
  std::vector<int> _wearsIDs, _weaponsIDs;
};
