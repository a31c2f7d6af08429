#include <gmock/gmock.h>

#include <algorithm>

#include "backend/Backend.h"
#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/web/Http.h"

using namespace engine;
using Code = ErrorInfo::CODE;
using Rank = MemberAccessLevel;

namespace {

// The web server's clans, without a client.
class Clans : public testing::Test {
 protected:
  static constexpr int kLevel = 10, kBlueprint = 110;

  Clans() { Time::UseManualClock(); }

  backend::Account& Player(const std::string& name) {
    backend::Account& player = backend.accounts.Create(name);
    player.info.lvl = kLevel;
    player.info.vcur = 1'000'000;
    player.info.rcur = 1'000;
    keys[player.Id()] = backend.accounts.OpenSession(player);
    return player;
  }
  Json Ask(const backend::Account& player, const std::string& what, const std::string& form = {}) {
    const std::string target = Format("/clan/{0}&ccid={1}&cckey={2}", what, player.Id(), keys.at(player.Id()));
    return Json::Parse(backend.web.Answer(target, form).body);
  }
  Code CodeOf(const Json& reply) {
    return reply["result"].Bool() ? Code::NONE : static_cast<Code>(reply["code"].Int());
  }

  static std::string Form(const std::string& name, const std::string& tag) {
    return Format("&data[name]={0}&data[tag]={1}&data[desc]=Somewhere to meet", name, tag);
  }
  backend::Clan& Found(backend::Account& founder) {
    return *backend.accounts.FindClan(Ask(founder, "create/", Form("Bears", "BRS"))["id"].Int());
  }

  backend::Backend backend;
  std::map<int, std::string> keys;
};

}  // namespace

TEST_F(Clans, IsFoundedOnceWithANameOfItsOwn) {
  backend::Account& ann = Player("Ann");
  backend::Account& bob = Player("Bob");
  const struct {
    std::string name, tag;
    Code refusal;
  } kNames[] = {{"Be", "BRS", Code::CLAN_NAME_LENGTH},     {"A name far too long", "BRS", Code::CLAN_NAME_LENGTH},
                {"Bears.", "BRS", Code::CLAN_NAME},        {"   ", "BRS", Code::CLAN_NAME},
                {"Bears", "BEARS", Code::CLAN_TAG_LENGTH}, {"Bears", "B S", Code::CLAN_TAG}};
  for (const auto& [name, tag, refusal] : kNames) {
    EXPECT_EQ(CodeOf(Ask(ann, "create/", Form(name, tag))), refusal) << name << " " << tag;
  }
  EXPECT_EQ(ann.info.vcur, 1'000'000);

  const backend::Clan& clan = Found(ann);
  EXPECT_EQ(ann.clan, clan.id);
  EXPECT_LT(ann.info.vcur, 1'000'000);
  EXPECT_EQ(CodeOf(Ask(ann, "create/", Form("Wolves", "WLV"))), Code::CLAN_ALREADY_IN_CLAN);
  EXPECT_EQ(CodeOf(Ask(bob, "create/", Form("bears", "WLV"))), Code::CLAN_NAME_ALREADY_EXIST);
  EXPECT_EQ(CodeOf(Ask(bob, "create/", Form("Wolves", "brs"))), Code::CLAN_TAG_ALREADY_EXIST);
  EXPECT_EQ(CodeOf(Ask(bob, "create/", Form("Be\u0430rs", "WLV"))), Code::CLAN_NAME_ALREADY_EXIST) << "Cyrillic";

  // A founder who has left may return as founder, but cannot found another clan.
  const std::string own = Format("&cid={0}", clan.id);
  EXPECT_EQ(CodeOf(Ask(ann, "leave/" + own)), Code::NONE);
  EXPECT_EQ(CodeOf(Ask(ann, "create/", Form("Wolves", "WLV"))), Code::CLAN_ALREADY_CREATE_CLAN);
  EXPECT_EQ(CodeOf(Ask(bob, "joinf/" + own)), Code::CLAN_ACCESS_DENIED);
  EXPECT_EQ(CodeOf(Ask(ann, "joinf/" + own)), Code::NONE);
  EXPECT_EQ(clan.RankOf(ann.Id()), Rank::Owner);
}

