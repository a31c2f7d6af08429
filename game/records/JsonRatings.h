#pragma once

#include "game/records/JsonLocalUser.h"

// Other players, as sent by the web server.

struct JSON_Friend {
  int i = 0;
  std::string n;
  int l = 0, t = 0;  // level, trophies
  std::optional<JSON_LocalUserTotalInfo::JSON_Profile> pr;
  static void Describe(engine::ClassBuilder<JSON_Friend>& is);
};

struct JSON_FindUsers : JSON_Response {
  std::vector<JSON_Friend> names;
  static void Describe(engine::ClassBuilder<JSON_FindUsers>& is);
};

struct JSON_UserRatingShort : JSON_Response {
  using ExpInfo = JSON_LocalUserTotalInfo::JSON_BaseCommonInfo::ExpInfo;
  using Profile = JSON_LocalUserTotalInfo::JSON_Profile;
  using Clan = JSON_LocalUserTotalInfo::JSON_ClanInfo;

  int i = 0;
  std::string n;
  int16_t l = 0;  // level
  int tr = 0;     // trophies
  std::optional<ExpInfo> e;
  bool v = false;  // has premium
  std::optional<Clan> cl;
  std::optional<Profile> pr;
  static void Describe(engine::ClassBuilder<JSON_UserRatingShort>& is);
};

struct JSON_UserRatingAdvanced : JSON_Response {
  using Clan = JSON_LocalUserTotalInfo::JSON_ClanInfo;

  struct Stats {
    struct WeaponsData {
      struct Weapon {
        int wid = 0;
        int k = 0, hs = 0, ns = 0;  // kills, head shots, nuts shots
        int sh = 0, hi = 0;         // shots, hits
        static void Describe(engine::ClassBuilder<Weapon>& is);
      };
      std::vector<Weapon> items;
      static void Describe(engine::ClassBuilder<WeaponsData>& is);
    };
    struct UserData {
      int k = 0, ka = 0, d = 0, s = 0;         // kills, assists, deaths, suicides
      int hs = 0, ns = 0;                      // head and nuts shots
      int pt = 0;                              // minutes played
      uint32_t w = 0, l = 0;                   // wins, losses
      int dhs = 0, dns = 0;                    // deaths by head and nuts shots
      int dom = 0, re = 0;                     // dominations, revenges
      int mdo = 0, mre = 0, mpo = 0, mki = 0;  // maximum in one battle: dominations, revenges, points, kills
      int sh = 0, hi = 0;                      // shots, hits
      int lid = 0;
      static void Describe(engine::ClassBuilder<UserData>& is);
    };
    // The list of WeaponsData and the UserData, both as JSON text. Empty if there is no data.
    std::string wd, ud;
    static void Describe(engine::ClassBuilder<Stats>& is);
  };

  std::optional<JSON_LocalUserTotalInfo::JSON_BaseCommonInfo> info;
  std::optional<JSON_LocalUserTotalInfo::JSON_Profile> pr;
  std::optional<Stats> sA;
  std::optional<Clan> cl;
  static void Describe(engine::ClassBuilder<JSON_UserRatingAdvanced>& is);
};

// A row of a league table.
struct JSON_UserRating {
  int i = 0;
  std::string n;
  int l = 0, kd = 0, tr = 0;  // level, kills per death in thousandths, trophies
  int cid = 0;                // clan id
  std::string ct;             // the clan's tag
  static void Describe(engine::ClassBuilder<JSON_UserRating>& is);
};

// The listed players of each league (l1 to l15), and its total number of players (c1 to c15).
struct JSON_Leagues : JSON_Response {
  std::vector<JSON_UserRating> l1, l2, l3, l4, l5, l6, l7, l8, l9, l10, l11, l12, l13, l14, l15;
  int c1 = 0, c2 = 0, c3 = 0, c4 = 0, c5 = 0, c6 = 0, c7 = 0, c8 = 0;
  int c9 = 0, c10 = 0, c11 = 0, c12 = 0, c13 = 0, c14 = 0, c15 = 0;
  std::optional<JSON_UserRating> u;  // the player who sent the request
  static void Describe(engine::ClassBuilder<JSON_Leagues>& is);
};

struct JSON_DailyBestUser {
  int i = 0;
  std::string un, ctag;                   // name, clan tag
  int e = 0, k = 0, d = 0, h = 0, a = 0;  // experience, kills, dominations, head shots, assists
  int cid = 0, lid = 0;                   // ids of the visit card and the logo
  static void Describe(engine::ClassBuilder<JSON_DailyBestUser>& is);
};

struct JSON_DailyBestUsers : JSON_Response {
  std::vector<JSON_DailyBestUser> yb;  // yesterday's best
  static void Describe(engine::ClassBuilder<JSON_DailyBestUsers>& is);
};

struct JSON_UserMedals : JSON_Response {
  std::vector<int> d;  // medal ids
  static void Describe(engine::ClassBuilder<JSON_UserMedals>& is);
};
