#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/profile/JsonRecords.h"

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

  std::optional<JSON_BaseInfo> info;
  std::optional<JSON_Config> conf;
  static void Describe(engine::ClassBuilder<JSON_LocalUserTotalInfo>& is);
};
