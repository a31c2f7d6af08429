#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "game/ui/gallery/Gallery.h"

// Pages of the gallery for what lies over a battle. Each is drawn twice, over a bright and over a dark view of the map,
// as "BattleNAMEBright" and "BattleNAMEDark":
//
//   static const BattleGallery::Pages pages = {
//       {"Toast", [] { BattleGallery::Show<HUDToastMessagePanelV2>("Battle/HUD/Toast").ShowBombPickedUpMsg(); }},
//   };
class BattleGallery {
 public:
  struct Pages {
    Pages(std::initializer_list<Gallery::Page> pages);
  };

  // A copy of the template over the map, and the first component of this class in it.
  template <class T>
  static T& Show(std::string_view templatePath) {
    return *Gallery::Show(templatePath).GetComponentInChildren<T>(true);
  }
  // For what is seen only for a moment: it happens just before the picture is taken, and these seconds pass.
  static void BeforePicture(std::function<void()> step, float seconds = 0);
};
