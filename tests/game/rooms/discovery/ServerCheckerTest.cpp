/*
 * Checks the search for battle servers that take players, and the measurement of a ping over
 * several addresses. The search runs against local servers whose delays and faults are set before
 * it starts. A manual clock makes its length measurable to a tenth of a second. The ping is tested
 * apart from it, on a network that answers from a script.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "engine/scene/Scenes.h"
#include "game/rooms/discovery/Ping.h"
#include "game/rooms/discovery/ServerCheckerHelper.h"
#include "tests/game/battle/BattleServers.h"

using namespace engine;
using testing::ElementsAre;

namespace {

struct Answers {
  Object owner;
  std::vector<std::vector<int>> ids;
  double after = 0;  // seconds from the start of the check to its result

  // Runs for 9 s, longer than the 7 s of the slowest check here, so a second result would also be
  // recorded and noticed.
  void Ask() {
    const double start = Time::RealSinceStart();
    ServerCheckerHelper::Init().OnComplete.Add(&owner, [this, start](const BaseServersConfig::List& servers) {
      after = Time::RealSinceStart() - start;
      ids.emplace_back();
      for (const ServerConfigPtr& server : servers) ids.back().push_back(server->ID);
    });
    FrameLoop::Run(9);
  }
};

}  // namespace

TEST(ServerChecker, ListsTheServersThatTakePlayersFastestFirst) {
  Time::UseManualClock();
  const auto servers = ListBattleServers(5);
  servers[0]->Faults().delay = 0.08;
  servers[1]->Faults().delay = 0.04;
  servers[1]->lostQuestions = 1;
  servers[2]->Faults().delay = 0.12;
  servers[3]->isAvailable = false;
  servers[4]->isSilent = true;
  Answers answers;
  answers.Ask();
  // The IDs are the index + 1. Server 2 leads with its delay of 0.04 s although one question to it
  // is lost, so the repetition does not count against it.
  EXPECT_THAT(answers.ids, ElementsAre(ElementsAre(2, 1, 3)));
  EXPECT_NEAR(answers.after, 2, 0.1);
  EXPECT_EQ(Scenes::FindComponent<ServerCheckerHelper>(), nullptr);
  for (const auto& server : servers) {
    server->Service();
    EXPECT_TRUE(server->Clients("PING").empty());
  }

  // If no server is available, the result contains all servers, beginning with those that have replied.
  for (const auto& server : servers) server->isSilent = true;
  servers[1]->Stop();
  // Server 3 replies but takes no players, which puts it before the silent and stopped ones. Those
  // keep the order of the list.
  servers[2]->isSilent = servers[2]->isAvailable = false;
  answers.ids.clear();
  answers.Ask();
  EXPECT_THAT(answers.ids, ElementsAre(ElementsAre(3, 1, 2, 4, 5)));
}

TEST(ServerChecker, WithoutServersAnswersInTheEnd) {
  Time::UseManualClock();
  ListBattleServers(0);
  Answers answers;
  answers.Ask();
  // This expects one empty result, not the absence of a result.
  EXPECT_THAT(answers.ids, ElementsAre(ElementsAre()));
  EXPECT_NEAR(answers.after, 7, 0.1);
}

TEST(Ping, TakesTheFastestAnswer) {
  struct ScriptedPing : engine::PingRequest {
    int milliseconds;
    explicit ScriptedPing(int milliseconds) : milliseconds(milliseconds) {}
    bool IsDone() override { return milliseconds >= 0; }
    int Milliseconds() const override { return milliseconds; }
  };
  struct ScriptedNetwork : Network {
    std::unique_ptr<engine::PingRequest> StartPing(const std::string& ipv4) const override {
      return std::make_unique<ScriptedPing>(std::stoi(ipv4));
    }
  };
  Network::Install(std::make_unique<ScriptedNetwork>());
  ::Ping ping({"-1", "80", "40"});
  // One answer is enough, though the first address stays silent. A ping without addresses is also
  // done at once, since no answer could ever end it.
  EXPECT_TRUE(ping.IsDone());
  EXPECT_EQ(ping.Time(), 40);
  ::Ping silent({"-1"});
  EXPECT_FALSE(silent.IsDone());
  EXPECT_EQ(silent.Time(), -1);
  ::Ping nobody({});
  EXPECT_TRUE(nobody.IsDone());
  EXPECT_EQ(nobody.Time(), -1);
  Network::Remove();
}
