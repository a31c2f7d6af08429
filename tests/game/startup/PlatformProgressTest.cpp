/*
 * Signs in a player with existing progress, starts the game and checks what the platform's game
 * service has been told. Progress takes two ways there: from the account at the start, and from
 * changes during the game.
 */
#include "engine/device/LocalServices.h"
#include "game/progression/achievements/AchievementManager.h"
#include "tests/game/backend/LocalBackendTest.h"

using namespace engine;

using PlatformProgress = LocalBackendTest;

TEST_F(PlatformProgress, ThePlatformHearsOfAchievementsTrophiesAndKills) {
  auto& service = GameService::Install(std::make_unique<LocalGameService>());
  service.achievements = {{"veteran_1", 0}, {"veteran_2", 0}, {"shopper", 0}};
  backend::Account& player = SignIn();
  // The player completed this achievement before the device had a game service.
  player.achievements = {{.i = 11, .v = 50, .c = true}};
  player.info.trop = 30;
  player.statistics = {{"k", 7}};
  StartGame();
  // The reports need some time after the start.
  FrameLoop::Run(1);
  EXPECT_EQ(service.achievements["veteran_1"], 100);
  EXPECT_EQ(service.achievements["veteran_2"], 0);
  // Completing achievement 12 sets "veteran_2" to 100, as 11 did for "veteran_1".
  AchievementManager::Instance().Update({{.ID = 12, .Value = 500, .Complete = true}});
  LocalUser::SetTrophies(35);
  FrameLoop::Run(1);
  EXPECT_EQ(service.achievements["veteran_2"], 100);
  // The score follows the change from 30 to 35 trophies.
  EXPECT_EQ(service.scores["board_cups"], 35);
  EXPECT_EQ(service.scores["board_kills"], 7);
}
