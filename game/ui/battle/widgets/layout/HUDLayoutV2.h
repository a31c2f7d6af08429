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
  explicit HUDLayoutV2(engine::SceneObject& hud);  // with the controls that it has now

  std::string FormCurrentLayoutJSON() const;
  void Store(int layoutIndex) const;

  // JsonError for a text that is no layout, and then nothing has moved. Names that no control has are passed over.
  void Restore(std::string_view layoutJSON) const;
  void Restore(int layoutIndex) const;           // the default one where the player has stored none
  void RestoreDefault() const;                   // nothing before the editor was first opened
  void RestoreOrDefault(int layoutIndex) const;  // also where the stored one is damaged

  void DisableDragAbility() const;

 private:
  std::vector<engine::Ref<BaseDraggableItemWithBoundsV2>> _draggableItems;
};
