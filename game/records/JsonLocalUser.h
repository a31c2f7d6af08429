#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/records/Response.h"

// The player's permissions. 1: granted.
struct JSON_Mdr {
  int a = 0;   // admin
  int r = 0;   // can change the region
  int k = 0;   // extra kits
  int ei = 0;  // sees ids of items
  int s = 0;   // sees the server's name
  int ui = 0;  // sees ids of users
  int cm = 0;  // can create maps
  int t = 0;   // tester
  static void Describe(engine::ClassBuilder<JSON_Mdr>& is);
};

struct JSON_Config {
  std::optional<JSON_Mdr> mdr;
  static void Describe(engine::ClassBuilder<JSON_Config>& is);
};

// Today's three daily quests.
struct JSON_Quests {
  int c1 = 0, c2 = 0, c3 = 0;     // quest ids
  int cs1 = 0, cs2 = 0, cs3 = 0;  // progress of each quest
  uint32_t nT = 0, eT = 0;
  static void Describe(engine::ClassBuilder<JSON_Quests>& is);
};

// The profile of the local player, as sent by the web server. Times are server Unix seconds.
struct JSON_LocalUserTotalInfo : JSON_Response {
  // The part that other players can see, too.
  struct JSON_BaseCommonInfo {
    struct ExpInfo {
      int cur = 0;
      int min = 0, max = 0;  // experience at the start and the end of the current level
      static void Describe(engine::ClassBuilder<ExpInfo>& is);
    };
    int u_id = 0;
    std::string un;
    int16_t lvl = 0;
    int trop = 0;
    ExpInfo exp;
    bool v = false;  // has premium; the local player's profile uses pE instead
    static void Describe(engine::ClassBuilder<JSON_BaseCommonInfo>& is);
  };
  // Each balance has the name of its currency in ShopCost.
  struct JSON_BaseInfo : JSON_BaseCommonInfo {
    int vcur = 0, rcur = 0, pcur = 0, scur = 0, bcur = 0, gcur = 0, tcur = 0, acur = 0, dcur = 0, fcur = 0;
    int64_t pE = 0;  // when premium ends
    int fcn = 0;     // free name changes
    static void Describe(engine::ClassBuilder<JSON_BaseInfo>& is);
  };

  struct JSON_Profile {
    int cid = 0;             // id of the visit card
    int mid1 = 0, mid2 = 0;  // ids of the medals
    int lid = 0;             // id of the logo
    static void Describe(engine::ClassBuilder<JSON_Profile>& is);
  };
  struct JSON_ClanInfo {
    int cid = 0;
    std::string n, t, tc;  // name, tag, the tag's colour
    int fid = 0;           // founder's user id
    int lid = 0;           // id of the logo
    static void Describe(engine::ClassBuilder<JSON_ClanInfo>& is);
  };

  // Each list has one record per kit: `sid` is the kit's number, and the others are item ids by slot. 0: empty.
  struct JSON_UserKits {
    struct JSON_Weapon {
      int sid = 0, s1 = 0, s2 = 0, s3 = 0, s4 = 0, s5 = 0, s6 = 0, s7 = 0;
      static void Describe(engine::ClassBuilder<JSON_Weapon>& is);
    };
    // The slots in order: hat, head, mask, gloves, shirt, pants, boots, backpack, other.
    struct JSON_Wear {
      int sid = 0, ha = 0, he = 0, ma = 0, gl = 0, sh = 0, pa = 0, bo = 0, ba = 0, ot = 0;
      static void Describe(engine::ClassBuilder<JSON_Wear>& is);
    };
    struct JSON_Grenade {
      int sid = 0, s1 = 0, s2 = 0, s3 = 0;
      static void Describe(engine::ClassBuilder<JSON_Grenade>& is);
    };
    struct JSON_Booster {
      int sid = 0, s1 = 0, s2 = 0;
      static void Describe(engine::ClassBuilder<JSON_Booster>& is);
    };
    struct JSON_KillStreak {
      int sid = 0, s1 = 0, s2 = 0, s3 = 0;
      static void Describe(engine::ClassBuilder<JSON_KillStreak>& is);
    };
    std::optional<std::vector<JSON_Weapon>> we;
    std::optional<std::vector<JSON_Wear>> wr;
    std::optional<std::vector<JSON_Grenade>> gr;
    std::optional<std::vector<JSON_Booster>> bo;
    std::optional<std::vector<JSON_KillStreak>> ks;
    static void Describe(engine::ClassBuilder<JSON_UserKits>& is);
  };

  // A server event that the player has not confirmed yet.
  struct JSON_SEvent {
    int i = 0, uid = 0;
    int et = 0;     // the event's type; 10 is a new level
    std::string d;  // a JSON text; for a new level, a JSON_SEventNewLvlAdditionalData
    static void Describe(engine::ClassBuilder<JSON_SEvent>& is);
  };
  struct JSON_SEventNewLvlAdditionalData {
    int lvl = 0;
    static void Describe(engine::ClassBuilder<JSON_SEventNewLvlAdditionalData>& is);
  };

