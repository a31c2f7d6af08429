#pragma once

#include <optional>
#include <vector>

#include "engine/json/Json.h"
#include "game/core/types/ItemTypes.h"
#include "game/records/CRCType.h"
#include "game/records/CatalogueRecords.h"
#include "game/records/InventoryRecords.h"
#include "game/records/ProgressionRecords.h"

// What the servers need to know of the items.
namespace backend {

struct Account;

// An item's record in a document of the catalogue; null for one that it lacks.
const engine::Json& ItemRecord(CRCType document, int id);
const std::vector<engine::Json>& ItemRecords(CRCType document);
// The same as what it is: FindItem<JSON_Weapon>(CRCType::WEAPONS, 110).
template <class Item>
std::optional<Item> FindItem(CRCType document, int id) {
  const engine::Json& record = ItemRecord(document, id);
  if (record.IsNull()) return std::nullopt;
  Item item;
  engine::ReadJson(record, engine::TypeOf<Item>(), &item);
  return item;
}
std::optional<JSON_Blueprint> FindBlueprint(int id);
// Each rank of each ability that is in use.
const std::vector<JSON_Ability_Item>& AbilityRanks();
const JSON_Ability_Item* FindAbility(int id, int rank);  // null for one that there is not
// The parts that are fitted to a weapon, by their slots.
inline constexpr int JSON_InventoryWeapon::*kPartSlots[] = {
    &JSON_InventoryWeapon::s1, &JSON_InventoryWeapon::s2, &JSON_InventoryWeapon::s3, &JSON_InventoryWeapon::s4,
    &JSON_InventoryWeapon::s5, &JSON_InventoryWeapon::s6, &JSON_InventoryWeapon::s7, &JSON_InventoryWeapon::s8};
// The items of its upgrade chain, from that which is bought to the strongest; only itself where nothing upgrades it.
std::vector<int> ChainOf(CCItemType type, int id);
// What a weapon comes with, in the order of its slots; 0 for an empty one.
std::vector<int> IncludedParts(int weapon);

// For testers: every item as it is bought, and money for all the rest. The caller stores the account.
void GiveEverything(Account& account);

}  // namespace backend
