// Tests the file with the accounts when writing fails, for example because the disk is full.

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <filesystem>

#include "backend/Backend.h"
#include "backend/battle/AccountService.h"
#include "backend/progression/Progression.h"
#include "backend/rules/Catalogue.h"
#include "backend/rules/Chests.h"
#include "engine/base/Log.h"
#include "engine/base/TaskQueue.h"
#include "engine/base/Time.h"

using namespace engine;
using gamelogic::MainStat;

namespace {

class Storage : public testing::Test {
 protected:
  ~Storage() override { std::filesystem::remove_all(folder); }

  static HttpReply Register(backend::Backend& servers, const std::string& device) {
    return servers.web.Answer(Format("/{0}", WebUrls::Path(UrlType::REGISTER_URL)), "data[did]=" + device);
  }

  const std::string folder = Format("{0}accounts-{1}/", testing::TempDir(), getpid());
  const std::string file = folder + "accounts.db";
};

// No file can grow while this object exists.
class FullDisk {
 public:
  FullDisk() {
    std::signal(SIGXFSZ, SIG_IGN);
    Log::SetConsole(false);
    getrlimit(RLIMIT_FSIZE, &_usual);
    const rlimit none{0, _usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &none);
  }
  ~FullDisk() { setrlimit(RLIMIT_FSIZE, &_usual); }

 private:
  rlimit _usual{};
};

}  // namespace

TEST_F(Storage, ASecondGameCannotUseTheFile) {
  {
    backend::Backend first(file), second(file);
    EXPECT_EQ(first.accounts.Problem(), "");
    EXPECT_NE(second.accounts.Problem(), "");
    EXPECT_EQ(Register(first, "phone").status, 200);
    EXPECT_EQ(Register(second, "phone").status, 500);
  }
  EXPECT_TRUE(backend::Accounts(file).FindByDevice("phone"));
}

TEST_F(Storage, WhoeverCopiesTheOneFileHasAllAccounts) {
  const std::string copy = folder + "copy.db";
  backend::Accounts accounts(file);
  accounts.Create("Ann");
  accounts.Checkpoint();
  while (TaskQueue::IsBusy()) TaskQueue::RunPosted();
  std::filesystem::copy_file(file, copy);
  EXPECT_TRUE(backend::Accounts(copy).FindByName("Ann"));
}

TEST_F(Storage, AFileThatCannotBeOpenedMakesNobodyANewPlayer) {
  std::filesystem::create_directories(file);
  backend::Backend servers(file);
  EXPECT_NE(servers.accounts.Problem(), "");
  EXPECT_EQ(Register(servers, "phone").status, 500);
}

TEST_F(Storage, WhatAFullDiskDoesNotTakeHasNotHappened) {
  int before = 0;
  {
    backend::Backend servers(file);
    backend::Account& ann = servers.accounts.Create("Ann");
    before = ann.info.vcur;
    bool isSaved = true;
    int status = 0;
    {
      const FullDisk disk;
      isSaved = servers.gameLogic.Save(ann, {.MainStat = MainStat{.VCur = 50}});
      status = Register(servers, "phone").status;
    }
    EXPECT_FALSE(isSaved);
    EXPECT_EQ(status, 500);
    EXPECT_EQ(ann.info.vcur, before);
    servers.accounts.Create("Bob");
  }
  backend::Accounts accounts(file);
  EXPECT_EQ(accounts.FindByName("Ann")->info.vcur, before);
  EXPECT_TRUE(accounts.FindByName("Bob"));
  EXPECT_FALSE(accounts.FindByDevice("phone"));
}

TEST_F(Storage, AKillInTheMidstOfSavingLeavesAWholeProfile) {
  const auto start = backend::Accounts(file).Create("Ann").info;
  const int id = start.u_id;
  int battles = 0;
  for (int round = 0; round < 20; ++round) {
    int hasSaved[2];
    ASSERT_EQ(pipe(hasSaved), 0);
    const pid_t game = fork();
    if (game == 0) {
      alarm(10);
      backend::Backend servers(file);
      const auto save = [&] {
        return servers.gameLogic.Save(*servers.accounts.Find(id), {.MainStat = MainStat{.Exp = 1, .VCur = 1}});
      };
      if (save() && write(hasSaved[1], "!", 1) == 1) {
        while (save()) {
        }
      }
      _exit(1);
    }
    close(hasSaved[1]);
    char sign = 0;
    EXPECT_EQ(read(hasSaved[0], &sign, 1), 1);
    close(hasSaved[0]);
    usleep(round * 173);
    kill(game, SIGKILL);
    waitpid(game, nullptr, 0);

    backend::Accounts accounts(file);
    const backend::Account* const ann = accounts.Find(id);
    ASSERT_TRUE(ann) << accounts.Problem();
    EXPECT_GT(ann->info.exp.cur - start.exp.cur, battles);
    battles = ann->info.exp.cur - start.exp.cur;
    EXPECT_EQ(ann->info.vcur, start.vcur + battles);
    EXPECT_EQ(ann->kits, backend::Account::New(1, "").kits);
  }
}

