#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

class BaseDraggableItemWithBoundsV2;

// Turns the places of a display's controls into a text, and back:
//
//   [{"name": "JumpBtn", "position": {"x": "-106", "y": "330", "z": "0"}, "scale": {...}, "alpha": 75}]
class HUDLayoutV2 {
 public:
  // Remembers the controls that `hud` has now, and their current places as the default layout. So `hud` must be a fresh
  // copy of its template.
  explicit HUDLayoutV2(engine::SceneObject& hud);

  std::string FormCurrentLayoutJSON() const;
  void Store(int layoutIndex) const;

  // Throws a JsonError and moves nothing if the text is no layout. Ignores names that no control has.
  void Restore(std::string_view layoutJSON) const;
  void Restore(int layoutIndex) const;  // the default layout if the player has stored none
  void RestoreDefault() const;
  void RestoreOrDefault(int layoutIndex) const;  // also the default layout if the stored one is damaged

  void DisableDragAbility() const;

 private:
  std::vector<engine::Ref<BaseDraggableItemWithBoundsV2>> _draggableItems;
  std::string _defaultLayoutJSON;
};
