#pragma once

#include <string>

#include "engine/base/Event.h"

// This folder keeps where the player has put the display's controls, how large and how faint.

// Stores layouts as texts among the preferences: the one of the template, and the player's by their numbers.
class HUDLayoutDataManager {
 public:
  // Part of every key. Raise it when the template's controls move, or stored places would put them back.
  static constexpr int VERSION = 33;

  static HUDLayoutDataManager& Instance();

  bool NeedToStoreDefaultLayout() const;
  // The first one counts, and clears away the layouts of older versions.
  void StoreDefaultLayoutIfNeed(std::string_view layoutJSON);
  void Store(std::string_view layoutJSON, int layoutIndex);  // not an empty one

  // Empty where none is stored.
  std::string GetDefaultLayoutJSON() const;
  std::string GetUserLayoutJSON(int layoutIndex) const;

  engine::Event<> OnLayoutHasBeenChangedEvent;
};
