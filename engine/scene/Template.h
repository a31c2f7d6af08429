#pragma once

#include <functional>
#include <string_view>

#include "engine/scene/SceneObject.h"

namespace engine {

class Json;

// An inactive object outside of the scene, from which copies are made.
//
// "assets/templates/<path>.json" holds one object a file:
//   {
//     "name": "Lobby", "tag": "Window", "layer": 5, "active": false,
//     "position": [0, 1, 0], "rotation": [0, 90, 0], "scale": [1, 1, 1],
//     "components": [{ "class": "Lobby", "enabled": false, "title": "Head/Title", "level": 3 }],
//     "children": [{ "name": "Head", "children": [ ... ] }]
//   }
// All members are optional. By default, the root has the name of its file. A component may also be a member with the
// name of its class: "Lobby": { "level": 3 }.
//
// An object can be a copy of another template, or of a part of one. The other members then change the copy: components
// of a class that it has, children with a name or path that it has, and under "with" the parts that FindPart finds. A
// component replaces one of a base class and takes over its fields. Everything else is added. New children are added to
// the part "Content" if there is one.
//     { "template": "Widgets/Button", "name": "Ok", "with": { "Label": { "Text": { "fontSize": 30 } } } }
//
// The other members of a component are its described fields. A reference to an object or a component is the name or
// path of a part of the component's own object ("self") or of the template's root ("."). "Head/Title:Text" selects one
// of several components. A reference to an asset or another template is its path.
//
// Objects of screens have additional short members for layout and appearance, see engine/ui/ShortForm.cpp.
//
// Members, parts and component classes that do not exist are logged and ignored.
//
// A scene file is a list of such objects. Its paths begin at the scene.
class Templates {
 public:
  // Returns the template at this path. It is read from its file, or else created by its definition, or else generated
  // from the described component whose name is the last part of the path. Returns null if none of these exists, or if
  // the file cannot be read. The second case is logged.
  static SceneObject* Load(std::string_view path);
  static SceneObject* Read(std::string_view json, std::string_view nameForErrors);
  // Returns a copy of the template, or null if there is none.
  static SceneObject* Instantiate(std::string_view path, SceneObject* parent = nullptr);

  // Frees a template that is not needed for some time. Existing copies remain, and the next Load reads it again.
  static void Forget(std::string_view path);

  // Finds the nearest object with this name at any depth below `whole`. "Ok/Label" is a "Label" at any depth below an
  // "Ok". Null if there is none.
  static SceneObject* FindPart(const SceneObject& whole, std::string_view path);

  // Registers a function that creates a template without a file. `build` fills an empty, inactive object. May be called
  // before main, like SetBuilder.
  static void Define(std::string_view path, std::function<void(SceneObject& object)> build);
  // Generates a template: adds the component to an empty, inactive object.
  using Builder = void (*)(SceneObject& object, const ClassInfo& component);
  // Sets how templates are generated from a component class. The default adds nothing but the component.
  static void SetBuilder(Builder build);
  // Additional members of objects in template files. `read` is called before the components are read. It throws a
  // JsonError for invalid values.
  struct ShortForm {
    bool (*isMember)(std::string_view key) = nullptr;
    void (*read)(const Json& json, SceneObject& object) = nullptr;
  };
  static void SetShortForm(const ShortForm& form);

 private:
  friend class Scenes;
  // Creates the objects of a scene file below `scene`. Creates none if one of them cannot be read.
  static void ReadScene(std::string_view json, std::string_view nameForErrors, SceneObject& scene);
};

}  // namespace engine
