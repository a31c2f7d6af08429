#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// A loaded scene. It becomes invalid when another takes its place.
struct Scene {
  std::string name;
  int id = 0;
  bool IsValid() const;
  std::vector<SceneObject*> RootObjects() const;  // in order; empty for an invalid scene
};

// A scene on its way in. With activation held, progress stops at 0.9 and nothing of the scene exists yet.
class SceneLoad : public Object {
 public:
  float Progress() const { return _progress; }
  bool IsDone() const { return _isDone; }
  void AllowActivation(bool allowed) { _isAllowed = allowed; }

 private:
  friend class Scenes;
  float _progress = 0;
  bool _isDone = false, _isAllowed = true;
};

// Scenes by name: "assets/scenes/<name>.json" where it stands, else what Define registered, else an empty scene of that
// name. Loading destroys every object that is not kept across scenes, creates the new ones, wakes them, and raises
// OnLoaded before their OnStart.
class Scenes {
 public:
  static void Load(std::string_view name);
  // Owned by the scene system until it is done; keep a Ref.
  static SceneLoad& LoadAsync(std::string_view name);
  static const Scene& Active();
  // What a scene holds where no file describes it.
  static void Define(std::string_view name, std::function<void()> build);

  // The first component of class, base or interface T on active objects, kept ones included.
  template <class T>
  static T* FindComponent();
  static SceneObject* FindObject(std::string_view name);

  static Event<const Scene&> OnLoaded;  // for every load, whoever started it
  static Event<const Scene&> OnUnloaded;
};

// Drives everything. The app calls it with the measured time; a test with the time it wants.
class FrameLoop {
 public:
  // One frame that covers this much unscaled time: physics steps, frame, routines, animation, late frame, drawing,
  // removal.
  static void Step(float deltaSeconds = 1.0f / 60);
  // Steps until so much time has passed, or until the condition holds; answers whether it does.
  static void Run(float seconds, float deltaSeconds = 1.0f / 60);
  static bool RunUntil(const std::function<bool()>& condition, float maxSeconds = 30, float deltaSeconds = 1.0f / 60);

  static void SetPaused(bool paused);  // tells every component
  static void SetFocused(bool focused);
  static void Quit();  // tells every component; IsQuitting from then on
  static bool IsQuitting();
  // Destroys every scene and object, kept ones included.
  static void Shutdown();

  // Stages that other folders hang in: input (first of all), animation (after the routines) and drawing (after the late
  // frame).
  static inline Event<> OnInput;
  static Event<> OnAnimate;
  static Event<> OnDraw;
};

}  // namespace engine
