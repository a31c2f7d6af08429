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

// Leads the pupil through the battle's steps, one after the other. It lies on the battle's root.
class BattleTutorialController : public engine::Component {
 public:
  BattleTutorialController();
  ~BattleTutorialController() override;

  // Strips the battle's display, which is not bound yet, and lays the training's over it.
  void Init(TutorialBattleManager& battle, BattleUIManager& battleUI, TutorialSceneObjects& scene);
  // Once. The handler is called when the screen is dark again. False, and nothing begins, before Init or a second time.
  bool StartBattleTutor(engine::Callback<> onTutorDone);

  BaseGameTutorialStep* CurrentTutorialStep() const { return _currentTutorialStep.Get(); }  // null between two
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
