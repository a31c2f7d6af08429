/*
 * Answers questions about one clan from its own stored fields: its capacity, a user's rank, and
 * pending applications and wishes. It also fills the records that show the clan to clients.
 * Nothing here looks at member accounts or stores a change, so callers do both through the account
 * storage.
 */
#include "backend/accounts/Clan.h"

#include <algorithm>

#include "backend/rules/Documents.h"
#include "engine/json/Json.h"

using namespace engine;

namespace backend {

ENGINE_DESCRIBE(Clan::Applicant) {
  is.Fields<&Clan::Applicant::user, &Clan::Applicant::time>();
}
ENGINE_DESCRIBE(Clan::Wish) {
  using Self = Clan::Wish;
  is.Fields<&Self::id, &Self::user, &Self::blueprint, &Self::count, &Self::most, &Self::time, &Self::donors>();
}
ENGINE_DESCRIBE(Clan) {
  is.Fields<&Clan::id, &Clan::name, &Clan::tag, &Clan::description, &Clan::founder, &Clan::level, &Clan::logo,
            &Clan::access, &Clan::minLevel, &Clan::minTrophies, &Clan::ranks, &Clan::applicants, &Clan::wishes,
            &Clan::lastWish, &Clan::upgradedBy>();
}

const std::vector<JSON_ClanUpgrade>& Clan::Upgrades() {
  // Parsed at the first call and kept until the program ends, so the returned reference stays
  // valid.
  static const auto upgrades = FromJson<JSON_CLAN_UPGRADES>(DocumentText("CRCD43")).d;
  return upgrades;
}

int Clan::MaxMembers() const {
  constexpr int kMembersAtFirst = 10;
  int maxMembers = kMembersAtFirst;
  for (const JSON_ClanUpgrade& step : Upgrades()) {
    // Step i leads to level i + 1, so a clan of level 3 has completed the steps up to i = 2.
    if (step.i < level) maxMembers = std::max(maxMembers, step.mm);
  }
  return maxMembers;
}

MemberAccessLevel Clan::RankOf(int member) const {
  // Checked first, so an entry in `ranks` cannot lower the founder's rank. Anyone unlisted gets
  // User, even a non-member, so this doesn't prove membership.
  if (member == founder) return MemberAccessLevel::Owner;
  const auto rank = ranks.find(member);
  return rank == ranks.end() ? MemberAccessLevel::User : static_cast<MemberAccessLevel>(rank->second);
}

Clan::Applicant* Clan::FindApplicant(int user) {
  const auto found = std::ranges::find(applicants, user, &Applicant::user);
  // The pointer leads into the vector, so adding or erasing applicants can invalidate it.
  return found == applicants.end() ? nullptr : &*found;
}

Clan::Wish* Clan::FindWish(int wish) {
  const auto found = std::ranges::find(wishes, wish, &Wish::id);
  return found == wishes.end() ? nullptr : &*found;
}

void Clan::Forget(int user) {
  // Leaves `founder` and the user's donations to others' wishes unchanged.
  ranks.erase(user);
  std::erase_if(wishes, [&](const Wish& wish) { return wish.user == user; });
  std::erase_if(applicants, [&](const Applicant& applicant) { return applicant.user == user; });
}

JSON_Clan Clan::Summary() const {
  return {.cid = id,
          .l = level,
          .fid = founder,
          .a = access,
          .alvl = minLevel,
          .atr = minTrophies,
          .macnt = MaxMembers(),
          .n = name,
          .t = tag,
          .d = description,
          .lid = logo};
}

JSON_LocalUserTotalInfo::JSON_ClanInfo Clan::Info() const {
  return {.cid = id, .n = name, .t = tag, .fid = founder, .lid = logo};
}

}  // namespace backend
