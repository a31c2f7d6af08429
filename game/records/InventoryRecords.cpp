/*
 * Describes the inventory reply, from single owned items up to the whole. Each kind of item has
 * its own small record, JSON_InventoryData gathers a vector for each kind, and JSON_Inventory
 * joins that data to the common fields of a response.
 */
#include "game/records/InventoryRecords.h"

ENGINE_DESCRIBE(JSON_InventoryItemWithDuration) {
  is.Fields<&JSON_InventoryItemWithDuration::id, &JSON_InventoryItemWithDuration::eD>();
}

ENGINE_DESCRIBE(JSON_InventoryWeapon) {
  using R = JSON_InventoryWeapon;
  // Brings in id and eD, so the weapon's own list holds only the upgrade and the eight fitted
  // parts.
  is.Base<JSON_InventoryItemWithDuration>();
  is.Fields<&R::u_id, &R::s1, &R::s2, &R::s3, &R::s4, &R::s5, &R::s6, &R::s7, &R::s8>();
}

ENGINE_DESCRIBE(JSON_InventoryWeaponPart) {
  is.Fields<&JSON_InventoryWeaponPart::id>();
}

ENGINE_DESCRIBE(JSON_InventoryWear) {
  is.Fields<&JSON_InventoryWear::id, &JSON_InventoryWear::u_id>();
}

ENGINE_DESCRIBE(JSON_InventoryBlueprint) {
  is.Fields<&JSON_InventoryBlueprint::id, &JSON_InventoryBlueprint::cnt>();
}

ENGINE_DESCRIBE(JSON_InventoryChest) {
  using R = JSON_InventoryChest;
  is.Fields<&R::id, &R::opTime, &R::cT, &R::cnt>();
}

ENGINE_DESCRIBE(JSON_InventoryGrenade) {
  is.Fields<&JSON_InventoryGrenade::id, &JSON_InventoryGrenade::cnt>();
}

ENGINE_DESCRIBE(JSON_InventoryBooster) {
  is.Fields<&JSON_InventoryBooster::id, &JSON_InventoryBooster::cnt>();
}

ENGINE_DESCRIBE(JSON_InventoryKillStreak) {
  using R = JSON_InventoryKillStreak;
  is.Fields<&R::id, &R::u_id, &R::u_eD>();
}

ENGINE_DESCRIBE(JSON_InventoryVisitCards) {
  is.Fields<&JSON_InventoryVisitCards::id>();
}

ENGINE_DESCRIBE(JSON_InventoryLogos) {
  is.Fields<&JSON_InventoryLogos::id>();
}

ENGINE_DESCRIBE(JSON_InventoryMedals) {
  is.Fields<&JSON_InventoryMedals::id>();
}

ENGINE_DESCRIBE(JSON_InventoryData) {
  using R = JSON_InventoryData;
  is.Fields<&R::bp, &R::ch, &R::wr, &R::we, &R::gr, &R::wep, &R::bo, &R::ks, &R::cd, &R::lg, &R::md, &R::items>();
}

ENGINE_DESCRIBE(JSON_Inventory) {
  is.Base<JSON_Response>();
  // The absolute times inside data can be measured against st: with st = 1000, a rented weapon
  // whose eD is 4600 has 3600 seconds left when the reply is made.
  is.Fields<&JSON_Inventory::data, &JSON_Inventory::st>();
}
