#pragma once

#include <optional>
#include <vector>

#include "engine/json/Json.h"
#include "game/core/types/ItemTypes.h"
#include "game/records/CRCType.h"
#include "game/records/CatalogueRecords.h"
#include "game/records/InventoryRecords.h"
#include "game/records/ProgressionRecords.h"

// Access to the item catalogue.
namespace backend {

struct Account;

// An item's record in a catalogue document, or null if there is none.
const engine::Json& ItemRecord(CRCType document, int id);
const engine::Json& ItemRecord(CCItemType type, int id);
const std::vector<engine::Json>& ItemRecords(CRCType document);
// Returns the record as a struct: FindItem<JSON_Weapon>(CRCType::WEAPONS, 110).
template <class Item>
std::optional<Item> FindItem(CRCType document, int id) {
  const engine::Json& record = ItemRecord(document, id);
  if (record.IsNull()) return std::nullopt;
  Item item;
  engine::ReadJson(record, engine::TypeOf<Item>(), &item);
  return item;
}
std::optional<JSON_Blueprint> FindBlueprint(int id);
// All ranks of all abilities in use.
const std::vector<JSON_Ability_Item>& AbilityRanks();
const JSON_Ability_Item* FindAbility(int id, int rank);  // null if it does not exist
// The fields of a weapon that contain its fitted parts, in the order of the slots.
inline constexpr int JSON_InventoryWeapon::*kPartSlots[] = {
    &JSON_InventoryWeapon::s1, &JSON_InventoryWeapon::s2, &JSON_InventoryWeapon::s3, &JSON_InventoryWeapon::s4,
    &JSON_InventoryWeapon::s5, &JSON_InventoryWeapon::s6, &JSON_InventoryWeapon::s7, &JSON_InventoryWeapon::s8};
// Returns the item's upgrade chain. It begins with the item sold in the shop, and ends with the highest upgrade.
// Without upgrades, it contains only the item itself.
std::vector<int> ChainOf(CCItemType type, int id);
// Returns the parts that a weapon has when it is sold, in the order of the slots. 0: the slot is empty.
std::vector<int> IncludedParts(int weapon);

// For testers: adds every basic item, and enough money for everything else. The caller stores the account.
void GiveEverything(Account& account);

}  // namespace backend