// Members of each rank request every action, on a user and on an admin. Nobody may do anything in a clan to which he
// does not belong.
TEST_F(Clans, HoldsEachRankToItsRights) {
  backend::Account& owner = Player("Owner");
  backend::Clan& clan = Found(owner);
  backend::Account& stranger = Player("Stranger");
  std::map<Rank, backend::Account*> members{{Rank::Owner, &owner}};
  for (const Rank rank : {Rank::User, Rank::Moder, Rank::Admin}) {
    members[rank] = &Player(EnumText(rank));
  }
  const auto restore = [&] {
    for (const auto& [rank, member] : members) {
      member->clan = clan.id;
      if (rank != Rank::Owner) clan.ranks[member->Id()] = static_cast<int>(rank);
    }
    clan.applicants = {{stranger.Id(), 0}};
    stranger.clan = 0;
  };
  const std::string user = Format("&uid={0}", members[Rank::User]->Id()),
                    admin = Format("&uid={0}", members[Rank::Admin]->Id()),
                    applicant = Format("&uid={0}", stranger.Id());
  const struct {
    std::string action, form;
    Rank lowest;  // the lowest rank with this right; None: nobody has it
  } kDeeds[] = {{"accept/" + applicant, "", Rank::Moder},
                {"decline/" + applicant, "", Rank::Moder},
                {"remove/" + user, "", Rank::Admin},
                {"remove/" + admin, "", Rank::Owner},
                {"cmaccess/&mlvl=3" + user, "", Rank::Admin},
                {"cmaccess/&mlvl=4" + user, "", Rank::Owner},
                {"cmaccess/&mlvl=5" + user, "", Rank::None},
                {"cmaccess/&mlvl=6" + user, "", Rank::None},
                {"cmaccess/&mlvl=1" + user, "", Rank::None},
                {"caccess/&type=1&lvl=5&trop=100", "", Rank::Owner},
                {"caccess/&type=-1&lvl=5&trop=100", "", Rank::None},
                {"cdesc/", "&data[desc]=Another description", Rank::Admin},
                {"cnamtag/", Form("Wolves", "WLV"), Rank::Admin},
                {"clog/&lid=2", "", Rank::Admin},
                {"clog/&lid=8", "", Rank::None}};  // this logo requires a higher clan level
  for (const auto& [action, form, lowest] : kDeeds) {
    for (const auto& [rank, member] : members) {
      restore();
      const std::string before = ToJson(clan);
      const bool isAllowed = lowest != Rank::None && rank >= lowest;
      const std::string who = action + " by " + EnumText(rank);
      EXPECT_EQ(CodeOf(Ask(*member, action + "&cid=999", form)), Code::CLAN_ACCESS_DENIED) << who;
      EXPECT_EQ(CodeOf(Ask(*member, action + Format("&cid={0}", clan.id), form)),
                isAllowed ? Code::NONE : Code::CLAN_ACCESS_DENIED)
          << who;
      if (!isAllowed) EXPECT_EQ(ToJson(clan), before) << who;
    }
    restore();
    EXPECT_EQ(CodeOf(Ask(stranger, action + Format("&cid={0}", clan.id), form)), Code::CLAN_ACCESS_DENIED) << action;
  }
}

// Clients repeat requests whose reply was lost.
TEST_F(Clans, AgreesToARepeatedRequestAndTakesNothingTwice) {
  backend::Account& ann = Player("Ann");
  backend::Account& bob = Player("Bob");
  backend::Clan& clan = Found(ann);
  const std::string own = Format("&cid={0}", clan.id), wish = Format("rbp/&bid={0}{1}", kBlueprint, own);
  int credits = ann.info.vcur;
  EXPECT_EQ(&Found(ann), &clan);
  EXPECT_EQ(ann.info.vcur, credits);
  EXPECT_EQ(CodeOf(Ask(ann, "cnamtag/" + own, Form("Wolves", "WLV"))), Code::NONE);
  credits = ann.info.vcur;
  EXPECT_EQ(CodeOf(Ask(ann, "cnamtag/" + own, Form("Wolves", "WLV"))), Code::NONE);
  EXPECT_EQ(ann.info.vcur, credits);

  bob.AddCopies(kBlueprint, 1);
  for (int time = 0; time < 2; ++time) EXPECT_FALSE(Ask(bob, "joinm/" + own)["req"].Text().empty());
  for (int time = 0; time < 2; ++time) EXPECT_EQ(Ask(bob, wish)["id"].Int(), clan.lastWish);
  EXPECT_EQ(clan.lastWish, 1);
  for (int time = 0; time < 2; ++time) EXPECT_EQ(CodeOf(Ask(bob, "leave/" + own)), Code::NONE);

  clan.applicants = {{bob.Id(), 0}};
  for (const char* deed : {"accept", "accept", "remove", "remove", "decline"}) {
    EXPECT_EQ(CodeOf(Ask(ann, Format("{0}/&uid={1}{2}", deed, bob.Id(), own))), Code::NONE) << deed;
  }
}

