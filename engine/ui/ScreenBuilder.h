#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

class ClassInfo;

// Builds a screen, a popup or a list's row from its class where nobody has drawn one: a widget for each described field
// that refers to one, laid out by the theme.
//
// - Fields that differ only in what they are share one object: "okBtn", "okBtnLabel" and "okBtnLocLabel" are one button
//   and its text; "soundSlider", "soundText" and "soundPanel" one slider, its value and their common object.
// - Toggles named "...Tab" stand side by side, and one of them is on.
// - A list gets as many widgets as its default holds, or three. A ListOf<Row> gets a list with one hidden row.
// - A component of the game's own is built from its class in turn.
// - A described method OnBattleBtnClicked is called by the button "battleBtn", or by one of its own where the class has
//   no such field. OnItemClicked makes a button of the whole row.
//
// Templates use it by themselves.
class ScreenBuilder {
 public:
  // Puts the component on the object, and below the object what the component refers to.
  static void Build(SceneObject& object, const ClassInfo& component);
};

}  // namespace engine
