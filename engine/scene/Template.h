#pragma once

#include <functional>
#include <string_view>

#include "engine/scene/SceneObject.h"

namespace engine {

class Json;

// A part of a scene that is kept asleep outside of it, to be cloned as often as needed.
//
// "assets/templates/<path>.json" holds one object a file:
//   {
//     "name": "Lobby", "tag": "Window", "layer": 5, "active": false,
//     "position": [0, 1, 0], "rotation": [0, 90, 0], "scale": [1, 1, 1],
//     "components": [{ "class": "Lobby", "enabled": false, "title": "Head/Title", "level": 3 }],
//     "children": [{ "name": "Head", "children": [ ... ] }]
//   }
// All of it may be left out; the root is then called as its file. A component may stand under its class's name:
// "Lobby": { "level": 3 }.
//
// An object may begin as a copy of another template, or of a part of one. What then follows changes it: a component of
// a class that it has, a child of a name (or path) that it has, and under "with" the parts that FindPart finds.
// A component of a class that derives from one that it has takes that one's place, with its fields.
// Whatever is new is added; new children go into its part "Content" if it has one.
//     { "template": "Widgets/Button", "name": "Ok", "with": { "Label": { "Text": { "fontSize": 30 } } } }
//
// A component's other members are its described fields. One that refers to an object or a component names it as a
// part of the component's own object ("self") or of the template's root ("."); where several components of the object
// would do, "Head/Title:Text" says which. One that refers to an asset or to another template holds its path.
//
// The objects of screens have more members, which place and dress them in a line: see engine/ui/ShortForm.cpp.
//
// A scene's file is a list of such objects, with paths that begin at the scene.
class Templates {
 public:
  // From its file, else from its definition, else from the described component that the path's last part names; null
  // when there is nothing of the kind. A file that cannot be read is refused whole, with the reason in the log.
  static SceneObject* Load(std::string_view path);
  static SceneObject* Read(std::string_view json, std::string_view nameForErrors);
  // A clone of the template, or null.
  static SceneObject* Instantiate(std::string_view path, SceneObject* parent = nullptr);

  // Lets go of one that will not be needed for long. Its copies stay, and who asks for it again gets it read anew.
  static void Forget(std::string_view path);

  // The nearest object of this name below the whole, however deep; "Ok/Label" is a "Label" somewhere below an "Ok".
  static SceneObject* FindPart(const SceneObject& whole, std::string_view path);

  // What a template holds where no file describes it: `build` fills an empty object that sleeps. May be
  // called before main, and so may SetBuilder.
  static void Define(std::string_view path, std::function<void(SceneObject& object)> build);
  // How a template is made of a component's class alone: puts it on an empty object that sleeps. At first it comes
  // without anything else.
  using Builder = void (*)(SceneObject& object, const ClassInfo& component);
  static void SetBuilder(Builder build);
  // Further members of an object. `read` comes before its components, and throws a JsonError for what makes no sense.
  struct ShortForm {
    bool (*isMember)(std::string_view key) = nullptr;
    void (*read)(const Json& json, SceneObject& object) = nullptr;
  };
  static void SetShortForm(const ShortForm& form);

 private:
  friend class Scenes;
  // Creates the objects of a scene's file below `scene`; none when one of them cannot be read.
  static void ReadScene(std::string_view json, std::string_view nameForErrors, SceneObject& scene);
};

}  // namespace engine
