#pragma once

#include "game/ui/menu/frame/WindowBaseV2.h"

// The quests of the day.
class GameEventsWindow : public WindowBaseV2 {
 public:
  static void Describe(engine::ClassBuilder<GameEventsWindow>& is);
};
