#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Routine.h"
#include "game/tutorial/menu/BaseMenuTutorialStepV2.h"

// This folder leads a newcomer through the menu after his first battle: what he has won, his weapon and its upgrade,
// his kit, and into a battle against others. A step that cannot do its work is skipped, and brings about what the next
// ones need.
//
//   MenuTutorialUIV2      what lies over the menu meanwhile
//   RewardSteps.h         the chest and the upgrade, which the servers must confirm
//   NavigationSteps.h     from window to window

// Runs the steps, in the menu's scene, when MenuSceneManagerV2 asks for them.
class MenuTutorialControllerV2 : public engine::Component {
 public:
  // The short one takes the chest and upgrades the weapon by itself.
  void Init(bool fastTutorial);
  void StartTutor(engine::Callback<> onTutorialDoneHandler);

  const BaseMenuTutorialStepV2* CurrentStep() const { return _currentStep; }  // or null

  void OnCreate() override;
  void OnDestroy() override;
  static void Describe(engine::ClassBuilder<MenuTutorialControllerV2>& is);

 private:
  engine::Routine ExecuteSteps(engine::Callback<> onAllStepsDoneHandler);
  static void ShowFirstWindow();
  void InstantiateTutorView();
  void OnAllStepsHaveDone();

  engine::Ref<TutorRefCollectorV2> _referencesCollector;
  engine::Ref<MenuTutorialUIV2> _tutorUI;
  std::vector<std::unique_ptr<BaseMenuTutorialStepV2>> _steps;
  const BaseMenuTutorialStepV2* _currentStep = nullptr;  // one of them
  float _idle = 0;                                       // seconds since the player could last do something
};
