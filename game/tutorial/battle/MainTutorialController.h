#pragma once

#include "game/core/singletons/SceneSingleton.h"
#include "game/tutorial/TutorialFlow.h"

// This folder is the player's first battle: nine steps on a map of its own, without a server.

// Takes the player into the training's battle, and from its end, or from whatever keeps it from beginning, into the
// menu.
class MainTutorialController : public SceneSingleton<MainTutorialController>, public TutorialFlow {
 public:
  // With whether the menu's half follows. While a training runs, a second one is refused.
  void StartTutorial(bool startMenuTutorAfterGameTutor);
  // Into the menu at once, for a reason that is an error.
  void SkipTutorial(bool startMenuTutorAfterGameTutor, const std::string& reason);
};
