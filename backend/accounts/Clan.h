#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/net/protocol/ClanProtocol.h"
#include "game/records/JsonClan.h"
#include "game/records/JsonLocalUser.h"

namespace backend {

// A clan as it is stored. Its members are the accounts that name it.
struct Clan {
  // A player who asks to be let in.
  struct Applicant {
    int user = 0;
    int64_t time = 0;
    static void Describe(engine::ClassBuilder<Applicant>& is);
  };
  // A member who asks the others for copies of a blueprint.
  struct Wish {
    int id = 0, user = 0, blueprint = 0;
    int count = 0, most = 0;  // copies received, and asked for
    int64_t time = 0;
    std::map<int, int> donors;  // their copies, by user
    static void Describe(engine::ClassBuilder<Wish>& is);
  };

  int id = 0;
  std::string name, tag, description;
  int founder = 0;
  int level = 1, logo = 1;
  int access = static_cast<int>(ClanAccessType::Open);
  int minLevel = 0, minTrophies = 0;
  std::map<int, int> ranks;  // of those who are more than plain members, by user
  std::vector<Applicant> applicants;
  std::vector<Wish> wishes;  // one a member
  int lastWish = 0;
  int upgradedBy = 0;  // who paid for the last level

  static const std::vector<JSON_ClanUpgrade>& Upgrades();  // `i` is the level from which each leads on
  int MaxMembers() const;
  MemberAccessLevel RankOf(int member) const;
  Applicant* FindApplicant(int user);
  Wish* FindWish(int id);
  void Forget(int user);  // his rank, his wish, and that he asks to be let in

  JSON_Clan Summary() const;
  JSON_LocalUserTotalInfo::JSON_ClanInfo Info() const;  // as a member's profile names it
  static void Describe(engine::ClassBuilder<Clan>& is);
};

}  // namespace backend
