#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// A loaded scene. It becomes invalid when another scene replaces it.
struct Scene {
  std::string name;
  int id = 0;
  bool isDamaged = false;  // the file cannot be read, so the scene is empty
  bool IsValid() const;
  std::vector<SceneObject*> RootObjects() const;  // in hierarchy order; empty for an invalid scene
};

// The loading of a scene. If activation is not allowed yet, progress stops at 0.9 and no object of the scene exists. A
// routine can wait for the end with co_await.
class SceneLoad : public Object {
 public:
  float Progress() const { return _progress; }
  bool IsDone() const { return _progress == 1; }
  void AllowActivation(bool allowed) { _isAllowed = allowed; }

 private:
  friend class Scenes;
  std::string _name, _file;
  bool _hasFile = false;
  float _progress = 0;
  bool _isAllowed = true;
};

// Loads scenes by name: from "assets/scenes/<name>.json", or else as registered with Define, or else as an empty scene.
// Loading destroys all objects that are not kept, creates the new ones, activates them, and raises OnLoaded before
// their OnStart.
class Scenes {
 public:
  // Replaces the current scene. Within a callback, this happens only after the current frame, so that the caller's
  // objects are not destroyed. If several scenes are requested, the last one is loaded. Outside of callbacks, it is
  // loaded immediately. A pending LoadAsync is cancelled.
  static void Load(std::string_view name);
  // Loads the scene in one of the next frames. The scene system owns the result until some time after the end; keep a
  // Ref.
  static SceneLoad& LoadAsync(std::string_view name);
  static const Scene& Active();
  // Registers a function that creates the objects of a scene without a file. The objects are only activated after it
  // returns. May be called before main.
  static void Define(std::string_view name, std::function<void()> build);

  // Finds the first component of type T, which may be a base class or an interface, on an active object. Includes kept
  // objects. Null if there is none.
  template <class T>
  static T* FindComponent() {
    for (const SceneObject* root : SearchedRoots()) {
      if (T* found = root->GetComponentInChildren<T>()) return found;
    }
    return nullptr;
  }
  // Finds the first active object with this name or tag. Null if there is none.
  static SceneObject* FindObject(std::string_view name);
  static SceneObject* FindByTag(std::string_view tag);

  static Event<const Scene&> OnUnloaded;
  static Event<const Scene&, const Scene&> OnActiveChanged;  // raised with the previous and the new scene
  static Event<const Scene&> OnLoaded;                       // raised for every loaded scene

 private:
  friend class FrameLoop;
  static std::array<const SceneObject*, 2> SearchedRoots();
  static void Change(const std::string& name, const std::string* file);
  static void LoadWanted();
  static void RunLoads();
  static void Reset();
};

}  // namespace engine
