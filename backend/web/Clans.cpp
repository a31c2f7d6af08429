// Clans and their members. The web server carries changes out at once and notifies the clan's room. A client that gets
// no reply repeats its request. So requests are idempotent: if the change was already made, the repeated request
// succeeds and costs nothing.

#include <algorithm>
#include <cstdlib>

#include "backend/Backend.h"
#include "backend/accounts/Names.h"
#include "backend/rules/Documents.h"
#include "backend/web/Endpoint.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/text/Unicode.h"
#include "game/core/config/Configuration.h"
#include "game/net/protocol/RecordEvents.h"
#include "game/records/ClanRules.h"
#include "game/records/JsonClan.h"
#include "game/records/JsonRatings.h"

using namespace engine;
using Code = ErrorInfo::CODE;

namespace backend::web {

namespace {

constexpr size_t kMaxListed = 50, kMaxApplicants = 50, kMaxApplications = 5;

int64_t Now() {
  return Time::UtcMilliseconds() / 1000;
}

clan::IClanMemberInfoContainer DescribeMember(const clan::EventBase& event, const Account& member,
                                              MemberAccessLevel rank) {
  return {event, member.info.un, member.Id(), member.info.trop, rank, member.info.lvl};
}

std::string Reply(Code refusal, std::string entry = {}) {
  if (refusal != Code::NONE) return Refuse(refusal);
  JSON_ClanResponse reply;
  reply.result = true;
  reply.req = std::move(entry);
  return ToJson(reply);
}

// --- joining

// Whether the player is in a clan that exists. A clan whose record is unreadable must not keep him out of others.
bool HasClan(Accounts& accounts, const Account& player) {
  return accounts.FindClan(player.clan) != nullptr;
}

// Returns why this player cannot found or join a clan, or NONE.
Code CheckNewcomer(Accounts& accounts, const Account& self, int levelSetting) {
  if (HasClan(accounts, self)) return Code::CLAN_ALREADY_IN_CLAN;
  return self.info.lvl < NumberSetting(levelSetting) ? Code::CLAN_USER_LVL_IS_TOO_LOW : Code::NONE;
}

bool IsFull(Accounts& accounts, const Clan& clan) {
  return std::ssize(accounts.Members(clan)) >= clan.MaxMembers();
}

Code CheckEntry(const Request& request, const Clan* clan, ClanAccessType wanted) {
  const Account& self = request.Player();
  const Code refusal = CheckNewcomer(request.backend.accounts, self, Configuration::SETTING_CLAN_JOIN_LVL);
  if (refusal != Code::NONE) return refusal;
  if (!clan) return Code::CLAN_ACCESS_DENIED;
  const auto access = static_cast<ClanAccessType>(clan->access);
  if (access == ClanAccessType::Disable) return Code::CLAN_ACCESS_DISABLE;
  if (access != wanted) {
    return access == ClanAccessType::Open ? Code::CLAN_ACCESS_OPEN : Code::CLAN_ACCESS_ONLY_INVITE;
  }
  if (IsFull(request.backend.accounts, *clan)) return Code::CLAN_MEMBER_MAX_COUNT;
  if (self.info.lvl < clan->minLevel) return Code::CLAN_USER_LVL_IS_TOO_LOW;
  return self.info.trop < clan->minTrophies ? Code::CLAN_USER_TROPHY_LESS : Code::NONE;
}

// Adds the player to the clan, and removes his application from its list.
void Admit(const Request& request, Account& newcomer, Clan& clan) {
  Accounts& accounts = request.backend.accounts;
  newcomer.clan = clan.id;
  std::erase_if(clan.applicants, [&](const Clan::Applicant& each) { return each.user == newcomer.Id(); });
  accounts.Store({&newcomer}, &clan);
}

std::string ReplyEntered(const Request& request) {
  return Reply(Code::NONE, request.backend.clans.ApproveEntry(request.Player()));
}

std::string Join(const Request& request, Clan& clan) {
  Account& self = request.Player();
  if (!request.backend.clans.joinRateLimit.Allows(self.Id())) return Refuse(Code::CLAN_ACCESS_DENIED);
  Admit(request, self, clan);
  request.backend.clans.SendToRoom(
      clan.id, MessageOf(clan::EvJoin{DescribeMember(Clans::About(self.Id()), self, clan.RankOf(self.Id())), clan.id}));
  return ReplyEntered(request);
}

std::string JoinOpenClan(const Request& request) {
  Clan* const clan = request.backend.accounts.FindClan(request.Number("cid"));
  if (clan && request.Player().clan == clan->id) return ReplyEntered(request);
  const Code refusal = CheckEntry(request, clan, ClanAccessType::Open);
  return refusal == Code::NONE ? Join(request, *clan) : Refuse(refusal);
}

std::string JoinAsFounder(const Request& request) {
  const Account& self = request.Player();
  Clan* const clan = request.backend.accounts.FindClan(request.Number("cid"));
  if (!clan || clan->founder != self.Id()) return Refuse(Code::CLAN_ACCESS_DENIED);
  if (self.clan == clan->id) return ReplyEntered(request);
  if (HasClan(request.backend.accounts, self)) return Refuse(Code::CLAN_ALREADY_IN_CLAN);
  return IsFull(request.backend.accounts, *clan) ? Refuse(Code::CLAN_MEMBER_MAX_COUNT) : Join(request, *clan);
}

std::string AskToEnter(const Request& request) {
  Accounts& accounts = request.backend.accounts;
  const Account& self = request.Player();
  Clan* const clan = accounts.FindClan(request.Number("cid"));
  if (const Code refusal = CheckEntry(request, clan, ClanAccessType::ByInvite); refusal != Code::NONE) {
    return Refuse(refusal);
  }
  if (clan->FindApplicant(self.Id())) return Reply(Code::NONE);
  // Each application counts for a day. If it counted until its answer, a few clans that never answer would keep the
  // player out of all others. One with a later time was made while the computer's clock was ahead.
  constexpr int64_t kSecondsCounted = 24 * 3600;
  const auto applications = std::ranges::count_if(accounts.Clans(), [&](const auto& entry) {
    return std::ranges::any_of(entry.second.applicants, [&](const Clan::Applicant& each) {
      return each.user == self.Id() && std::abs(Now() - each.time) < kSecondsCounted;
    });
  });
  if (clan->applicants.size() >= kMaxApplicants || std::cmp_greater_equal(applications, kMaxApplications)) {
    return Refuse(Code::CLAN_ACCESS_DENIED);
  }
  clan->applicants.push_back({self.Id(), Now()});
  accounts.Store({}, clan);
  request.backend.clans.SendToRoom(clan->id, MessageOf(clan::EvAddInvite{Clans::About(self.Id()), self.Id(),
                                                                         self.info.trop, self.info.un, self.info.lvl}));
  return Reply(Code::NONE);
}

std::string ReplyFounded(const Clan& clan) {
  JSON_CreationClanResponse reply;
  reply.result = true;
  reply.id = clan.id;
  return ToJson(reply);
}

std::string Create(const Request& request) {
  Accounts& accounts = request.backend.accounts;
  Account& self = request.Player();
  const std::string name = request["data[name]"], tag = request["data[tag]"], description = request["data[desc]"];
  const Clan* const own = accounts.FindClan(self.clan);
  if (own && own->founder == self.Id() && own->name == name && own->tag == tag) return ReplyFounded(*own);
  Code refusal = CheckNewcomer(accounts, self, Configuration::SETTING_CLAN_CREATE_LVL);
  const auto isTaken = [&](std::string Clan::*text, const std::string& wanted) {
    return std::ranges::any_of(accounts.Clans(),
                               [&](const auto& entry) { return AreConfusable(entry.second.*text, wanted); });
  };
  const auto hasFounded = [&](const auto& entry) { return entry.second.founder == self.Id(); };
  if (refusal == Code::NONE) refusal = ClanRules::CheckName(name);
  if (refusal == Code::NONE) refusal = ClanRules::CheckTag(tag);
  if (refusal != Code::NONE) return Refuse(refusal);
  if (!description.empty() && !ClanRules::IsDescription(description)) return Refuse(Code::SYSTEM_ERROR);
  if (std::ranges::any_of(accounts.Clans(), hasFounded)) return Refuse(Code::CLAN_ALREADY_CREATE_CLAN);
  if (isTaken(&Clan::name, name)) return Refuse(Code::CLAN_NAME_ALREADY_EXIST);
  if (isTaken(&Clan::tag, tag)) return Refuse(Code::CLAN_TAG_ALREADY_EXIST);
  const auto price = PriceSetting(Configuration::CLAN_CREATION_PRICE_ID);
  if (!price || !self.Pay(*price)) return Refuse(Code::MISSING_MONEY);
  const Clan& founded = accounts.CreateClan(name, tag, self, description);
  request.backend.clans.ForgetChat(founded.id);  // the id may be that of a clan that was removed with its last member
  return ReplyFounded(founded);
}

// --- actions of members

struct ClanAction {
  const Request& request;
  Accounts& accounts;
  Clans& room;
  Account& self;
  Clan& clan;
  MemberAccessLevel rank;

