#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

class ClassInfo;

// Builds a screen from its class where nobody has drawn one: a widget for each described field that refers to one,
// named and labelled after the field, laid out by the theme.
//
// - "_title" and "_titleLabel" are "title". Fields that differ only in such an ending share one object: a text and its
//   localised text, a button and the text on it.
// - A field for a component of the game's own gets a card that is built from that component's class in turn.
// - A ListOf<Row> gets a list with one hidden row.
// - A button calls the component's method that is named after it: "_battleBtn" calls OnBattleBtnClicked,
//   OnBattleButtonClicked, or OnBattleClicked, the first that is described.
class ScreenBuilder {
 public:
  // Adds the component of this class to the object, and below the object what it refers to.
  static Component* Build(SceneObject& object, const ClassInfo& screen);
};

}  // namespace engine
