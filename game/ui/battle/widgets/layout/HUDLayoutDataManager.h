#pragma once

#include <string>

#include "engine/base/Event.h"

// This folder lets the player move, scale and fade the controls of the battle's HUD.

// Stores the player's layouts in the preferences, by index. HUDLayoutV2 reads and writes the text.
class HUDLayoutDataManager {
 public:
  // Part of every key. Raising it discards the layouts of all players.
  static constexpr int VERSION = 33;

  static HUDLayoutDataManager& Instance();

  void Store(std::string_view layoutJSON, int layoutIndex);  // ignores an empty text
  std::string GetUserLayoutJSON(int layoutIndex) const;      // empty if none is stored

  engine::Event<> OnLayoutHasBeenChangedEvent;
};
