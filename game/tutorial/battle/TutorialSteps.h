#pragma once

#include <memory>
#include <vector>

#include "game/input/battle/Controlled.h"
#include "game/tutorial/BaseTutorialStep.h"
#include "game/tutorial/battle/TutorialInGameUI.h"

class TutorialBattleManager;
class TutorialSceneObjects;

// One of the battle's steps.
class BaseGameTutorialStep : public BaseTutorialStep {
 public:
  explicit BaseGameTutorialStep(TutorialInGameUI& ui) : _tutorUI(&ui) {}

  // One that is not counted among what the pupil has done.
  virtual bool IsAutomaticStep() const { return false; }
  // For the controls, which let through what it teaches.
  virtual TutorialStepKind Kind() const { return TutorialStepKind::Other; }

 protected:
  // The step's words, with what works this action of the controls: "Player_Tutorial/Fire".
  void ShowMessage(const char* action) const;

  const engine::Ref<TutorialInGameUI> _tutorUI;
};

// The nine of them, in their order. The pupil has spawned.
std::vector<std::unique_ptr<BaseGameTutorialStep>> MakeTutorialSteps(TutorialInGameUI& ui,
                                                                     TutorialBattleManager& battle,
                                                                     TutorialSceneObjects& scene);
