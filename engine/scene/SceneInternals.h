#pragma once

#include <exception>
#include <memory>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// While one stands, the engine is inside somebody's code, or inside a frame.
struct InCallback {
  InCallback() { ++depth; }
  InCallback(const InCallback&) = delete;
  ~InCallback() { --depth; }
  static inline int depth = 0;
};

// One callback of a component. The log names it with the component's type.
template <class F>
void RunCallback(const Component& component, const char* name, F call) {
  const InCallback inCallback;
  try {
    call();
  } catch (const std::exception& error) {
    Log::Exception(Format("{0}.{1}", component.TypeName(), name), error);
  }
}

// Running components that want one kind of callback, in the order in which they woke up. They may come and go while
// the callbacks run; those that come are called from the next round on.
class CallbackList {
 public:
  // The slot is the component's own note of its place in this list.
  explicit CallbackList(int slot) : _slot(slot) {}

  void Add(Component& component);
  void Remove(Component& component);
  // False when there was nobody to call.
  template <class F>
  bool Run(const char* name, F callback) {
    CloseGaps();
    const size_t count = _components.size();
    for (size_t i = 0; i < count; ++i) {
      Component* const component = _components[i];
      if (component) RunCallback(*component, name, [&] { callback(*component); });
    }
    return count > 0;
  }

 private:
  void CloseGaps();

  const int _slot;
  std::vector<Component*> _components;  // null where one has gone
  bool _hasGaps = false;
};

// What the classes of this folder share behind their headers.
class SceneInternals {
 public:
  static SceneInternals& Get();

  // Each holds the objects that have no parent in its part of the world.
  SceneObject& Scene() { return *_scene; }
  SceneObject& Kept() { return *_kept; }
  SceneObject& Templates() { return *_templates; }
  // Destroyed objects and components. Their own callbacks may still be running, so they go at the end of the frame.
  SceneObject& Removed() { return *_removed; }
  std::vector<std::unique_ptr<Component>> removedComponents;
  void FreeRemoved();
  // Puts a part of the world to sleep and destroys all that is in it.
  static void Clear(SceneObject& part);

  void DestroyLater(SceneObject* object, Component* component, float delaySeconds);
  void DestroyDue();

  // Runs OnStart wherever it is still to come.
  void RunStarts();
  CallbackList starts{0}, physicsSteps{1}, frames{2}, lateFrames{3};

  double gameSeconds = 0;  // the sum of the frames' deltas
  // When a wait that begins now is over. The lengths of frames are rounded: it may end a hair early rather than a whole
  // frame late.
  double GameSecondsIn(float seconds) const { return gameSeconds + seconds - kTimeEpsilon; }
  static constexpr double kTimeEpsilon = 1e-4;

 private:
  SceneInternals();
  struct Doomed {
    Ref<SceneObject> object;
    Ref<Component> component;
    double gameSeconds;
  };
  std::unique_ptr<SceneObject> _scene, _kept, _templates, _removed;
  std::vector<Doomed> _doomed;
};

}  // namespace engine
