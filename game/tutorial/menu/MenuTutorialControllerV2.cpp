/*
 * Builds the menu tutorial's list of steps and runs them one after another in a coroutine. A
 * request from MenuSceneManagerV2 first creates the overlay and the steps, then starts the
 * routine, which polls the current step's IsDone once per frame. The overlay must exist before the
 * steps, since each step is given a reference to it. The same cleanup runs before a new overlay is
 * created, after the last step and when the component is destroyed during a tutorial.
 */
#include "game/tutorial/menu/MenuTutorialControllerV2.h"

#include "engine/base/Time.h"
#include "engine/scene/Template.h"
#include "game/input/cursor/CursorControllerManager.h"
#include "game/tutorial/menu/NavigationSteps.h"
#include "game/tutorial/menu/RewardSteps.h"
#include "game/ui/menu/MenuSceneManagerV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "game/uikit/MainSceneGui.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/WaitingPopupV2.h"

using namespace engine;

ENGINE_DESCRIBE(MenuTutorialControllerV2) {
  is.Fields<&MenuTutorialControllerV2::_referencesCollector>();
}

void MenuTutorialControllerV2::OnCreate() {
  MenuSceneManagerV2::OnMenuTutorialWanted.Add(this, [this](bool isFast) {
    // Init must come first, because the routine uses the overlay and the steps that it creates.
    Init(isFast);
    StartTutor({this, [] { TutorialFlow::IsTutorialActive = false; }});
  });
}

// Removes the tutorial's overlay, because it is not destroyed with the menu's scene.
void MenuTutorialControllerV2::OnDestroy() {
  // Without an overlay, no tutorial is in progress here, and the global flag is left as it is.
  if (!_tutorUI) return;
  OnAllStepsHaveDone();
  TutorialFlow::IsTutorialActive = false;
}

void MenuTutorialControllerV2::InstantiateTutorView() {
  OnAllStepsHaveDone();
  SceneObject& view = *Ref(Templates::Instantiate(MenuTutorialUIV2::kTemplate));
  view.SetParent(&MainSceneGui::Instance()->MenuTutorialContainer(), false);
  CursorControllerManager::Instance().SetAsLastSibling();
  _tutorUI = view.GetComponent<MenuTutorialUIV2>();
  // Stays hidden until ExecuteSteps has gone back to the first window and waited two frames.
  _tutorUI->SetViewState(false);
}

void MenuTutorialControllerV2::Init(bool fastTutorial) {
  InstantiateTutorView();
  // The step's class is deduced from the type_identity argument. Extra arguments go to the
  // constructor after the overlay and the collector.
  const auto add = [this]<class Step>(std::type_identity<Step>, auto... arguments) {
    _steps.push_back(std::make_unique<Step>(*_tutorUI, *_referencesCollector, arguments...));
  };
  // Steps of an earlier run refer to the overlay that has just been replaced. `_currentStep` is
  // already null here, so it cannot dangle.
  _steps.clear();
  add(std::type_identity<OpenChestTutorialStepV2>());
  if (fastTutorial) return add(std::type_identity<UpgradeWeaponStepV2>(), true);
  add(std::type_identity<OpenEquipmentWindowStepV2>());
  add(std::type_identity<OpenMainWeaponsWindowStepV2>());
  add(std::type_identity<OpenWeaponUpgradePopupStepV2>());
  add(std::type_identity<GoToEquipmentWindowStep>());
  add(std::type_identity<FunctionalityStep>());
  add(std::type_identity<EquipKillStreakStep>());
}

void MenuTutorialControllerV2::StartTutor(Callback<> onTutorialDoneHandler) {
  StartRoutine(ExecuteSteps(std::move(onTutorialDoneHandler)));
}

// Goes back through the window history until there is no previous window. The call in the
// condition does all the work.
void MenuTutorialControllerV2::ShowFirstWindow() {
  while (WindowsManagerV2::Instance()->ShowPrevWindowInstantly()) {
  }
}

Routine MenuTutorialControllerV2::ExecuteSteps(Callback<> onAllStepsDoneHandler) {
  // If the player cannot do anything for kWaitingPopupDelaySeconds, a waiting popup is shown. After kTimeoutSeconds,
  // the step is skipped.
  constexpr float kWaitingPopupDelaySeconds = 2, kTimeoutSeconds = 20;
  ShowFirstWindow();
  co_await EndOfFrame{};
  co_await EndOfFrame{};
  _tutorUI->SetViewState(true);
  GlobalUIFaderV2::Instance().Unfade();
  for (const auto& step : _steps) {
    _currentStep = step.get();
    if (step->DelayBeforeStepStarting() > 0) co_await WaitSeconds{step->DelayBeforeStepStarting()};
    for (_idleSeconds = 0; !step->IsDone(); co_await NextFrame{}) {
      // Time counts only while the player is blocked without a break; one frame in which he can
      // act resets it. Unscaled time keeps the limit working if the game's time is slowed or
      // stopped.
      _idleSeconds = _tutorUI->CanPlayerAct() ? 0 : _idleSeconds + Time::UnscaledDelta();
      // The waiting popup counts as an opened popup, so it is not opened again in each frame.
      // CanPlayerAct returns false below it, so the count continues from 2 to 20 seconds.
      if (_idleSeconds > kWaitingPopupDelaySeconds && !PopupManagerV2::Instance().HaveAnyOpenedPopup())
        WaitingPopupV2::ShowPopupWhile({this, [this] { return _idleSeconds > 0; }}, kTimeoutSeconds);
      if (_idleSeconds < kTimeoutSeconds) continue;
      step->ForceSkip("Nothing has happened for too long");
      // Ends the waiting popup's condition, and gives the step a full new period if it is still
      // not done.
      _idleSeconds = 0;
    }
    _idleSeconds = 0;
  }
  OnAllStepsHaveDone();
  onAllStepsDoneHandler();
}

// Can be called repeatedly: `_tutorUI` is cleared at once, so a second call finds nothing to
// destroy.
void MenuTutorialControllerV2::OnAllStepsHaveDone() {
  _currentStep = nullptr;
  if (_tutorUI) SceneObject::Destroy(&_tutorUI->Owner());
  _tutorUI = nullptr;
}