TEST_F(Clans, ShowAnExclusionInTheProfileUntilTheClientKnows) {
  backend::Account& ann = Player("Ann");
  backend::Account& bob = Player("Bob");
  const std::string own = Format("&cid={0}", Found(ann).id);
  const auto formerClan = [&] {
    const std::string target = Format("/pl/i/&ccid={0}&cckey={1}", bob.Id(), keys.at(bob.Id()));
    return Json::Parse(backend.web.Answer(target, "").body)["cl"]["n"].Text();
  };
  ASSERT_EQ(CodeOf(Ask(bob, "joinm/" + own)), Code::NONE);
  ASSERT_EQ(CodeOf(Ask(bob, "leave/" + own)), Code::NONE);
  EXPECT_EQ(formerClan(), "") << "he has left by himself, perhaps on another device";
  ASSERT_EQ(CodeOf(Ask(bob, "joinm/" + own)), Code::NONE);
  ASSERT_EQ(CodeOf(Ask(ann, Format("remove/&uid={0}{1}", bob.Id(), own))), Code::NONE);
  for (int time = 0; time < 2; ++time) EXPECT_EQ(formerClan(), "Bears");
  ASSERT_EQ(CodeOf(Ask(bob, "gmreqsc/&cid=0")), Code::NONE);
  EXPECT_EQ(formerClan(), "");
}

TEST_F(Clans, TakesInWhoMayEnter) {
  backend::Account& ann = Player("Ann");
  backend::Clan& clan = Found(ann);
  backend::Account& bob = Player("Bob");
  const std::string own = Format("&cid={0}", clan.id);
  const auto enter = [&](ClanAccessType type) {
    clan.access = static_cast<int>(type);
    return CodeOf(Ask(bob, "joinm/" + own));
  };
  EXPECT_EQ(enter(ClanAccessType::Disable), Code::CLAN_ACCESS_DISABLE);
  EXPECT_EQ(enter(ClanAccessType::ByInvite), Code::CLAN_ACCESS_ONLY_INVITE);
  clan.minLevel = kLevel + 1;
  EXPECT_EQ(enter(ClanAccessType::Open), Code::CLAN_USER_LVL_IS_TOO_LOW);
  clan.minLevel = 0;
  clan.minTrophies = bob.info.trop + 1;
  EXPECT_EQ(enter(ClanAccessType::Open), Code::CLAN_USER_TROPHY_LESS);
  clan.minTrophies = 0;
  EXPECT_EQ(enter(ClanAccessType::Open), Code::NONE);
  EXPECT_EQ(clan.RankOf(bob.Id()), Rank::User);
  for (int i = 0; std::ssize(backend.accounts.Members(clan)) < clan.MaxMembers(); ++i) {
    Player(Format("Member{0}", i)).clan = clan.id;
  }
  EXPECT_EQ(CodeOf(Ask(Player("Late"), "joinm/" + own)), Code::CLAN_MEMBER_MAX_COUNT);
}

// All members are notified of each newcomer.
TEST_F(Clans, NobodyJoinsThemAgainAndAgain) {
  const std::string own = Format("&cid={0}", Found(Player("Ann")).id);
  const backend::Account& bob = Player("Bob");
  int joined = 0;
  for (int time = 0; time < 20; ++time) {
    joined += CodeOf(Ask(bob, "joinm/" + own)) == Code::NONE;
    Ask(bob, "leave/" + own);
  }
  EXPECT_EQ(joined, 10);
  Time::AdvanceReal(15);
  EXPECT_EQ(CodeOf(Ask(bob, "joinm/" + own)), Code::NONE);
}

TEST_F(Clans, ThatNeverAnswerDoNotKeepAnApplicantFromOthers) {
  std::vector<int> clans;
  for (const std::string name : {"Bears", "Wolves", "Foxes", "Hawks", "Otters", "Badgers"}) {
    backend::Clan& clan = backend.accounts.CreateClan(name, name.substr(0, 3), Player("Founder of " + name), "");
    clan.access = static_cast<int>(ClanAccessType::ByInvite);
    clans.push_back(clan.id);
  }
  const int last = clans.back();
  clans.pop_back();
  const backend::Account& bob = Player("Bob");
  const auto apply = [&](int clan) { return CodeOf(Ask(bob, Format("addinvite/&cid={0}", clan))); };
  for (const int clan : clans) EXPECT_EQ(apply(clan), Code::NONE);
  EXPECT_EQ(apply(last), Code::CLAN_ACCESS_DENIED) << "too many at once";
  Time::AdvanceReal(24 * 3600.0);
  EXPECT_EQ(apply(last), Code::NONE);
}

