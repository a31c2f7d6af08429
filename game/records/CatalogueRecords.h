#pragma once

#include "game/records/JSON_ShopCost.h"
#include "game/records/Response.h"

// Records of the catalogue for upgrades, blueprints, chests and decorations of the profile. Weapons, wears and other
// equipment are in ItemRecords.h.

// One rank of an upgrade chain.
struct JSON_BaseUpgrade {
  int u_id = 0;  // upgrade chain id
  int lvl = 0;   // rank
  int sid = 0;   // id of the item to upgrade
  int rid = 0;   // id of the resulting item
  int nlvl = 0;  // player level needed
  bool ena = false;
  int bid = 0;                      // id of the required blueprint
  int bcn = 0;                      // required copies of the blueprint
  int tm = 0;                       // delay in minutes
  std::optional<JSON_ShopCost> sc;  // price
  static void Describe(engine::ClassBuilder<JSON_BaseUpgrade>& is);
};

// The price in gold for immediately finishing an upgrade that would take another `seconds`. The client and the backend
// share this formula.
uint32_t GoldToSkip(double seconds);

struct JSON_WeaponUpgrade : JSON_BaseUpgrade {
  int w_id = 0;   // id of the weapon to upgrade; used instead of sid
  int rw_id = 0;  // id of the resulting weapon; used instead of rid
  static void Describe(engine::ClassBuilder<JSON_WeaponUpgrade>& is);
};
struct JSON_WEAPON_UPGRADES : JSON_Document<std::vector<JSON_WeaponUpgrade>> {};

struct JSON_WearUpgrade : JSON_BaseUpgrade {
  int w_id = 0;   // id of the wear to upgrade; used instead of sid
  int rw_id = 0;  // id of the resulting wear; used instead of rid
  static void Describe(engine::ClassBuilder<JSON_WearUpgrade>& is);
};
struct JSON_WEAR_UPGRADES : JSON_Document<std::vector<JSON_WearUpgrade>> {};

struct JSON_KillStreakUpgrade : JSON_BaseUpgrade {};
struct JSON_KILLSTREAK_UPGRADES : JSON_Document<std::vector<JSON_KillStreakUpgrade>> {};

struct JSON_Blueprint {
  int i = 0;          // blueprint id
  int it = 0;         // type of the item it makes (CCItemType)
  int iid = 0;        // id of the item it makes
  int cnt = 0;        // copies needed to craft
  int ord = 9999;     // sort position
  JSON_ShopCost sc;   // price to buy copies
  JSON_ShopCost csc;  // price to craft
  JSON_ShopCost ssc;  // what the player receives for selling copies
  static void Describe(engine::ClassBuilder<JSON_Blueprint>& is);
};
struct JSON_BLUEPRINTS : JSON_Document<std::vector<JSON_Blueprint>> {};

// An equipment set.
struct JSON_Assemblage {
  int id = 0;
  int ord = 9999;     // sort position
  std::string items;  // a list of {"it": CCItemType, "id" or "w_id": the item}, as text
  static void Describe(engine::ClassBuilder<JSON_Assemblage>& is);
};
struct JSON_ASSEMBLAGES : JSON_Document<std::vector<JSON_Assemblage>> {};

struct JSON_Chest {
  int t = 0;                         // ChestType
  int oM = 0;                        // opening time in minutes
  int ena = 0;                       // 1: enabled
  int d = 0;                         // displayed discount in percent
  bool p = false;                    // marked as a hit (highlighted offer)
  JSON_ShopCost sc;                  // price
  std::optional<JSON_ShopCost> psc;  // previous price
  int iS = 0;                        // 1: sold in the shop
  static void Describe(engine::ClassBuilder<JSON_Chest>& is);
};
struct JSON_CHESTS : JSON_Document<std::vector<JSON_Chest>> {};

// The possible contents of a chest, for a range of player levels.
struct JSON_ChestLoc {
  int t = 0;      // ChestType
  std::string i;  // a JSON_ChestPossibleDrop as JSON text
  int l = 0;      // lowest player level
  int lm = 0;     // highest player level; `l` and `lm` 0: for all levels without an entry of their own
  static void Describe(engine::ClassBuilder<JSON_ChestLoc>& is);
};
struct JSON_CHEST_LOC : JSON_Document<std::vector<JSON_ChestLoc>> {};

struct JSON_ChestPossibleDrop {
  struct DropItem {
    int t = 0;      // type of the reward, as numbered for RewardSource::Chest
    int i = 0;      // item id
    int r = 0;      // ItemRarityType from Common to Ancient
    std::string c;  // amount, as text
    std::string p;  // probability, as text
    static void Describe(engine::ClassBuilder<DropItem>& is);
  };

  std::string info_tip;         // localisation term of the information tip
  std::string curS;             // text about the slots with currency; unused
  std::string otherS;           // text about the other slots; unused
  std::vector<DropItem> items;  // the possible drops
  static void Describe(engine::ClassBuilder<JSON_ChestPossibleDrop>& is);
};

struct JSON_Card {
  int i = 0;        // item id
  int ord = 0;      // sort position
  int16_t rar = 0;  // ItemRarityType from Common to Ancient
  int16_t ena = 0;  // ItemStateType
  static void Describe(engine::ClassBuilder<JSON_Card>& is);
};
struct JSON_CARDS : JSON_Document<std::optional<std::vector<JSON_Card>>> {};

struct JSON_Logo {
  int i = 0;        // item id
  int ord = 0;      // sort position
  std::string sn;   // system name
  int16_t rar = 0;  // ItemRarityType from Common to Ancient
  int16_t ena = 0;  // ItemStateType
  static void Describe(engine::ClassBuilder<JSON_Logo>& is);
};
struct JSON_LOGOS : JSON_Document<std::optional<std::vector<JSON_Logo>>> {};

struct JSON_Medal {
  int i = 0;        // item id
  int16_t ena = 0;  // ItemStateType
  int ord = 0;      // sort position
  std::string sn;   // system name
  int16_t rar = 0;  // ItemRarityType from Common to Ancient
  static void Describe(engine::ClassBuilder<JSON_Medal>& is);
};
struct JSON_MEDALS : JSON_Document<std::optional<std::vector<JSON_Medal>>> {};

struct JSON_Flag {
  int i = 0;  // flag id
  bool ena = false;
  int ord = 0;    // sort position
  std::string c;  // flag code
  static void Describe(engine::ClassBuilder<JSON_Flag>& is);
};
struct JSON_FLAGS : JSON_Document<std::vector<JSON_Flag>> {};

// An additional line below the stats of an item.
struct JSON_AdditionalValueLine {
  int k = 0;      // the line's type
  std::string v;  // the line's values, comma-separated
  int16_t l = 0;  // the line applies from this item level on
  static void Describe(engine::ClassBuilder<JSON_AdditionalValueLine>& is);
};

// The lines of one item.
struct JSON_AdditionalValueDesc {
  int i = 0;      // item id
  std::string v;  // a list of JSON_AdditionalValueLine as text, or empty
  static void Describe(engine::ClassBuilder<JSON_AdditionalValueDesc>& is);
};
struct JSON_AVDESC : JSON_Document<std::vector<JSON_AdditionalValueDesc>> {};
