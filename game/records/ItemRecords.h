#pragma once

#include "game/records/JSON_ShopCost.h"
#include "game/records/Response.h"

// The items that have a price, in the format of the static documents.

// Additional effects of an item, such as setting its victims on fire.
struct JSON_AdditionalValues {
  struct JSON_Value {
    int t = 0;   // AdditionalValues::ValueType
    int it = 0;  // ImpactType
    int v = 0;   // seconds or damage points, depending on `t`
    int vt = 0;  // AdditionalValues::EstimateType
    static void Describe(engine::ClassBuilder<JSON_Value>& is);
  };

  std::vector<JSON_Value> items;
  static void Describe(engine::ClassBuilder<JSON_AdditionalValues>& is);
};

// The common fields of all items.
struct JSON_BaseItem {
  std::string sn;                    // system name: the key of its texts, images and model
  std::string sname;                 // older key for the same value; preferred if both are present
  std::string val;                   // impact values: a list of JSON_AdditionalValues::JSON_Value as text
  std::optional<JSON_ShopCost> sc;   // price
  std::optional<JSON_ShopCost> psc;  // previous price (shown crossed out)
  int16_t d = 0;                     // displayed discount in percent
  bool p = false;                    // marked as a hit (highlighted offer)
  int16_t rar = 0;                   // ItemRarityType, on either of its two scales
  int16_t ena = 0;                   // ItemStateType
  uint32_t nl = 0;                   // player level needed
  static void Describe(engine::ClassBuilder<JSON_BaseItem>& is);
};

struct JSON_Weapon : JSON_BaseItem {
  int i = 0;         // item id
  int16_t wt = 0;    // WeaponType
  int16_t ws = 0;    // kit weapon slot
  int16_t ws2 = 0;   // second kit slot
  uint32_t am = 0;   // rounds in a loaded magazine
  uint32_t amt = 0;  // total ammunition, including the magazine
  float stRa = 0;    // shots per minute
  float stDi = 0;    // range in metres
  float stDa = 0;    // damage
  float stDe = 0;    // accuracy
  float stPo = 0;    // displayed power
  float stRt = 0;    // reload time in seconds
  float stSp = 0;    // movement speed with the weapon
  int16_t ord = 0;   // sort position
  int64_t eD = 0;    // end of the rental, server Unix seconds; 0: not rented
  int krit = 0;      // bonus to the damage of head shots, in percent
  // Ids of the parts that are included with the weapon, by WeaponPart::Type.
  int bS1 = 0, bS2 = 0, bS3 = 0, bS4 = 0, bS5 = 0, bS6 = 0, bS7 = 0, bS8 = 0;
  // If not 0, the part in the same slot cannot be removed.
  int bS1d = 0, bS2d = 0, bS3d = 0, bS4d = 0, bS5d = 0, bS6d = 0, bS7d = 0, bS8d = 0;
  int16_t stLv = 0;  // displayed level
  int aXp = 0;       // armory experience
  static void Describe(engine::ClassBuilder<JSON_Weapon>& is);
};
struct JSON_WEAPONS : JSON_Document<std::vector<JSON_Weapon>> {};

struct JSON_WeaponPart : JSON_BaseItem {
  int i = 0;                      // item id
  int wpt = 0;                    // WeaponPart::Type
  float stRa = 0;                 // rate-of-fire change in percent
  float stDi = 0;                 // metres added to the range
  float stDa = 0;                 // damage change in percent
  float stDe = 0;                 // added to the accuracy
  float stPo = 0;                 // added to the displayed power
  float stOp = 0;                 // magnification of the sight; 0: none
  float stRt = 0;                 // reload-time change in percent
  float stAm = 0;                 // change of the magazine and of the total ammunition, in percent
  uint32_t stVi = 0;              // 1: a silencer; only enemies nearby see the shots on their radar
  int ord = 0;                    // sort position
  std::vector<std::string> wids;  // ids of the weapons the part fits, as texts
  float stDaM = 0;                // change of the damage at long range, in percent
  float stDeR = 0;                // change of the accuracy while moving, in percent
  float stAmM = 0;                // additional cartridges in the magazine
  float stPe = 0;                 // armour penetration in percent
  float stDl = 0;                 // change of the zoom time, in percent
  float stDaH = 0;                // bonus to the damage of head shots, in percent
  float stSp = 0;                 // added to the movement speed
  static void Describe(engine::ClassBuilder<JSON_WeaponPart>& is);
};
struct JSON_WEAPON_PARTS : JSON_Document<std::vector<JSON_WeaponPart>> {};

