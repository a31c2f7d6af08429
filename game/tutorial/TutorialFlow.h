#pragma once

#include "engine/base/Event.h"

// This folder has what all of the game may know of the training. battle/ is the first battle, which no server runs, and
// menu/ leads through the menu after it.

// Where the player stands in the training. MainTutorialController, which runs its battle, and MenuSceneManagerV2, which
// begins its second half, have these as their own.
struct TutorialFlow {
  // While either half runs. The back key, the battle's menu, and what the lobby and the armory would offer wait for it.
  static inline bool IsTutorialActive = false;

  // Asks for the battle. With whether the menu's half follows it.
  static inline engine::Event<bool> OnBattleTutorialWanted;

  // The next menu begins with its tutorial, or with the short one. The menu that takes these clears them.
  static inline bool StartMenuTutorOnMenuLoading = false, StartFastTutorial = false;
};
