#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

class ClassInfo;

// Generates a screen, a popup or a list row from its class if it has no template. Each described field that refers to a
// widget gets one, laid out by the theme.
//
// - Fields whose names differ only in the widget type share one object: "okBtn", "okBtnLabel" and "okBtnLocLabel" are a
//   button and its text; "soundSlider", "soundText" and "soundPanel" are a slider, its value and their common parent.
// - Toggles named "...Tab" form a row in which exactly one is on.
// - A list gets as many widgets as its default value has, or three. A ListOf<Row> gets a list with one hidden row.
// - Components of the game are generated from their class, too.
// - A described method OnBattleBtnClicked is bound to the button "battleBtn". If the class has no such field, a button
//   is added. OnItemClicked makes the whole row a button.
//
// Templates call it automatically.
class ScreenBuilder {
 public:
  // Adds the component to the object, and creates the objects that it refers to below it.
  static void Build(SceneObject& object, const ClassInfo& component);
};

}  // namespace engine
