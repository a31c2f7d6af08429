#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/net/protocol/ClanProtocol.h"
#include "game/records/JsonClan.h"
#include "game/records/JsonLocalUser.h"

namespace backend {

// The stored data of a clan. Its members are the accounts that refer to it.
struct Clan {
  // A player who has applied for membership.
  struct Applicant {
    int user = 0;
    int64_t time = 0;
    static void Describe(engine::ClassBuilder<Applicant>& is);
  };
  // A member's request for copies of a blueprint.
  struct Wish {
    int id = 0, user = 0, blueprint = 0;
    int count = 0, most = 0;  // copies received, and copies requested
    int64_t time = 0;
    std::map<int, int> donors;  // number of donated copies, by user
    static void Describe(engine::ClassBuilder<Wish>& is);
  };

  int id = 0;
  std::string name, tag, description;
  int founder = 0;
  int level = 1, logo = 1;
  int access = static_cast<int>(ClanAccessType::Open);
  int minLevel = 0, minTrophies = 0;
  std::map<int, int> ranks;  // by user; plain members are not listed
  std::vector<Applicant> applicants;
  std::vector<Wish> wishes;  // at most one for each member
  int lastWish = 0;
  int upgradedBy = 0;  // the user who paid for the last level

  static const std::vector<JSON_ClanUpgrade>& Upgrades();  // index i: the upgrade from clan level i to i + 1
  int MaxMembers() const;
  MemberAccessLevel RankOf(int member) const;
  Applicant* FindApplicant(int user);
  Wish* FindWish(int id);
  void Forget(int user);  // removes the user's rank, request and application

  JSON_Clan Summary() const;
  JSON_LocalUserTotalInfo::JSON_ClanInfo Info() const;  // the clan as listed in a member's profile
  static void Describe(engine::ClassBuilder<Clan>& is);
};

}  // namespace backend
