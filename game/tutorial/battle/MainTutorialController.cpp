#include "game/tutorial/battle/MainTutorialController.h"

#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/core/SceneNames.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/uikit/GlobalUIFaderV2.h"

using namespace engine;

[[maybe_unused]] static const Subscription hearsTutorialWanted = TutorialFlow::OnBattleTutorialWanted.Add(
    [](bool isMenuNext) { MainTutorialController::Instance().StartTutorial(isMenuNext); });

void MainTutorialController::StartTutorial(bool startMenuTutorAfterGameTutor) {
  if (IsTutorialActive) return Log::Error("[MainTutorialController.StartTutorial] Tutorial is already active!");
  SkipTutorial(startMenuTutorAfterGameTutor, "Missing BattleTutorialController");
}

void MainTutorialController::SkipTutorial(bool startMenuTutorAfterGameTutor, const std::string& reason) {
  if (GlobalUIFaderV2::Instance().Value() > 0.5f) GlobalUIFaderV2::Instance().Unfade();
  Log::Error("[MainTutorialController] Tutorial skipped: {0}", reason);
  StartMenuTutorOnMenuLoading = startMenuTutorAfterGameTutor;
  CustomSceneManager::LoadScene(SceneNames::Menu);
}
