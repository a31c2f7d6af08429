#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// A loaded scene. It becomes invalid when another takes its place.
struct Scene {
  std::string name;
  int id = 0;
  bool isDamaged = false;  // the file cannot be read, so the scene is empty
  bool IsValid() const;
  std::vector<SceneObject*> RootObjects() const;  // in order; empty for an invalid scene
};

// A scene on its way in. With activation held, progress stops at 0.9 and nothing of the scene exists yet. A routine
// waits for its end with co_await.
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

// Scenes by name: "assets/scenes/<name>.json" where it stands, else what Define registered, else an empty scene of that
// name. Loading destroys every object that is not kept across scenes, creates the new ones, wakes them, and raises
// OnLoaded before their OnStart.
class Scenes {
 public:
  // A scene that a callback asks for is loaded between two frames, so that nothing vanishes under the caller's feet; of
  // several, the last one. Elsewhere it is loaded at once. A scene that is still on its way in is given up.
  static void Load(std::string_view name);
  // Loads in one of the next frames. Owned by the scene system, until long after it is done; keep a Ref.
  static SceneLoad& LoadAsync(std::string_view name);
  static const Scene& Active();
  // What a scene holds where no file describes it. The objects that it creates sleep until it returns. May be called
  // before main.
  static void Define(std::string_view name, std::function<void()> build);

  // The first component of class, base or interface T on active objects, kept ones included.
  template <class T>
  static T* FindComponent() {
    for (const SceneObject* root : Worlds()) {
      if (T* found = root->GetComponentInChildren<T>()) return found;
    }
    return nullptr;
  }
  // The first active object of this name, or with this tag.
  static SceneObject* FindObject(std::string_view name);
  static SceneObject* FindByTag(std::string_view tag);

  static Event<const Scene&> OnUnloaded;
  static Event<const Scene&, const Scene&> OnActiveChanged;  // from, to
  static Event<const Scene&> OnLoaded;                       // for every load, whoever started it

 private:
  friend class FrameLoop;
  static std::array<const SceneObject*, 2> Worlds();
  static void Change(const std::string& name, const std::string* file);
  static void LoadWanted();
  static void RunLoads();
  static void Reset();
};

}  // namespace engine