TEST_F(Storage, AWearThatNowBelongsElsewhereIsWornThere) {
  constexpr int kPack = 701, kWasOnTheBack = 6, kNow = 7;
  {
    backend::Accounts accounts(file);
    backend::Account& ann = accounts.Create("Ann");
    ann.kits[1].wears[kWasOnTheBack] = kPack;
    accounts.Store(ann);
  }
  std::vector<int> wears = backend::Account::New(1, "").kits[1].wears;
  wears[kNow] = kPack;
  EXPECT_EQ(backend::Accounts(file).FindByName("Ann")->kits[1].wears, wears);
}

TEST_F(Storage, AnEarlierPlayerGetsTheCardsOfNewOnes) {
  {
    backend::Accounts accounts(file);
    backend::Account& ann = accounts.Create("Ann");
    ann.inventory.cd.resize(1);
    accounts.Store(ann);
  }
  backend::Accounts accounts(file);
  for (const int card : {1, 2, 3}) EXPECT_TRUE(accounts.FindByName("Ann")->Owns(CCItemType::CARD, card)) << card;
}

TEST_F(Storage, ABoosterInASlotThatIsNoLongerUsedMakesWayForTheMedkit) {
  constexpr int kMedkit = 1, kFieldKit = 2;
  {
    backend::Accounts accounts(file);
    backend::Account& ann = accounts.Create("Ann");
    ann.kits[1].boosters = {kMedkit, kFieldKit};
    ann.kits[2].boosters = {0, kFieldKit};
    accounts.Store(ann);
    backend::Account& bea = accounts.Create("Bea");
    bea.inventory.bo = {{.id = kMedkit, .cnt = 0}, {.id = kFieldKit, .cnt = 5}};
    bea.kits[1].boosters = {kMedkit, kFieldKit};
    accounts.Store(bea);
  }
  backend::Accounts accounts(file);
  const std::map<int, Loadout>& kits = accounts.FindByName("Ann")->kits;
  EXPECT_EQ(kits.at(1).boosters, (std::vector{kMedkit, 0}));
  EXPECT_EQ(kits.at(2).boosters, (std::vector{kFieldKit, 0}));
  EXPECT_EQ(accounts.FindByName("Bea")->kits.at(1).boosters, (std::vector{kFieldKit, 0})) << "no medkit is left";
}

TEST_F(Storage, AClockThatWasAheadMakesNobodyWaitForAYear) {
  constexpr int64_t kDay = 86'400, kToday = 20'000 * kDay, kAhead = 365 * kDay;
  const ChestType chest = backend::FreeChests().at(0);
  const Json upgrade = *std::ranges::find_if(backend::ItemRecords(CRCType::KILLSTREAK_UPGRADES),
                                             [](const Json& each) { return each["tm"].Int() > 0; });
  const int minutes = upgrade["tm"].Int();
  const Json event = backend::ItemRecords(CRCType::GAME_EVENT_GROUP_CIRCULAR).at(0);
  const int eventSeconds = event["d"].Int();
  Time::UseManualClock((kToday + kAhead) * 1000);
  {
    backend::Accounts accounts(file);
    backend::Account& ann = accounts.Create("Ann");
    ann.inventory.ch = {{.opTime = backend::NextFreeTime(chest), .cT = static_cast<uint32_t>(chest)}};
    ann.inventory.ks = {{.id = upgrade["sid"].Int(),
                         .u_id = upgrade["u_id"].Int(),
                         .u_eD = static_cast<int>(kToday + kAhead + minutes * 60)}};
    ann.seasons = {{.sid = backend::kDailyBonus, .s = 2, .d = ToText(kToday + kAhead + kDay)}};
    ann.circularEvents = {{.group = event["i"].Int(), .ends = kToday + kAhead + eventSeconds}};
    accounts.Store(ann);
  }
  Time::UseManualClock(kToday * 1000);
  backend::Accounts accounts(file);
  const backend::Account& ann = *accounts.FindByName("Ann");
  EXPECT_EQ(ann.inventory.ch.at(0).opTime, backend::NextFreeTime(chest));
  EXPECT_EQ(ann.inventory.ks.at(0).u_eD, kToday + minutes * 60);
  EXPECT_EQ(ann.seasons.at(0).d, ToText(kToday + kDay));
  EXPECT_EQ(ann.circularEvents.at(0).ends, kToday + eventSeconds);
}

TEST_F(Storage, AnAccountThatCannotBeReadIsNotWrittenOver) {
  const int id = backend::Accounts(file).Create("Ann").Id();
  SettingsFile damaged;
  ASSERT_TRUE(damaged.Open(file));
  damaged.Set(Format("account.{0}", id), std::string("{\"info\":"));
  ASSERT_TRUE(damaged.Save());
  damaged.Close();
  EXPECT_NE(backend::Accounts(file).Create("Bea").Id(), id);
}

