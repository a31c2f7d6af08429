#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

class BaseDraggableItemWithBoundsV2;
class TouchPlace;

// Converts the positions of a HUD's controls to text and back:
//
//   [{"name": "JumpBtn", "position": {"x": "-106", "y": "330", "z": "0"}, "scale": {...}, "alpha": 75}]
class HUDLayoutV2 {
 public:
  // Stores the controls of `hud`, and their current positions as the default layout. So `hud` must be a new copy of its
  // template.
  explicit HUDLayoutV2(engine::SceneObject& hud);

  std::string FormCurrentLayoutJSON() const;
  void Store(int layoutIndex) const;

  // Throws a JsonError and moves nothing if the text is no layout. Ignores names that no control has.
  void Restore(std::string_view layoutJSON) const;
  void Restore(int layoutIndex) const;  // the default layout if the player has stored none
  void RestoreDefault() const;
  void RestoreOrDefault(int layoutIndex) const;  // also the default layout if the stored one is damaged
  // Moves the controls that have another place on touch screens, unless the player has put them elsewhere, and those
  // that would be outside of this screen.
  void FitToDevice() const;

  void DisableDragAbility() const;

 private:
  std::vector<engine::Ref<BaseDraggableItemWithBoundsV2>> _draggableItems;
  std::vector<engine::Ref<TouchPlace>> _touchPlaces;
  std::string _defaultLayoutJSON;
};