struct JSON_Wear : JSON_BaseItem {
  int i = 0;        // item id
  int16_t wt = 0;   // CCWearType
  int16_t ord = 0;  // sort position
  float stArm = 0;  // additional armour
  float stMSp = 0;  // change of the movement speed, in percent
  float stPHe = 0;  // protection against head shots, in percent
  float stAHe = 0;  // additional health
  float stAGr = 0;  // additional grenades
  float stPEx = 0;  // protection against explosions, in percent
  float stDHe = 0;  // bonus to the damage of head shots, in percent
  float stDGr = 0;  // bonus to grenade damage, in percent
  float stPen = 0;  // armour penetration in percent
  float stPDa = 0;  // protection against all damage, in percent
  // Damage bonus with a type of weapon, by the number of its WeaponType. In percent, like the protection below.
  float stD01 = 0, stD03 = 0, stD04 = 0, stD06 = 0, stD07 = 0, stD10 = 0, stD17 = 0;
  // Protection against a type of weapon, by the number of its WeaponType.
  float stPD01 = 0, stPD03 = 0, stPD04 = 0, stPD06 = 0, stPD07 = 0, stPD10 = 0, stPD17 = 0;
  int16_t stLv = 0;  // displayed level
  int aXp = 0;       // armory experience
  static void Describe(engine::ClassBuilder<JSON_Wear>& is);
};
struct JSON_WEARS : JSON_Document<std::vector<JSON_Wear>> {};

// The two killstreaks that the catalogue assigns to a piece of clothing.
struct JSON_WearRefKillstrike : JSON_BaseItem {
  int i = 0;   // wear id
  int i1 = 0;  // id of the killstreak in the first slot
  int i2 = 0;  // id of the killstreak in the second slot
  static void Describe(engine::ClassBuilder<JSON_WearRefKillstrike>& is);
};
struct JSON_WEAR_REF_KILLSTREAK : JSON_Document<std::vector<JSON_WearRefKillstrike>> {};

struct JSON_Grenade : JSON_BaseItem {
  int i = 0;         // item id
  int gt = 0;        // GrenadeType
  int ws = 0;        // kit grenade slot
  uint32_t am = 0;   // maximum number of throws per life
  int16_t stRa = 0;  // rapidity; unused
  int16_t stDa = 0;  // damage
  int16_t stDi = 0;  // radius of the explosion in metres
  int16_t stDe = 0;  // deviation; unused
  int ord = 0;       // sort position
  int64_t lt = 0;    // fuse in milliseconds
  int scnt = 0;      // sell count; unused
  static void Describe(engine::ClassBuilder<JSON_Grenade>& is);
};
struct JSON_GRENADES : JSON_Document<std::vector<JSON_Grenade>> {};

struct JSON_Booster : JSON_BaseItem {
  int i = 0;   // item id
  int bt = 0;  // Booster::Type
  int bv = 0;  // health points restored
  int bti = 0;
  int bc = 0;    // cooldown in milliseconds
  int bs = 0;    // kit booster slot
  int ord = 0;   // sort position
  int am = 0;    // maximum number of uses per life
  int scnt = 0;  // sell count; unused
  static void Describe(engine::ClassBuilder<JSON_Booster>& is);
};
struct JSON_BOOSTERS : JSON_Document<std::vector<JSON_Booster>> {};

struct JSON_KillStreak : JSON_BaseItem {
  int i = 0;         // item id
  int16_t t = 0;     // KillStreakType
  int c = 0;         // points needed to launch the killstreak
  int cd = 0;        // cooldown in seconds
  int ord = 0;       // sort position
  float stDi = 0;    // radius of the explosion in metres; for guns without one, only the displayed range
  float stDa = 0;    // damage
  float stSp = 0;    // mobility
  float stAm = 0;    // ammunition
  float stHe = 0;    // health
  float stAr = 0;    // armour
  float stSt = 0;    // strength, which is added to the armour
  float stDu = 0;    // how long the killstreak lasts, in seconds
  int16_t stLv = 0;  // displayed level
  float stDps = 0;   // displayed damage per second
  int aXp = 0;       // armory experience
  static void Describe(engine::ClassBuilder<JSON_KillStreak>& is);
};
struct JSON_KILLSTREAKS : JSON_Document<std::vector<JSON_KillStreak>> {};
