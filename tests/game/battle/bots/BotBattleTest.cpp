#include "tests/game/battle/bots/BotFight.h"

using namespace engine;
using testing::IsEmpty;

TEST_F(BotFight, NineBotsFindAndKillEachOther) {
  Begin(0);
  ASSERT_EQ(Bots().size(), 9u);
  Run(45);
  int kills = 0;
  for (const auto& bot : Bots()) {
    kills += ScoreOf(bot->BotPlayer()).Kills;
    EXPECT_EQ(ServersFight().Find(bot->BotPlayer().ActorID())->conduct.Fouls(), 0) << bot->ActiveBranch();
  }
  EXPECT_GE(kills, 4);
  EXPECT_THAT(Errors(), IsEmpty());
}
