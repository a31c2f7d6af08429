#pragma once

#include "engine/base/Event.h"

// This folder has the part of the tutorial that the whole game can use. battle/ has the first battle, which runs
// without a server, and menu/ the menu tutorial that follows it.

// The state of the tutorial. It is inherited by MainTutorialController, which runs the battle tutorial, and by
// MenuSceneManagerV2, which starts the menu tutorial.
struct TutorialFlow {
  // True while the battle tutorial or the menu tutorial is running. This disables the back key and the battle menu, and
  // postpones the offers of the lobby and the armory.
  static inline bool IsTutorialActive = false;

  // Raised to start the battle tutorial. The argument tells whether the menu tutorial follows.
  static inline engine::Event<bool> OnBattleTutorialWanted;

  // Whether the next menu starts with the full or the short menu tutorial. The menu resets these flags.
  static inline bool StartMenuTutorOnMenuLoading = false, StartFastTutorial = false;
};