TEST_F(Storage, MembersOfADamagedClanOrFounderAreNotStuck) {
  int ann = 0, bears = 0, wolves = 0;
  {
    backend::Accounts accounts(file);
    backend::Account &founder = accounts.Create("Ann"), &bob = accounts.Create("Bob"), &cid = accounts.Create("Cid");
    ann = founder.Id();
    bob.clan = bears = accounts.CreateClan("Bears", "BRS", founder).id;
    wolves = accounts.CreateClan("Wolves", "WLV", cid).id;
    accounts.Store(bob);
  }
  const auto change = [this](const std::string& key, const char* text) {
    SettingsFile stored;
    ASSERT_TRUE(stored.Open(file));
    text ? stored.Set(key, std::string(text)) : stored.Delete(key);
    ASSERT_TRUE(stored.Save());
    stored.Close();
  };
  change(Format("account.{0}", ann), "{\"info\":");
  change(Format("clan.{0}", wolves), "{\"id\":");
  {
    backend::Backend servers(file);
    backend::Accounts& accounts = servers.accounts;
    ASSERT_TRUE(accounts.FindClan(bears));
    EXPECT_EQ(accounts.FindClan(bears)->founder, ann) << "her record may be repaired";
    ASSERT_FALSE(accounts.FindClan(wolves));
    backend::Account& cid = *accounts.FindByName("Cid");
    cid.info.lvl = 10;
    servers.web.Answer(Format("/clan/joinm/&cid={0}&ccid={1}&cckey={2}", bears, cid.Id(), accounts.OpenSession(cid)),
                       "");
    EXPECT_EQ(cid.clan, bears);
  }
  change(Format("account.{0}", ann), nullptr);
  backend::Accounts accounts(file);
  ASSERT_TRUE(accounts.FindClan(bears));
  EXPECT_TRUE(accounts.Find(accounts.FindClan(bears)->founder));
}

TEST_F(Storage, ABattleIsPaidOnceAcrossAFullDiskARepetitionAndARestart) {
  Time::UseManualClock();
  struct Servers {
    explicit Servers(const std::string& file) : accounts(file) {}
    backend::Accounts accounts;
    backend::GameLogic gameLogic{accounts};
    backend::AccountService accountService{accounts, gameLogic, "secret"};
    const std::string address = accountService.ServeInProcess();
  };
  std::optional<Servers> servers(file);
  const int ann = servers->accounts.Create("Ann").Id(), before = servers->accounts.Find(ann)->info.vcur;
  backend::AccountClient battles(servers->address, "secret");
  const auto gainAfterAWhile = [&] {
    for (int step = 0; step < 120; ++step, Time::AdvanceReal(0.1)) battles.Service();
    return servers->accounts.Find(ann)->info.vcur - before;
  };

  const auto report = backend::BattleReport::New(ann, {.MainStat = MainStat{.VCur = 70}});
  int gainWhileFull = 0;
  {
    const FullDisk disk;
    battles.Report(report);
    gainWhileFull = gainAfterAWhile();
  }
  EXPECT_EQ(gainWhileFull, 0);
  EXPECT_EQ(gainAfterAWhile(), 70);

  servers.reset();
  battles.Report(report);
  battles.Report(backend::BattleReport::New(ann, {.MainStat = MainStat{.VCur = 5}}));
  servers.emplace(file);
  EXPECT_EQ(gainAfterAWhile(), 75);
}

TEST_F(Storage, WhatABattleHadEarnedWhenItsServerDiedIsPaidOnce) {
  int ann = 0, before = 0;
  const auto soFar = [&](int credits) {
    return backend::BattleReport::New(ann, {.MainStat = MainStat{.VCur = credits}});
  };
  backend::BattleReport first, second;
  {
    backend::Backend servers(file);
    ann = servers.accounts.Create("Ann").Id();
    before = servers.accounts.Find(ann)->info.vcur;
    first = soFar(10), second = soFar(7);
    backend::SaveInterimReport(first, servers.accounts, servers.gameLogic);
    first.changes.MainStat->VCur = 30;
    backend::SaveInterimReport(first, servers.accounts, servers.gameLogic);
    EXPECT_EQ(servers.accounts.Find(ann)->info.vcur, before);
    backend::SaveInterimReport(second, servers.accounts, servers.gameLogic);
    EXPECT_EQ(servers.accounts.Find(ann)->info.vcur, before + 30) << "the battle before has ended";
  }
  backend::Backend servers(file);
  EXPECT_EQ(servers.accounts.Find(ann)->info.vcur, before + 37);
  for (const auto& late : {first, second}) EXPECT_TRUE(backend::ApplyReport(late, servers.accounts, servers.gameLogic));
  backend::ApplyInterimReports(servers.accounts, servers.gameLogic);
  EXPECT_EQ(servers.accounts.Find(ann)->info.vcur, before + 37);
}
