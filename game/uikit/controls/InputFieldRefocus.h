#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Pointer.h"

// Added to an input field. If the player has closed the on-screen keyboard while the field still has the focus, a tap
// opens it again. Intended for phones and tablets; no screen uses it yet.
class InputFieldRefocus : public engine::Component, public engine::ClickHandler {
 public:
  void OnPointerClick(const engine::PointerEvent& event) override;
  static void Describe(engine::ClassBuilder<InputFieldRefocus>& is);
};
