#pragma once

#include "game/records/Response.h"

// The items that a player owns, as sent by the web server.

// An item that can be rented.
struct JSON_InventoryItemWithDuration {
  int id = 0;
  int eD = 0;  // end of the rental, server Unix seconds; 0: owned permanently
  static void Describe(engine::ClassBuilder<JSON_InventoryItemWithDuration>& is);
};

struct JSON_InventoryWeapon : JSON_InventoryItemWithDuration {
  int u_id = 0;  // upgrade id; if not 0, the weapon is owned permanently
  // Ids of the fitted parts, by WeaponPart::Type.
  int s1 = 0, s2 = 0, s3 = 0, s4 = 0, s5 = 0, s6 = 0, s7 = 0, s8 = 0;
  static void Describe(engine::ClassBuilder<JSON_InventoryWeapon>& is);
};

struct JSON_InventoryWeaponPart {
  int id = 0;
  static void Describe(engine::ClassBuilder<JSON_InventoryWeaponPart>& is);
};

struct JSON_InventoryWear {
  int id = 0;
  int u_id = 0;  // upgrade id
  static void Describe(engine::ClassBuilder<JSON_InventoryWear>& is);
};

struct JSON_InventoryBlueprint {
  int id = 0;
  int cnt = 0;  // copies held
  static void Describe(engine::ClassBuilder<JSON_InventoryBlueprint>& is);
};

// The chests of one type.
struct JSON_InventoryChest {
  int id = 0;
  uint32_t opTime = 0;  // time when the chest unlocks, server Unix seconds (0: not unlocking)
  uint32_t cT = 0;      // chest type
  uint32_t cnt = 0;     // number of chests
  static void Describe(engine::ClassBuilder<JSON_InventoryChest>& is);
};

struct JSON_InventoryGrenade {
  int16_t id = 0;
  int cnt = 0;  // number that the player owns
  static void Describe(engine::ClassBuilder<JSON_InventoryGrenade>& is);
};

struct JSON_InventoryBooster {
  int16_t id = 0;
  int cnt = 0;  // number that the player owns
  static void Describe(engine::ClassBuilder<JSON_InventoryBooster>& is);
};

struct JSON_InventoryKillStreak {
  int id = 0;
  int u_id = 0;  // id of the upgrade in progress
  int u_eD = 0;  // end of the upgrade delay, server Unix seconds
  static void Describe(engine::ClassBuilder<JSON_InventoryKillStreak>& is);
};

struct JSON_InventoryVisitCards {
  int id = 0;
  static void Describe(engine::ClassBuilder<JSON_InventoryVisitCards>& is);
};

struct JSON_InventoryLogos {
  int id = 0;
  static void Describe(engine::ClassBuilder<JSON_InventoryLogos>& is);
};

struct JSON_InventoryMedals {
  int id = 0;
  static void Describe(engine::ClassBuilder<JSON_InventoryMedals>& is);
};

struct JSON_InventoryData {
  std::vector<JSON_InventoryBlueprint> bp;    // blueprints
  std::vector<JSON_InventoryChest> ch;        // chests
  std::vector<JSON_InventoryWear> wr;         // wears
  std::vector<JSON_InventoryWeapon> we;       // weapons
  std::vector<JSON_InventoryGrenade> gr;      // grenades
  std::vector<JSON_InventoryWeaponPart> wep;  // weapon parts
  std::vector<JSON_InventoryBooster> bo;      // boosters
  std::vector<JSON_InventoryKillStreak> ks;   // killstreaks
  std::vector<JSON_InventoryVisitCards> cd;   // visit cards
  std::vector<JSON_InventoryLogos> lg;        // logos
  std::vector<JSON_InventoryMedals> md;       // medals
  std::string items;
  static void Describe(engine::ClassBuilder<JSON_InventoryData>& is);
};

struct JSON_Inventory : JSON_Response {
  JSON_InventoryData data;  // the owned items by type
  uint32_t st = 0;          // the web server's Unix time in seconds when the reply was made
  static void Describe(engine::ClassBuilder<JSON_Inventory>& is);
};
