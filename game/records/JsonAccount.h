#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/records/Response.h"

// --- Linking and deleting an account

// The login data of another account.
struct JSON_ConnectioRegData {
  std::string reguid, regtoken;
  static void Describe(engine::ClassBuilder<JSON_ConnectioRegData>& is);
};

// A summary of the other account, which helps the player to decide whether to switch to it.
struct JSON_Uinfo {
  uint32_t u_id = 0;
  std::string un;
  int lvl = 0, vcur = 0, rcur = 0;
  bool isP = false;
  int pE = 0;
  int16_t dN = 0;
  int dT = 0;
  static void Describe(engine::ClassBuilder<JSON_Uinfo>& is);
};

struct JSON_ConnectSocial : JSON_Response {
  std::optional<JSON_ConnectioRegData> reg;  // present if the platform's account is linked to another registration
  std::optional<JSON_Uinfo> uinfo;
  static void Describe(engine::ClassBuilder<JSON_ConnectSocial>& is);
};

struct JSON_DeleteUser : JSON_Response {
  int64_t t2d = 0;  // when the account will be deleted, server Unix seconds
  static void Describe(engine::ClassBuilder<JSON_DeleteUser>& is);
};

// --- Progress and purchases of the player

struct JSON_BaseDataAchievement {
  int i = 0;
  int v = 0;                  // value reached
  bool c = false, r = false;  // completed, reward taken
  static void Describe(engine::ClassBuilder<JSON_BaseDataAchievement>& is);
};

struct JSON_BaseDataAbility {
  int i = 0;
  int l = 0;  // level
  static void Describe(engine::ClassBuilder<JSON_BaseDataAbility>& is);
};

// The last money box that the player has bought.
struct JSON_BaseDataPig {
  std::string lpig;  // the pack's system name
  int lpigD = 0;     // when the box was bought, server Unix seconds
  static void Describe(engine::ClassBuilder<JSON_BaseDataPig>& is);
};

struct JSON_BaseData : JSON_Response {
  std::string bpa;  // ids of the purchased bank packs, comma-separated
  std::vector<JSON_BaseDataAchievement> uach;
  std::vector<JSON_BaseDataAbility> abi;
  std::optional<JSON_BaseDataPig> pig;
  int uig = 0;      // the player's group for purchases in the store
  bool ts = false;  // the server accepts orders of the development store, which are not paid
  static void Describe(engine::ClassBuilder<JSON_BaseData>& is);
};

// --- Item ids by slot, outside of a kit

struct JSON_WeaponSlot {
  int id1 = 0, id2 = 0, id3 = 0, id4 = 0, id5 = 0, id6 = 0, id7 = 0;
  static void Describe(engine::ClassBuilder<JSON_WeaponSlot>& is);
};

struct JSON_WearSlot {
  int hat = 0, head = 0, mask = 0, gloves = 0, shirt = 0, pants = 0, boots = 0, backpack = 0, other = 0;
  static void Describe(engine::ClassBuilder<JSON_WearSlot>& is);
};
