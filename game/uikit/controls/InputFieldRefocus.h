#pragma once

// Not in use yet: for phones and tablets.

#include "engine/scene/SceneObject.h"
#include "engine/ui/Pointer.h"

// On an input field: a tap brings back the screen's keyboard that the player has put away while the field still types.
class InputFieldRefocus : public engine::Component, public engine::ClickHandler {
 public:
  void OnPointerClick(const engine::PointerEvent& event) override;
  static void Describe(engine::ClassBuilder<InputFieldRefocus>& is);
};
