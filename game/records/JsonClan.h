#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/records/JSON_ShopCost.h"
#include "game/records/Response.h"

struct JSON_Clan {
  int cid = 0;  // id
  int l = 0;    // level
  int fid = 0;  // founder's user id
  int a = 0;    // ClanAccessType
  // Required player level and trophies.
  int alvl = 0, atr = 0;
  int mcnt = 0, macnt = 0;  // number of members, and the maximum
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

// A user who wants to join the clan.
struct JSON_ClanRequest {
  int uid = 0;
  int iuid = 0;  // user id of the inviting member
  int d = 0;     // date, in seconds since 1970
  std::string n;
  int tr = 0, l = 0;  // the sender's trophies and level
  static void Describe(engine::ClassBuilder<JSON_ClanRequest>& is);
};

// A member's request to the others for copies of a blueprint.
struct JSON_BlueprintRequests {
  int i = 0;  // id of the request
  int uid = 0;
  int bid = 0;        // blueprint id
  int c = 0, mc = 0;  // copies of the blueprint: received, and requested
  int d = 0;          // date, in seconds since 1970
  int uc = 0;         // copies of the blueprint that the local user has donated
  static void Describe(engine::ClassBuilder<JSON_BlueprintRequests>& is);
};

// The local user's limits in the clan.
struct JSON_UserInfo {
  int u = 0, m = 0;  // invitations that the user has sent, and the maximum
  int64_t t = 0;     // when the user can next request blueprints, server Unix seconds
  static void Describe(engine::ClassBuilder<JSON_UserInfo>& is);
};

// A clan, with everything that its members can see.
struct JSON_ClanExtended {
  JSON_Clan i;
  std::vector<JSON_ClanMember> m;
  std::vector<JSON_ClanRequest> inv;
  std::vector<JSON_BlueprintRequests> br;
  std::optional<JSON_UserInfo> ui;
  static void Describe(engine::ClassBuilder<JSON_ClanExtended>& is);
};

// --- Replies

struct JSON_ClansList : JSON_ClanResponse {
  std::vector<JSON_Clan> d;
  static void Describe(engine::ClassBuilder<JSON_ClansList>& is);
};

struct JSON_ClansListByPage : JSON_ClansList {
  int pg = 0;    // number of this page
  int dtot = 0;  // number of clans on all pages
  static void Describe(engine::ClassBuilder<JSON_ClansListByPage>& is);
};

struct JSON_CreationClanResponse : JSON_ClanResponse {
  int id = 0;  // id of the new clan
  static void Describe(engine::ClassBuilder<JSON_CreationClanResponse>& is);
};

struct JSON_ClanBlueprintRequestResponse : JSON_ClanResponse {
  int id = 0;  // id of the new request
  static void Describe(engine::ClassBuilder<JSON_ClanBlueprintRequestResponse>& is);
};

// A squad that the web server has signed. It must be forwarded to the social server unchanged.
struct JSON_SquadMake : JSON_Response {
  std::string req;
  static void Describe(engine::ClassBuilder<JSON_SquadMake>& is);
};
using JSON_SquadMakeCustomBattle = JSON_SquadMake;

// --- Static documents

struct JSON_ClanLogo {
  int i = 0;
  int ord = 0;  // position in the list
  int l = 0;    // required clan level
  static void Describe(engine::ClassBuilder<JSON_ClanLogo>& is);
};

// A level of a clan.
struct JSON_ClanUpgrade {
  int i = 0, nm = 0;
  int mm = 0;  // maximum number of members
  std::optional<JSON_ShopCost> sc;
  bool ena = false;
  static void Describe(engine::ClassBuilder<JSON_ClanUpgrade>& is);
};
struct JSON_CLAN_UPGRADES : JSON_Document<std::vector<JSON_ClanUpgrade>> {};
struct JSON_CLAN_LOGOS : JSON_Document<std::vector<JSON_ClanLogo>> {};
