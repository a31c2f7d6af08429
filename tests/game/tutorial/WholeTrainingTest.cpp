#include <gmock/gmock.h>

#include "engine/input/Devices.h"
#include "game/debug/TutorialAutoPlayer.h"
#include "game/startup/scenes/FirstLoadingMainManagerV2.h"
#include "game/tutorial/TutorialFlow.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/StartTutorialPromptPopupV2.h"
#include "tests/game/Support.h"
#include "tests/game/rooms/MultiplayerTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

// Plays both parts of the tutorial from the first start on. The parameter selects touch instead of mouse and keyboard.
struct WholeTraining : MultiplayerTest, testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(WithFingers, WholeTraining, testing::Bool());

TEST_P(WholeTraining, TakesANewcomerIntoHisFirstBattleAndIsOfferedNoMore) {
  Devices::UseMouseAsFinger(GetParam());  // also makes the game think that there is a touch screen
  Preferences::Open(":memory:");
  backend.accounts.beginning = backend::Account::kNewcomer;
  FirstLoadingMainManagerV2::OffersTutorial = true;
  LoggedLines log;

  CustomSceneManager::LoadScene(SceneNames::FirstLoadingPerfomance);
  TutorialAutoPlayer::Begin();
  std::vector<std::string> steps;
  const auto isOver = [&] {
    const std::string step = TutorialAutoPlayer::StepName();
    if (!step.empty() && (steps.empty() || steps.back() != step)) steps.push_back(step);
    return !TutorialAutoPlayer::Instance();
  };
  EXPECT_TRUE(FrameLoop::RunUntil(isOver, 240)) << testing::PrintToString(steps);
  EXPECT_THAT(steps, ElementsAre("OverlookTutorialStep", "PlayerMoveTutorialStep", "ShotWithMainWeaponTutorialStep",
                                 "ChangeWeaponTutorialStep", "GrenadeTutorialStep", "PlayerMoveTutorialStep_2",
                                 "LaunchRocketLauncherKillstreakTutorialStep", "ShotWithRocketLauncherTutorialStep",
                                 "ShowControlPopupStep", "OpenChestTutorialStepV2", "OpenEquipmentWindowStepV2",
                                 "OpenMainWeaponsWindowStepV2", "OpenWeaponUpgradePopupStepV2",
                                 "GoToEquipmentWindowStep", "FunctionalityStep", "EquipKillStreakStep"));
  EXPECT_THAT(log.Take(LogLevel::Error), IsEmpty());
  EXPECT_THAT(log.Take(LogLevel::Exception), IsEmpty());

  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "the next start");
  ASSERT_TRUE(FrameLoop::RunUntil(&CustomSceneManager::IsCurrentSceneIsMenu, 30));
  EXPECT_FALSE(TutorialFlow::IsTutorialActive);
}