  // Numbers of watched adverts: `t` is the server time of the next reset, t1 to t15 count by ADSType, and the others by
  // advertising network.
  struct JSON_UserAds {
    int t = 0, u = 0, g = 0, h = 0, iS = 0;
    int t1 = 0, t2 = 0, t3 = 0, t4 = 0, t5 = 0, t6 = 0, t7 = 0, t8 = 0;
    int t9 = 0, t10 = 0, t11 = 0, t12 = 0, t13 = 0, t14 = 0, t15 = 0;
    static void Describe(engine::ClassBuilder<JSON_UserAds>& is);
  };
  struct JSON_UserSeason {
    int sid = 0;  // season id; 1 is the daily bonus
    int st = 0;   // state of the current step
    int s = 0;    // index of the current step
    std::string d;
    // Returns the daily bonus after a claim at the Unix time `now`. The next one is due when the next day begins.
    JSON_UserSeason AfterDailyClaim(int64_t now, int days) const;
    static void Describe(engine::ClassBuilder<JSON_UserSeason>& is);
  };
  struct JSON_UserSubscription {
    int sid = 0;
    int eD = 0;  // when the subscription ends
    int nT = 0;  // when the next rewards can be taken
    int st = 0;  // index of the next reward step
    static void Describe(engine::ClassBuilder<JSON_UserSubscription>& is);
  };
  // Progress on the reward track of WayToGloryManager.
  struct JSON_UserGlory {
    int mid = 0;  // id of the reward track
    int s = 0;    // index of the last claimed step
    static void Describe(engine::ClassBuilder<JSON_UserGlory>& is);
  };
  // Progress on the reward track of ArmoryManager.
  struct JSON_UserArmory {
    int mid = 0;  // id of the reward track
    int s = 0;    // index of the last claimed step
    static void Describe(engine::ClassBuilder<JSON_UserArmory>& is);
  };

  // --- Records that the web server sends in separate replies
  struct JSON_UserGameEventGroup {
    int gid = 0;
    int s = 0, v = 0;  // step and value reached
    std::string d;     // values of the events, a JSON text
    int64_t at = 0;    // when the player joined the group
    static void Describe(engine::ClassBuilder<JSON_UserGameEventGroup>& is);
  };
  struct JSON_UserGameEventGroups {
    bool result = false;
    std::vector<JSON_UserGameEventGroup> d;
    static void Describe(engine::ClassBuilder<JSON_UserGameEventGroups>& is);
  };
  struct JSON_UserGameEventCircularGroup {
    int gid = 0;
    int s = 0, v = 0;  // step and value reached
    std::string d;     // values of the events, a JSON text
    int64_t et = 0;    // when the group ends for the player
    static void Describe(engine::ClassBuilder<JSON_UserGameEventCircularGroup>& is);
  };
  struct JSON_UserGameEventCircularGroups {
    bool result = false;
    std::vector<JSON_UserGameEventCircularGroup> d;
    static void Describe(engine::ClassBuilder<JSON_UserGameEventCircularGroups>& is);
  };
  struct JSON_UserGacha {
    int gid = 0;
    std::vector<int> itms;  // rewards that the player has received
    static void Describe(engine::ClassBuilder<JSON_UserGacha>& is);
  };
  struct JSON_UserGachas {
    bool result = false;
    std::vector<JSON_UserGacha> d;
    static void Describe(engine::ClassBuilder<JSON_UserGachas>& is);
  };

  std::optional<JSON_BaseInfo> info;
  std::optional<JSON_UserKits> ukit;
  std::optional<JSON_ClanInfo> cl;
  std::optional<JSON_Profile> pr;
  std::optional<JSON_Quests> dcon;
  std::vector<JSON_SEvent> evs;
  std::optional<JSON_Config> conf;
  std::optional<JSON_UserAds> ads;
  std::optional<std::vector<JSON_UserSeason>> sea;
  std::vector<JSON_UserSubscription> sub;
  std::optional<std::vector<JSON_UserGlory>> gl;   // only the first is used
  std::optional<std::vector<JSON_UserArmory>> ar;  // only the first is used
  int64_t t2d = 0;                                 // when the account will be deleted; 0: never
  bool iB = false;                                 // banned
  static void Describe(engine::ClassBuilder<JSON_LocalUserTotalInfo>& is);
};

// Reply to the activation of a season pass, with the player's new balances.
struct JSON_ActivateSeasonData : JSON_SendToGMRequest {
  std::optional<JSON_LocalUserTotalInfo::JSON_BaseInfo> d;
  static void Describe(engine::ClassBuilder<JSON_ActivateSeasonData>& is);
};
