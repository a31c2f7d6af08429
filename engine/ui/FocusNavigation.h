#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

class Selectable;

// Screens without a mouse. The arrow keys, the gamepad's cross and its left stick move the focus to the nearest control
// that a pointer could reach, so that whatever covers a screen keeps the focus too; return and the south button use
// it. A frame shows where it is, until the mouse or a finger is used again. The right stick and the page keys
// scroll.
class FocusNavigation {
 public:
  static bool IsShown();
  // Whether the player could point at it, after scrolling if need be.
  static bool IsReachable(const Selectable& control);
  // Where the game has a virtual mouse, the left stick moves that. While its cursor is seen, the south button and the
  // right stick are the cursor's too; the cross brings the focus back.
  static void SetGamepadPointing(bool isPointing);
  static bool IsGamepadPointing();

 private:
  friend class Pointer;
  static void Update();
};

// The ways out of a screen stand below it, and whatever frames all screens. The focus goes there, but begins elsewhere.
class FocusLast : public Component {
 public:
  static void Describe(ClassBuilder<FocusLast>& is);
};

}  // namespace engine
