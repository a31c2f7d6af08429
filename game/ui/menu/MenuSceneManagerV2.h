#pragma once

#include "engine/scene/Component.h"

// The menu's scene: it opens the realtime connections when it starts.
class MenuSceneManagerV2 : public engine::Component {
 public:
  void OnStart() override;

 private:
  // A player may reach the level that clans ask for while the menu is open.
  void OnLocalUserLevelChanged();
};
