#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "game/ui/gallery/Gallery.h"

// Registers pages of the gallery for widgets that are drawn over a battle. Each page is drawn twice, over a bright and
// a dark view of the map, as "BattleNAMEBright" and "BattleNAMEDark":
//
//   static const BattleGallery::Pages pages = {
//       {"Toast", [] { BattleGallery::Show<HUDToastMessagePanelV2>("Battle/HUD/Toast").ShowBombPickedUpMsg(); }},
//   };
class BattleGallery {
 public:
  struct Pages {
    Pages(std::initializer_list<Gallery::Page> pages);
  };

  // Creates a copy of the template over the map, and returns its first component of the class T.
  template <class T>
  static T& Show(std::string_view templatePath) {
    return *Gallery::Show(templatePath).GetComponentInChildren<T>(true);
  }
  // For short effects: calls `step` just before the screenshot, then lets `seconds` pass.
  static void BeforeScreenshot(std::function<void()> step, float seconds = 0);
};
