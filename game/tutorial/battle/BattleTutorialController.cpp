/*
 * Builds the steps and their UI layer in Init, then plays them in order in one coroutine that
 * StartBattleTutor starts. The coroutine is kept in a field, so that it can be resumed after the
 * object was inactive. Its last act is the caller's callback, once the fade has had its time.
 */
#include "game/tutorial/battle/BattleTutorialController.h"

#include <algorithm>

#include "engine/scene/Template.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/platform/Analytic.h"
#include "game/tutorial/TutorialConfiguration.h"
#include "game/tutorial/battle/TutorialBattleManager.h"
#include "game/tutorial/battle/TutorialInGameUI.h"
#include "game/tutorial/battle/TutorialSteps.h"
#include "game/ui/battle/BattleUIManager.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/widgets/HUDPartsVisibility.h"
#include "game/uikit/GlobalUIFaderV2.h"

using namespace engine;

ENGINE_DESCRIBE(BattleTutorialController) {}

BattleTutorialController::BattleTutorialController() = default;
BattleTutorialController::~BattleTutorialController() = default;

void BattleTutorialController::Init(TutorialBattleManager& battle, BattleUIManager& battleUI,
                                    TutorialSceneObjects& scene) {
  // A filled list means that Init has run; a second call would replace steps that the coroutine is
  // using.
  if (!_steps.empty()) return;
  IHUDManager& hud = *battleUI.HUD();
  HUDTutorialLayout(hud.HUDViewComp().Owner()).Prepare();
  SceneObject& layer = *Ref(Templates::Instantiate(TutorialInGameUI::TEMPLATE_PATH, &hud.ParentForGameUIObjects()));
  _tutorialInGameUI = layer.GetComponent<TutorialInGameUI>();
  _steps = MakeTutorialSteps(*_tutorialInGameUI, battle, scene);
  // RunSteps leaves automatic steps uncounted too, so its number ends at this total: two automatic
  // steps among nine would give 7.
  const auto displayedSteps = std::ranges::count_if(_steps, [](const auto& step) { return !step->IsAutomaticStep(); });
  _tutorialInGameUI->Init(battleUI, static_cast<int>(displayedSteps));
}

bool BattleTutorialController::StartBattleTutor(Callback<> onTutorDone) {
  // The flag is only set once there are steps, so a call before Init does not use up the one
  // start.
  if (_steps.empty() || std::exchange(_isStarted, true)) return false;
  _onTutorDoneHandler = std::move(onTutorDone);
  _tutorCoroutine = RunSteps();
  StartRoutine(_tutorCoroutine);
  return true;
}

// The coroutine with the steps stops when the object becomes inactive. Continues it when the object is active again.
void BattleTutorialController::OnEnable() {
  if (!_tutorCoroutine.IsDone()) StartRoutine(_tutorCoroutine);
}

void BattleTutorialController::OnDestroy() {
  // The layer was created below the HUD's parent, so it is removed separately.
  if (_tutorialInGameUI) SceneObject::Destroy(&_tutorialInGameUI->Owner());
}

Routine BattleTutorialController::RunSteps() {
  Analytic::TutorialBegin();
  int done = 0;
  for (const auto& step : _steps) {
    // Set before the wait, so that CurrentTutorialStep answers while the step runs.
    _currentTutorialStep = step.get();
    co_await *step;
    Log::Info("[BattleTutorialController] {0} is done", step->TypeName());
    if (step->IsAutomaticStep()) continue;
    InGameUI().HideMessage();
    InGameUI().ShowTutorialProgressPanel(++done);
    UISounds::PlaySoundByEvent(UISounds::SoundType::PopupGood_fifth);
    if (step != _steps.back()) co_await WaitSeconds(TutorialConfiguration::TUTORIAL_STEP_DONE_MESSAGE_DURATION);
    InGameUI().HideTutorialProgressPanel();
  }
  co_await WaitSeconds(TutorialConfiguration::TUTORIAL_END_MESSAGE_DURATION);
  _currentTutorialStep = nullptr;
  GlobalUIFaderV2::Instance().Fade();
  // Waits out the fade, because the callback goes on to change the scene.
  co_await WaitSeconds(GlobalUIFaderV2::Instance().FadeInDurationInSec());
  co_await NextFrame();
  Analytic::TutorialComplete();
  _onTutorDoneHandler();
}
