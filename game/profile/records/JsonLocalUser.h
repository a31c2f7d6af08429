#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/profile/records/JsonClan.h"

// A right is given by a 1.
struct JSON_Mdr {
  int a = 0;   // admin
  int r = 0;   // may change the region
  int k = 0;   // extra kits
  int ei = 0;  // sees ids of items
  int s = 0;   // sees the server
  int ui = 0;  // sees ids of users
  int cm = 0;  // may create maps
  int t = 0;   // tester
  static void Describe(engine::ClassBuilder<JSON_Mdr>& is);
};

struct JSON_Config {
  std::optional<JSON_Mdr> mdr;
  static void Describe(engine::ClassBuilder<JSON_Config>& is);
};

// The profile of the signed-in player as the web server tells it.
struct JSON_LocalUserTotalInfo : JSON_Response {
  struct JSON_BaseCommonInfo {
    struct ExpInfo {
      int cur = 0;
      int min = 0, max = 0;  // of the current level
      static void Describe(engine::ClassBuilder<ExpInfo>& is);
    };
    int u_id = 0;
    std::string un;
    int16_t lvl = 0;
    int trop = 0;
    ExpInfo exp;
    static void Describe(engine::ClassBuilder<JSON_BaseCommonInfo>& is);
  };
  // The balances bear the names of ShopCost's currencies.
  struct JSON_BaseInfo : JSON_BaseCommonInfo {
    int vcur = 0, rcur = 0, pcur = 0, scur = 0, bcur = 0, gcur = 0, tcur = 0, acur = 0, dcur = 0, fcur = 0;
    int fcn = 0;  // free name changes
    static void Describe(engine::ClassBuilder<JSON_BaseInfo>& is);
  };

  // Watched adverts: `t` is the server time of their next reset, t1..t15 count the places by ADSType, the others the
  // sources.
  struct JSON_UserAds {
    int t = 0, u = 0, g = 0, h = 0, iS = 0;
    int t1 = 0, t2 = 0, t3 = 0, t4 = 0, t5 = 0, t6 = 0, t7 = 0, t8 = 0, t9 = 0, t10 = 0, t11 = 0, t12 = 0, t13 = 0,
        t14 = 0, t15 = 0;
    static void Describe(engine::ClassBuilder<JSON_UserAds>& is);
  };

  std::optional<JSON_BaseInfo> info;
  std::optional<JSON_Clan> cl;  // id, founder, logo, name, tag and its colour
  std::optional<JSON_Config> conf;
  std::optional<JSON_UserAds> ads;
  static void Describe(engine::ClassBuilder<JSON_LocalUserTotalInfo>& is);
};