TEST_F(Clans, HidesNoPlayerFromTheSearchForHisNameBehindThoseWhoseNamesContainIt) {
  const backend::Account& ann = Player("Ann");
  for (int i = 0; i < 60; ++i) backend.accounts.Create(Format("Wolf{0}", i));
  backend.accounts.Create("Wolf");
  const std::string target = Format("/account/searcname/&ccid={0}&cckey={1}", ann.Id(), keys.at(ann.Id()));
  const Json reply = Json::Parse(backend.web.Answer(target, "&v=wolf").body);
  ASSERT_EQ(reply["names"].Items().size(), 50u);
  EXPECT_EQ(reply["names"].Items().front()["n"].Text(), "Wolf");
}

TEST_F(Clans, ThatAPlayerMeansOrCanJoinAreFoundAmongAnyNumberOfBetterOnes) {
  const auto found = [&](const std::string& name, const std::string& tag, int trophies) -> backend::Clan& {
    backend::Account& founder = Player("Founder of " + name);
    founder.info.trop = trophies;
    backend::Clan& clan = backend.accounts.CreateClan(name, tag, founder, "");
    clan.access = static_cast<int>(ClanAccessType::Open);
    clan.minTrophies = trophies;
    return clan;
  };
  for (int i = 0; i < 60; ++i) found(Format("Bears{0}", i), Format("B{0}", i), 1000);
  found("Bears", "BRS", 500);
  found("Foxes", "FOX", 0);
  const backend::Account& bob = Player("Bob");
  const auto isListed = [&](const std::string& form, const std::string& name) {
    const Json reply = Ask(bob, "src/", form);
    EXPECT_EQ(reply["d"].Items().size(), 50u);
    return std::ranges::any_of(reply["d"].Items(), [&](const Json& clan) { return clan["n"].Text() == name; });
  };
  EXPECT_TRUE(isListed("&val=bears", "Bears"));
  EXPECT_TRUE(isListed("", "Foxes"));
}

TEST_F(Clans, SharesBlueprintsWithoutMakingAny) {
  backend::Account& ann = Player("Ann");
  backend::Clan& clan = Found(ann);
  backend::Account& bob = Player("Bob");
  const std::string own = Format("&cid={0}", clan.id);
  ASSERT_EQ(CodeOf(Ask(bob, "joinm/" + own)), Code::NONE);
  const auto ask = [&] { return CodeOf(Ask(bob, Format("rbp/&bid={0}", kBlueprint) + own)); };
  EXPECT_EQ(ask(), Code::INVENTORY_ITEM_NOT_FOUND);  // Bob owns no copies of this blueprint
  ann.AddCopies(kBlueprint, 5);
  bob.AddCopies(kBlueprint, 1);
  EXPECT_EQ(ask(), Code::NONE);
  // Leaving the clan does not shorten the waiting time between two requests for blueprints.
  Ask(bob, "leave/" + own);
  Ask(bob, "joinm/" + own);
  EXPECT_EQ(ask(), Code::CLAN_BLUEPRINT_REQUEST_TIMEOUT);
  bob.nextWish = 0;
  EXPECT_EQ(ask(), Code::NONE);

  const auto give = [&](const backend::Account& donor, int count) {
    return CodeOf(Ask(donor, Format("dbp/&rid={0}&cnt={1}&uid={2}", clan.wishes.at(0).id, count, ann.Id()) + own));
  };
  EXPECT_EQ(give(bob, 1), Code::CLAN_ACCESS_DENIED);  // members cannot donate to themselves
  for (const int count : {0, -1, 3}) EXPECT_EQ(give(ann, count), Code::CLAN_BLUEPRINT_INCORRECT_COUNT) << count;
  EXPECT_EQ(give(ann, 2), Code::NONE);
  EXPECT_EQ(give(ann, 1), Code::CLAN_BLUEPRINT_INCORRECT_COUNT);  // the maximum for each donor is two
  EXPECT_EQ(ann.CopiesOf(kBlueprint), 3);
  EXPECT_EQ(bob.CopiesOf(kBlueprint), 3);
}
