#include "game/profile/items/Assemblage.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/records/CatalogueRecords.h"

using namespace engine;

namespace {

template <class Item>
void Find(const std::vector<int>& ids, const ItemList<Item>& items, std::string_view kind, Assemblage& set,
          std::vector<Ref<Item>>& found) {
  found.clear();
  for (const int id : ids) {
    Item* const piece = FindItem(items, id);
    if (!piece) {
      ExceptionAnalytic::Instance().AddException("[Assemblage.SyncWithShop()] Cant find {0} with id {1} in shop.", kind,
                                                 id);
      continue;
    }
    found.emplace_back(piece);
    for (const auto& each : items) {
      const bool isOfChain = piece->UpgradeID != 0 && each->UpgradeID == piece->UpgradeID;
      if (each.get() == piece || isOfChain) each->AssemblageRel = &set;
    }
  }
}

}  // namespace

Assemblage::Assemblage(const JSON_Assemblage& json) {
  ItemID = json.id;
  Order = json.ord;
  Name = Format("Assemblages/assemblage_{0}_name", json.id);
  Desc = Format("Assemblages/assemblage_{0}_desca", json.id);
  const Json items = Json::Parse(json.items);
  if (!items.IsArray()) Log::Error("[Assemblage] items in json is incorrect");
  for (const Json& piece : items.Items()) {
    const int id = piece.Has("w_id") ? piece["w_id"].Int() : piece["id"].Int();
    const auto type = static_cast<CCItemType>(piece["it"].Int());
    if (type == CCItemType::WEAPON) _weaponsIDs.push_back(id);
    if (type == CCItemType::WEAR) _wearsIDs.push_back(id);
  }
}

void Assemblage::SyncWithShop(const ItemList<Wear>& wears, const ItemList<Weapon>& weapons) {
  Find(_wearsIDs, wears, "wear", *this, Wears);
  Find(_weaponsIDs, weapons, "weapon", *this, Weapons);
  NeedLvl = 0;
  for (const Ref<Wear>& wear : Wears) NeedLvl = std::max(NeedLvl, wear->NeedLvl);
}

std::vector<IUpgradableCCItem*> Assemblage::Pieces() const {
  std::vector<IUpgradableCCItem*> pieces;
  for (const Ref<Wear>& wear : Wears) pieces.push_back(wear.Get());
  for (const Ref<Weapon>& weapon : Weapons) pieces.push_back(weapon.Get());
  return pieces;
}

std::string Assemblage::ToString() const {
  return Format("[Assemblage] ID={0}, Name={1}, NeedLvl={2}, WearsCount={3}, WeaponsCount={4}", ItemID, Name, NeedLvl,
                Wears.size(), Weapons.size());
}