  void SendToRoom(const auto& event) const { room.SendToRoom(clan.id, MessageOf(event)); }
  clan::EventBase EventAboutSelf() const { return Clans::About(self.Id()); }
  // Returns the clan member whose id is in the request. Null if this is the player himself, or nobody in this clan.
  Account* Member() const {
    Account* const member = accounts.Find(request.Number("uid"));
    return member && member != &self && member->clan == clan.id ? member : nullptr;
  }
};

// Runs `action` for the player's own clan. Refused if the request names another clan.
template <Code (*action)(const ClanAction&)>
std::string Act(const Request& request) {
  Accounts& accounts = request.backend.accounts;
  Account& self = request.Player();
  Clan* const clan = accounts.FindClan(self.clan);
  if (!clan || request.Number("cid") != clan->id) return Refuse(Code::CLAN_ACCESS_DENIED);
  return Reply(action({request, accounts, request.backend.clans, self, *clan, clan->RankOf(self.Id())}));
}

// Accepts a player who has applied for membership. Accept, Decline and Remove also succeed if an earlier request has
// already done the same.
Code Accept(const ClanAction& action) {
  Account* const applicant = action.accounts.Find(action.request.Number("uid"));
  if (!ClanRules::CanHandleRequests(action.rank) || !applicant) return Code::CLAN_ACCESS_DENIED;
  if (applicant->clan == action.clan.id) return Code::NONE;
  if (!action.clan.FindApplicant(applicant->Id())) return Code::CLAN_ACCESS_DENIED;
  if (HasClan(action.accounts, *applicant)) return Code::CLAN_ALREADY_IN_CLAN;
  if (IsFull(action.accounts, action.clan)) return Code::CLAN_MEMBER_MAX_COUNT;
  Admit(action.request, *applicant, action.clan);
  action.SendToRoom(clan::EvAcceptInvite{DescribeMember(action.EventAboutSelf(), *applicant, MemberAccessLevel::User)});
  action.room.SendAdmission(*applicant);
  return Code::NONE;
}

Code Decline(const ClanAction& action) {
  if (!ClanRules::CanHandleRequests(action.rank)) return Code::CLAN_ACCESS_DENIED;
  const int user = action.request.Number("uid");
  if (std::erase_if(action.clan.applicants, [&](const Clan::Applicant& each) { return each.user == user; }) == 0) {
    return Code::NONE;
  }
  action.accounts.Store({}, &action.clan);
  action.SendToRoom(clan::EvDeclineInvite{action.EventAboutSelf(), user, user});
  return Code::NONE;
}

void RemoveMember(const ClanAction& action, Account& member, const auto& event) {
  member.clan = 0;
  member.excludedFrom = &member == &action.self ? 0 : action.clan.id;
  action.clan.Forget(member.Id());
  action.accounts.Store({&member}, &action.clan);
  action.SendToRoom(event);
  action.room.RemoveFromRoom(member.Id());
}

Code Remove(const ClanAction& action) {
  Account* const member = action.accounts.Find(action.request.Number("uid"));
  if (!member || !ClanRules::CanRemove(action.rank, action.clan.RankOf(member->Id()))) return Code::CLAN_ACCESS_DENIED;
  if (member->clan != action.clan.id) return Code::NONE;
  RemoveMember(action, *member, clan::EvRemove{action.EventAboutSelf(), member->Id(), member->info.un});
  return Code::NONE;
}

// Removes the player from his clan. If he is its founder, he remains the founder, and can come back.
Code Leave(const ClanAction& action) {
  RemoveMember(action, action.self, clan::EvLeave{action.EventAboutSelf(), action.self.info.un});
  return Code::NONE;
}

std::string LeaveClan(const Request& request) {
  return request.Player().clan == 0 ? Reply(Code::NONE) : Act<Leave>(request);
}

Code ChangeRank(const ClanAction& action) {
  const Account* const member = action.Member();
  const auto wanted = static_cast<MemberAccessLevel>(action.request.Number("mlvl"));
  if (!member || wanted < MemberAccessLevel::User ||
      !ClanRules::CanChangeRank(action.rank, action.clan.RankOf(member->Id()), wanted)) {
    return Code::CLAN_ACCESS_DENIED;
  }
  action.clan.ranks[member->Id()] = static_cast<int>(wanted);
  action.accounts.Store({}, &action.clan);
  action.SendToRoom(clan::EvChangeMemberLevel{action.EventAboutSelf(), member->Id(), wanted});
  return Code::NONE;
}

Code ChangeAccess(const ClanAction& action) {
  const int type = action.request.Number("type"), level = action.request.Number("lvl"),
            trophies = action.request.Number("trop");
  const bool isValid = type >= static_cast<int>(ClanAccessType::Disable) &&
                       type <= static_cast<int>(ClanAccessType::Open) && level >= 0 &&
                       level <= ClanRules::kMaxRequiredLevel && trophies >= 0 &&
                       trophies <= ClanRules::kMaxRequiredTrophies;
  if (!ClanRules::CanChangeAccess(action.rank) || !isValid) return Code::CLAN_ACCESS_DENIED;
  action.clan.access = type;
  action.clan.minLevel = level;
  action.clan.minTrophies = trophies;
  action.accounts.Store({}, &action.clan);
  action.SendToRoom(clan::EvChangeAccess{action.EventAboutSelf(), static_cast<ClanAccessType>(type), level, trophies});
  return Code::NONE;
}

Code ChangeNameAndTag(const ClanAction& action) {
  if (!ClanRules::CanChangeNameOrTag(action.rank)) return Code::CLAN_ACCESS_DENIED;
  const std::string name = action.request["data[name]"], tag = action.request["data[tag]"];
  if (name == action.clan.name && tag == action.clan.tag) return Code::NONE;
  if (const Code refusal = ClanRules::CheckName(name); refusal != Code::NONE) return refusal;
  if (const Code refusal = ClanRules::CheckTag(tag); refusal != Code::NONE) return refusal;
  for (const auto& [id, other] : action.accounts.Clans()) {
    if (id == action.clan.id) continue;
    if (AreConfusable(other.name, name)) return Code::CLAN_NAME_ALREADY_EXIST;
    if (AreConfusable(other.tag, tag)) return Code::CLAN_TAG_ALREADY_EXIST;
  }
  const auto price = PriceSetting(Configuration::CLAN_NAME_TAG_CHANGING_COST_ID);
  if (!price || !action.self.Pay(*price)) return Code::MISSING_MONEY;
  action.clan.name = name;
  action.clan.tag = tag;
  action.accounts.Store({&action.self}, &action.clan);
  action.SendToRoom(clan::EvChangeNameTag{action.EventAboutSelf(), name, tag});
  return Code::NONE;
}

Code ChangeDescription(const ClanAction& action) {
  const std::string text = action.request["data[desc]"];
  if (!ClanRules::CanChangeNameOrTag(action.rank)) return Code::CLAN_ACCESS_DENIED;
  if (!ClanRules::IsDescription(text)) return Code::SYSTEM_ERROR;
  action.clan.description = text;
  action.accounts.Store({}, &action.clan);
  action.SendToRoom(clan::EvChangeDescription{action.EventAboutSelf(), text});
  return Code::NONE;
}

Code ChangeLogo(const ClanAction& action) {
  static const auto logos = FromJson<JSON_CLAN_LOGOS>(DocumentText("CRCD41")).d;
  const auto logo = std::ranges::find(logos, action.request.Number("lid"), &JSON_ClanLogo::i);
  if (!ClanRules::CanChangeNameOrTag(action.rank) || logo == logos.end() || logo->l > action.clan.level) {
    return Code::CLAN_ACCESS_DENIED;
  }
  action.clan.logo = logo->i;
  action.accounts.Store({}, &action.clan);
  action.SendToRoom(clan::EvChangeLogo{action.EventAboutSelf(), logo->i});
  return Code::NONE;
}

// Buys the clan's next level. The request contains the current level, so a repeated request does not buy another one.
Code Upgrade(const ClanAction& action) {
  if (action.request.Number("l") == action.clan.level - 1 && action.clan.upgradedBy == action.self.Id())
    return Code::NONE;
  const auto step = std::ranges::find(Clan::Upgrades(), action.clan.level, &JSON_ClanUpgrade::i);
  if (!ClanRules::CanChangeNameOrTag(action.rank) || step == Clan::Upgrades().end() || !step->ena || !step->sc ||
      action.request.Number("l") != action.clan.level || std::ssize(action.accounts.Members(action.clan)) < step->nm) {
    return Code::CLAN_ACCESS_DENIED;
  }
  if (!action.self.Pay(step->sc->ToShopCost())) return Code::MISSING_MONEY;
  ++action.clan.level;
  action.clan.upgradedBy = action.self.Id();
  action.accounts.Store({&action.self}, &action.clan);
  action.SendToRoom(clan::EvUpgradeClan{action.EventAboutSelf(), action.clan.level, action.clan.MaxMembers()});
  return Code::NONE;
}

// --- blueprints

std::string ReplyWished(const Clan::Wish& wish) {
  JSON_ClanBlueprintRequestResponse reply;
  reply.result = true;
  reply.id = wish.id;
  return ToJson(reply);
}

std::string AskForCopies(const Request& request) {
  Account& self = request.Player();
  Accounts& accounts = request.backend.accounts;
  Clan* const clan = accounts.FindClan(self.clan);
  const int blueprint = request.Number("bid");
  if (!clan || request.Number("cid") != clan->id) return Refuse(Code::CLAN_ACCESS_DENIED);
  if (self.CopiesOf(blueprint) < 1) return Refuse(Code::INVENTORY_ITEM_NOT_FOUND);
  if (Now() < self.nextWish) {
    const auto own = std::ranges::find(clan->wishes, self.Id(), &Clan::Wish::user);
    const bool isRepeated = own != clan->wishes.end() && own->blueprint == blueprint;
    return isRepeated ? ReplyWished(*own) : Refuse(Code::CLAN_BLUEPRINT_REQUEST_TIMEOUT);
  }
  std::erase_if(clan->wishes, [&](const Clan::Wish& wish) { return wish.user == self.Id(); });
  const Clan::Wish wish{.id = ++clan->lastWish,
                        .user = self.Id(),
                        .blueprint = blueprint,
                        .most = NumberSetting(Configuration::SETTING_CLAN_BLUEPRINT_REQUEST_COUNT),
                        .time = Now()};
  clan->wishes.push_back(wish);
  self.nextWish = Now() + NumberSetting(Configuration::SETTING_CLAN_BLUEPRINT_REQUEST_TIMEOUT);
  accounts.Store({&self}, clan);
  request.backend.clans.SendToRoom(
      clan->id, MessageOf(clan::EvBlueprintRequest{Clans::About(self.Id()), wish.id, wish.blueprint, wish.most}));
  return ReplyWished(wish);
}

Code GiveCopies(const ClanAction& action) {
  Clan::Wish* const wish = action.clan.FindWish(action.request.Number("rid"));
  Account* const receiver = wish ? action.accounts.Find(wish->user) : nullptr;
  if (!receiver || receiver == &action.self) return Code::CLAN_ACCESS_DENIED;
  const int count = action.request.Number("cnt");
  const int maxPerDonor = NumberSetting(Configuration::SETTING_CLAN_BLUEPRINT_DONATE_COUNT);
  int& given = wish->donors[action.self.Id()];
  // `sum` is the player's total after this donation. If he has already reached that total, the client has only repeated
  // the request.
  if (action.request.Has("sum") && given >= action.request.Number("sum")) return Code::NONE;
  if (count < 1 || count > wish->most - wish->count || count > maxPerDonor - given ||
      count > action.self.CopiesOf(wish->blueprint)) {
    return Code::CLAN_BLUEPRINT_INCORRECT_COUNT;
  }
  action.self.AddCopies(wish->blueprint, -count);
  receiver->AddCopies(wish->blueprint, count);
  given += count;
  wish->count += count;
  const int id = wish->id;
  action.accounts.Store({&action.self, receiver}, &action.clan);
  action.SendToRoom(clan::EvDonateBlueprint{action.EventAboutSelf(), id, count});
  return Code::NONE;
}

// --- searching

JSON_Clan Describe(Accounts& accounts, const Clan& clan) {
  JSON_Clan summary = clan.Summary();
  for (const Account* member : accounts.Members(clan)) {
    ++summary.mcnt;
    summary.tr += member->info.trop;
  }
  if (const Account* const founder = accounts.Find(clan.founder)) summary.fn = founder->info.un;
  return summary;
}

std::string ClanInfo(const Request& request) {
  Accounts& accounts = request.backend.accounts;
  const Account& self = request.Player();
  const Clan* const clan = accounts.FindClan(request.Number("cid"));
  if (!clan) return Refuse(Code::CLAN_ACCESS_DENIED);
  JSON_ClanExtended reply{.i = Describe(accounts, *clan)};
  for (const Account* member : accounts.Members(*clan)) {
    reply.m.push_back({.uid = member->Id(),
                       .mlvl = static_cast<int>(clan->RankOf(member->Id())),
                       .n = member->info.un,
                       .utr = member->info.trop,
                       .ul = member->info.lvl,
                       .cid = member->profile.cid,
                       .lid = member->profile.lid,
                       .mid1 = member->profile.mid1,
                       .mid2 = member->profile.mid2});
  }
  if (self.clan != clan->id) return ToJson(reply);
  for (const Clan::Applicant& applicant : clan->applicants) {
    const Account* const player = accounts.Find(applicant.user);
    if (!player) continue;
    const auto& info = player->info;
    reply.inv.push_back({.uid = applicant.user,
                         .iuid = applicant.user,
                         .d = static_cast<int>(applicant.time),
                         .n = info.un,
                         .tr = info.trop,
                         .l = info.lvl});
  }
  for (const Clan::Wish& wish : clan->wishes) {
    if (wish.count >= wish.most) continue;  // the member has received all copies
    const auto given = wish.donors.find(self.Id());
    reply.br.push_back({.i = wish.id,
                        .uid = wish.user,
                        .bid = wish.blueprint,
                        .c = wish.count,
                        .mc = wish.most,
                        .d = static_cast<int>(wish.time),
                        .uc = given == wish.donors.end() ? 0 : given->second});
  }
  reply.ui = JSON_UserInfo{.t = self.nextWish};
  return ToJson(reply);
}

// Replies with the clans that `isWanted` accepts. Those with the most trophies come first. If there are too many, the
// ones with the lowest `priorityOf` are left out.
std::string ListClans(const Request& request, const auto& isWanted, const auto& priorityOf) {
  Accounts& accounts = request.backend.accounts;
  JSON_ClansList reply;
  reply.result = true;
  for (const auto& [id, clan] : accounts.Clans()) {
    const JSON_Clan summary = Describe(accounts, clan);
    if (isWanted(summary)) reply.d.push_back(summary);
  }
  std::ranges::stable_sort(reply.d, std::ranges::greater(), &JSON_Clan::tr);
  if (reply.d.size() > kMaxListed) {
    std::ranges::stable_sort(reply.d, std::ranges::greater(), priorityOf);
    reply.d.resize(kMaxListed);
    std::ranges::stable_sort(reply.d, std::ranges::greater(), &JSON_Clan::tr);
  }
  return ToJson(reply);
}

std::string TopClans(const Request& request) {
  return ListClans(
      request, [](const JSON_Clan&) { return true; }, [](const JSON_Clan&) { return 0; });
}

bool Contains(const std::string& text, const std::string& lowerPart) {
  return ToLower(text).find(lowerPart) != std::string::npos;
}

std::string SearchClans(const Request& request) {
  const Account& self = request.Player();
  const std::string wanted = ToLower(request["val"]);
  const auto isWanted = [&](const JSON_Clan& clan) {
    const bool matchesText =
        wanted.empty() || Contains(clan.n, wanted) || Contains(clan.t, wanted) || ToText(clan.cid) == wanted;
    // a founder who has left always finds his clan, so that he can come back
    if (matchesText && clan.fid == self.Id()) return true;
    const int type = request.Has("type") ? request.Number("type") : static_cast<int>(ClanAccessType::Any);
    return matchesText && clan.tr >= request.Number("trop") &&
           (type == static_cast<int>(ClanAccessType::Any) || type == clan.a) &&
           (!request.Has("fs") || clan.mcnt < clan.macnt) &&
           (!request.Has("lvl") || clan.alvl <= request.Number("lvl"));
  };
  // The clans that the player can join come before others. His client can hide all others, but only after the limit.
  const auto priorityOf = [&](const JSON_Clan& clan) {
    const bool isExact = ToLower(clan.n) == wanted || ToLower(clan.t) == wanted || ToText(clan.cid) == wanted;
    if (isExact || clan.fid == self.Id()) return 2;
    const bool isOpen = clan.a != static_cast<int>(ClanAccessType::Disable) && clan.mcnt < clan.macnt;
    return isOpen && clan.alvl <= self.info.lvl && clan.atr <= self.info.trop ? 1 : 0;
  };
  return ListClans(request, isWanted, priorityOf);
}

std::string SearchPlayers(const Request& request) {
  JSON_FindUsers reply;
  reply.result = true;
  const std::string wanted = ToLower(request["v"]);
  for (const Account* player : request.backend.accounts.FindPlayers(wanted, kMaxListed)) {
    reply.names.push_back({.i = player->Id(),
                           .n = player->info.un,
                           .l = player->info.lvl,
                           .t = player->info.trop,
                           .pr = player->profile});
  }
  return ToJson(reply);
}

// --- the clan's room, and the game-logic server

std::string EnterClanRoom(const Request& request) {
  const Account& self = request.Player();
  if (self.clan == 0 || request.Number("cid") != self.clan) return Refuse(Code::CLAN_ACCESS_DENIED);
  return Reply(Code::NONE, request.backend.clans.ApproveEntry(self));
}

// Approves the player's current clan. His client passes the approval on to the game-logic server. It asks for this
// after each change of the clan, so from now on it knows of an exclusion.
std::string SetClan(const Request& request) {
  Account& self = request.Player();
  if (request.Number("cid") != self.clan) return Refuse(Code::CLAN_ACCESS_DENIED);
  if (std::exchange(self.excludedFrom, 0) != 0) request.backend.accounts.Store(self);
  return Approve(request, gamelogic::OperationCode::SetClan, {});
}

const Endpoints kClansEndpoints{
    {UrlType::CLAN_CREATE_URL, &Create},
    {UrlType::CLAN_JOIN_MEMBER_URL, &JoinOpenClan},
    {UrlType::CLAN_JOIN_FOUNDER_URL, &JoinAsFounder},
    {UrlType::CLAN_ADD_INVITE_URL, &AskToEnter},
    {UrlType::CLAN_REQUEST_APPROVE_URL, &Act<Accept>},
    {UrlType::CLAN_REQUEST_REJECT_URL, &Act<Decline>},
    {UrlType::CLAN_REMOVE_MEMBER_URL, &Act<Remove>},
    {UrlType::CLAN_LEAVE_URL, &LeaveClan},
    {UrlType::CLAN_CHANGE_MEMBER_ACCESS_LEVEL_URL, &Act<ChangeRank>},
    {UrlType::CLAN_CHANGE_ACCESS_URL, &Act<ChangeAccess>},
    {UrlType::CLAN_CHANGE_NAME_TAG_URL, &Act<ChangeNameAndTag>},
    {UrlType::CLAN_CHANGE_DESC_URL, &Act<ChangeDescription>},
    {UrlType::CLAN_CHANGE_LOGO_URL, &Act<ChangeLogo>},
    {UrlType::CLAN_UPGRADE_URL, &Act<Upgrade>},
    {UrlType::CLAN_REQUEST_BP_URL, &AskForCopies},
    {UrlType::CLAN_DONATE_BP_URL, &Act<GiveCopies>},
    {UrlType::CLAN_GET_CLAN_INFO_URL, &ClanInfo},
    {UrlType::CLAN_GET_LIST_URL, &TopClans},
    {UrlType::CLAN_SEARCH_URL, &SearchClans},
    {UrlType::SEARCH_PLAYER_URL, &SearchPlayers},
    {UrlType::CLAN_JOIN_ROOM_URL, &EnterClanRoom},
    {UrlType::CLAN_SEND_CHANGES_TO_GM_URL, &SetClan},
};

}  // namespace

}  // namespace backend::web
