#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Routine.h"
#include "game/tutorial/menu/BaseMenuTutorialStepV2.h"

// This folder has the menu tutorial, which follows the first battle. It shows a new player the won items, a weapon and
// its upgrade, and the kit, and leads into a battle with other players. A step that cannot do its work is skipped, and
// creates the state that the next steps need.
//
//   MenuTutorialUIV2      the overlay above the menu
//   RewardSteps.h         the steps with the chest and the upgrade, which the servers must confirm
//   NavigationSteps.h     the steps that open other windows

// Runs the steps in the menu's scene, when MenuSceneManagerV2 starts it.
class MenuTutorialControllerV2 : public engine::Component {
 public:
  // The short tutorial opens the chest and upgrades the weapon automatically.
  void Init(bool fastTutorial);
  void StartTutor(engine::Callback<> onTutorialDoneHandler);

  const BaseMenuTutorialStepV2* CurrentStep() const { return _currentStep; }  // null if there is none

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
  const BaseMenuTutorialStepV2* _currentStep = nullptr;  // an element of `_steps`
  float _idleSeconds = 0;                                // seconds for which the player has been unable to do anything
};
