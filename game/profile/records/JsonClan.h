#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/profile/records/Response.h"

struct JSON_Clan {
  int cid = 0;  // id
  int l = 0;    // level
  int fid = 0;  // founder's user id
  int a = 0;    // ClanAccessType
  // What a player needs to enter: level and trophies.
  int alvl = 0, atr = 0;
  int mcnt = 0, macnt = 0;  // members, and how many there may be
  int tr = 0;               // trophies of all members
  std::string n, t, tc, d;  // name, tag, the tag's colour, description
  std::string fn;           // founder's name
  int lid = 0;              // logo
  static void Describe(engine::ClassBuilder<JSON_Clan>& is);
};

struct JSON_ClanMember {
  int uid = 0;
  int mlvl = 0;  // MemberAccessLevel
  std::string n;
  int utr = 0;                    // trophies
  int ul = 0;                     // level
  int cid = 0, fid = 0, lid = 0;  // card, flag and logo
  int mid1 = 0, mid2 = 0;         // medals
  static void Describe(engine::ClassBuilder<JSON_ClanMember>& is);
};

// A user who asks to enter the clan.
struct JSON_ClanRequest {
  int uid = 0;
  int iuid = 0;  // who invited him
  int d = 0;     // when, in seconds since 1970
  std::string n;
  int tr = 0, l = 0;  // his trophies and level
  static void Describe(engine::ClassBuilder<JSON_ClanRequest>& is);
};

// A member who asks the others for copies of a blueprint.
struct JSON_BlueprintRequests {
  int i = 0;  // id of the request
  int uid = 0;
  int bid = 0;        // blueprint
  int c = 0, mc = 0;  // copies received, and asked for
  int d = 0;          // when
  int uc = 0;         // copies from the local user
  static void Describe(engine::ClassBuilder<JSON_BlueprintRequests>& is);
};

// A clan with all that its members see.
struct JSON_ClanExtended {
  // The local user in the clan.
  struct JSON_UserInfo {
    int64_t t = 0;  // when he may ask for blueprints again, on the web server's clock
    static void Describe(engine::ClassBuilder<JSON_UserInfo>& is);
  };
  JSON_Clan i;
  std::vector<JSON_ClanMember> m;
  std::vector<JSON_ClanRequest> inv;
  std::vector<JSON_BlueprintRequests> br;
  std::optional<JSON_UserInfo> ui;
  static void Describe(engine::ClassBuilder<JSON_ClanExtended>& is);
};
