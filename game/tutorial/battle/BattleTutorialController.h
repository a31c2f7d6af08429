#pragma once

#include <memory>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

class BaseGameTutorialStep;
class BattleUIManager;
class TutorialBattleManager;
class TutorialInGameUI;
class TutorialSceneObjects;

// Runs the steps of the battle tutorial one after another. A component on the battle's root object.
class BattleTutorialController : public engine::Component {
 public:
  BattleTutorialController();
  ~BattleTutorialController() override;

  // Call this before the battle's HUD is connected. Hides most of the HUD, and adds the tutorial's UI above it.
  void Init(TutorialBattleManager& battle, BattleUIManager& battleUI, TutorialSceneObjects& scene);
  // Can be called once. Calls `onTutorDone` after the screen has faded out. Returns false if Init was not called, or if
  // it is called again.
  bool StartBattleTutor(engine::Callback<> onTutorDone);

  BaseGameTutorialStep* CurrentTutorialStep() const { return _currentTutorialStep.Get(); }  // null between two steps
  TutorialInGameUI& InGameUI() const { return *_tutorialInGameUI; }

  void OnEnable() override;
  void OnDestroy() override;
  static void Describe(engine::ClassBuilder<BattleTutorialController>& is);

 private:
  engine::Routine RunSteps();

  std::vector<std::unique_ptr<BaseGameTutorialStep>> _steps;
  engine::Ref<BaseGameTutorialStep> _currentTutorialStep;
  engine::Ref<TutorialInGameUI> _tutorialInGameUI;
  engine::Callback<> _onTutorDoneHandler;
  engine::Routine _tutorCoroutine;
  bool _isStarted = false;
};
