#pragma once

#include <exception>
#include <memory>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// While an instance exists, a callback or a frame is being executed.
struct InCallback {
  InCallback() { ++depth; }
  InCallback(const InCallback&) = delete;
  ~InCallback() { --depth; }
  static inline int depth = 0;
};

// Executes one callback of a component. Exceptions are logged with the component's type.
template <class F>
void RunCallback(const Component& component, const char* name, F call) {
  const InCallback inCallback;
  try {
    call();
  } catch (const std::exception& error) {
    Log::Exception(Format("{0}.{1}", component.TypeName(), name), error);
  }
}

// The enabled components that override one callback, in the order in which they were enabled. Components can be added
// and removed while Run calls them. Added ones are called from the next Run on.
class CallbackList {
 public:
  // `slot` is the index in Component::_slots where a component stores its position in this list.
  explicit CallbackList(int slot) : _slot(slot) {}

  void Add(Component& component);
  void Remove(Component& component);
  // Returns false if the list was empty.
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
  std::vector<Component*> _components;  // null for removed components
  bool _hasGaps = false;
};

// State that the classes of this folder share.
class SceneInternals {
 public:
  static SceneInternals& Get();

  // The hidden root objects. They are the parents of all objects without a visible parent: those of the scene, kept
  // ones, templates and removed ones.
  SceneObject& Scene() { return *_scene; }
  SceneObject& Kept() { return *_kept; }
  SceneObject& Templates() { return *_templates; }
  // Destroyed objects and components. They are freed at the end of the frame, because their callbacks may still be
  // running.
  SceneObject& Removed() { return *_removed; }
  std::vector<std::unique_ptr<Component>> removedComponents;
  void FreeRemoved();
  // Deactivates and destroys all objects below `part`, which is one of the hidden root objects.
  static void Clear(SceneObject& part);

  void DestroyLater(SceneObject* object, Component* component, float delaySeconds);
  void DestroyDue();

  // Calls OnStart on all components on which it has not been called yet.
  void RunStarts();
  CallbackList starts{0}, physicsSteps{1}, frames{2}, lateFrames{3};

  double gameSeconds = 0;  // sum of the scaled frame times
  // Returns the game time `seconds` from now, for the end of a wait. It is slightly earlier, because a rounding error
  // could otherwise delay the end by a frame.
  double GameSecondsIn(float seconds) const { return gameSeconds + seconds - kTimeEpsilon; }
  static constexpr double kTimeEpsilon = 1e-4;

 private:
  SceneInternals();
  struct PendingDestruction {
    Ref<SceneObject> object;
    Ref<Component> component;
    double gameSeconds;
  };
  std::unique_ptr<SceneObject> _scene, _kept, _templates, _removed;
  std::vector<PendingDestruction> _pendingDestructions;
};

}  // namespace engine
