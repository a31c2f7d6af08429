#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"

namespace engine {

// A part of a scene that is kept asleep outside of it, to be cloned as often as needed.
//
// "assets/templates/<path>.json" holds one object a file:
//   { "name": "Lobby", "components": [{ "class": "Lobby", "title": "Head/Title" }], "children": [ ... ] }
// A field that refers to an object or a component names it by its path below the template's root; one that refers to an
// asset, by its resource path.
class Templates {
 public:
  // Null when there is neither a file nor a class to build one from.
  static SceneObject* Load(std::string_view path);
  // JsonError or the reason in a log line: a template is refused whole.
  static SceneObject* Read(std::string_view json, std::string_view nameForErrors);
  // A clone of the template, or null.
  static SceneObject* Instantiate(std::string_view path, SceneObject* parent = nullptr);
};

}  // namespace engine
