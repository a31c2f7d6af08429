#include "game/assets/audio/SoundManager.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/core/config/OptionsManager.h"
#include "game/rooms/loading/LoadingBattleWindowV2.h"
#include "tests/game/ui/menu/MenuTest.h"

using namespace engine;

namespace {

struct Atmosphere : MenuTest {
  static bool IsMusicPlaying() {
    FrameLoop::Run(1);
    return SoundManager::Instance().UIMusicSource()->IsPlaying();
  }
  static bool AwaitLobby() {
    return FrameLoop::RunUntil([] { return Active() == WindowType::Lobby; });
  }
};

}  // namespace

TEST_F(Atmosphere, TheMusicLastsThroughASearchEndsWithTheMapAndComesBack) {
  Start();
  EXPECT_TRUE(IsMusicPlaying());
  Click("Battle");
  ASSERT_TRUE(FrameLoop::RunUntil(&Scenes::FindComponent<LoadingBattleWindowV2>, 2));
  EXPECT_TRUE(SoundManager::Instance().UIMusicSource()->IsPlaying());
  Scenes::FindComponent<LoadingBattleWindowV2>()->OnCancelSearchBtnClicked();
  ASSERT_TRUE(AwaitLobby());
  EXPECT_TRUE(IsMusicPlaying());

  Click("Battle");
  ASSERT_TRUE(FrameLoop::RunUntil([] { return BattleServerConnectionController::Instance().Battle(); }, 90, 0.1f));
  EXPECT_FALSE(IsMusicPlaying());
  BattleServerConnectionController::Instance().LeaveRoomByUser();
  ASSERT_TRUE(AwaitLobby());
  EXPECT_TRUE(IsMusicPlaying());
}

TEST_F(Atmosphere, TheTownIsForTheTwoHigherQualities) {
  Start();
  for (const int quality : {1, 2, 0, 3}) {
    OptionsManager::QualityLevelIndex.Set(quality);
    EXPECT_EQ(Scenes::FindObject("Town") != nullptr, quality >= 2) << quality;
  }
}
