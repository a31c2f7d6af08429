#pragma once

#include <memory>
#include <vector>

#include "game/input/battle/Controlled.h"
#include "game/tutorial/BaseTutorialStep.h"
#include "game/tutorial/battle/TutorialInGameUI.h"

class TutorialBattleManager;
class TutorialSceneObjects;

// Base class of the steps in the battle tutorial.
class BaseGameTutorialStep : public BaseTutorialStep {
 public:
  explicit BaseGameTutorialStep(TutorialInGameUI& ui) : _tutorUI(&ui) {}

  // Whether the step is left out of the displayed progress.
  virtual bool IsAutomaticStep() const { return false; }
  // Tells the battle's controls which step is running. Some steps disable actions. For example, the player cannot walk
  // while he learns to look around.
  virtual TutorialStepKind Kind() const { return TutorialStepKind::Other; }

 protected:
  // Shows the step's texts, with the keys or buttons for an action such as "Player_Tutorial/Fire".
  void ShowMessage(const char* action) const;

  const engine::Ref<TutorialInGameUI> _tutorUI;
};

// Creates the nine steps in their order. The player must have spawned.
std::vector<std::unique_ptr<BaseGameTutorialStep>> MakeTutorialSteps(TutorialInGameUI& ui,
                                                                     TutorialBattleManager& battle,
                                                                     TutorialSceneObjects& scene);
