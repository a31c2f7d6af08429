#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

class Selectable;

// Controls screens by keyboard and gamepad. The arrow keys, the d-pad and the left stick move the focus to the nearest
// control that the pointer could reach, so a popup also keeps the focus. Return and the south button press the focused
// control. A frame marks it until the mouse or a finger is used again. The right stick and the page keys scroll. The
// tab key goes to the next text field.
class FocusNavigation {
 public:
  static bool IsShown();
  // Focuses the control and shows the frame, as if the player had moved there with the arrow keys.
  static void Select(Selectable& control);
  // Whether the pointer could reach the control, after scrolling if necessary.
  static bool IsReachable(const Selectable& control);
  // Call it when the cursor of the game's virtual mouse appears or disappears. While the cursor is visible, it uses the
  // left stick, the south button and the right stick. Pressing the d-pad returns to the focus.
  static void SetGamepadPointing(bool isPointing);
  static bool IsGamepadPointing();

 private:
  friend class Pointer;
  static void Update();
};

// Marks controls that are outside the content of a screen, such as the back button or the top bar. The focus can reach
// them, but never starts there.
class FocusLast : public Component {
 public:
  static void Describe(ClassBuilder<FocusLast>& is);
};

}  // namespace engine
