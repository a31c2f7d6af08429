#pragma once

#include <array>

#include "engine/base/Object.h"
#include "engine/scene/Routine.h"

namespace engine {

class ClassInfo;
class SceneObject;

// A part of a scene object that gives it behaviour. A derived class overrides the callbacks that it wants; only those
// are called. An error that leaves a callback is logged with the component's type, and the frame goes on.
//
// Adding a component, or waking its object, runs OnCreate and OnEnable before the call returns. OnStart comes before
// the first step, after the creator's own next statements. A frame is: physics steps, frame, routines, animation, late
// frame, removal of the destroyed, drawing.
class Component : public Object {
 public:
  Component() = default;
  Component(const Component&) = delete;

  virtual void OnCreate() {}  // once, when first active
  virtual void OnEnable() {}  // whenever the component becomes active and enabled
  virtual void OnStart() {}   // once, before the first physics step or frame
  virtual void OnPhysicsStep() {}
  virtual void OnFrame() {}
  virtual void OnLateFrame() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}  // only if OnCreate ran
  // The object has another place in the world, or another layer. Called by whatever moves it, while it does, and not
  // again before somebody has asked for the new place: make a note, and look at the place later.
  virtual void OnMoved() {}
  // The object has another place within its parent. Called by whoever gives it, each time.
  virtual void OnLocalTransformChanged() {}
  virtual void OnPause([[maybe_unused]] bool isPaused) {}
  virtual void OnFocus([[maybe_unused]] bool hasFocus) {}
  virtual void OnQuit() {}

  // The object that the component belongs to. There is none yet in the constructor.
  SceneObject& Owner() const { return *_owner; }
  const ClassInfo& Class() const { return *_class; }

  bool IsEnabled() const { return _isEnabled; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const { return _isRunning; }

  // Runs the routine up to its next wait before it returns. Deactivating the object, or destroying the component, stops
  // it; disabling the component does not.
  RoutineHandle StartRoutine(const Routine& routine);
  // For a lambda, whose captures must live as long as the routine: StartRoutine([this]() -> Routine { ... });
  template <class F>
  requires std::is_invocable_r_v<Routine, F&> RoutineHandle StartRoutine(F body) {
    return StartRoutine(RunBody(std::move(body)));
  }
  // Harmless for a routine that has ended, and allowed from inside the routine itself.
  void StopRoutine(const RoutineHandle& routine) { routine.Stop(); }
  void StopAllRoutines();

  // Shorthand for the owner's search.
  template <class T>
  T* GetComponent() const;

 private:
  friend class CallbackList;
  friend class SceneObject;
  friend class SceneInternals;
  friend class Routines;

  template <class F>
  static Routine RunBody(F body) {
    co_await body();
  }
  // Runs the callbacks that bring the component in line with its object.
  void Refresh();
  void SetRunning(bool isRunning);
  // Runs the last ones.
  void End();

  SceneObject* _owner = nullptr;
  const ClassInfo* _class = nullptr;
  bool _isEnabled = true;
  bool _isRunning = false;
  bool _isCreated = false;
  bool _isStarted = false;
  bool _isDestroyed = false;
  RoutineState* _routines = nullptr;             // the latest of those that it drives
  std::array<int, 4> _slots = {-1, -1, -1, -1};  // places in the frame loop's lists
};

// The callbacks that are only made for those who want them.
enum WantedCallback : unsigned { kPhysicsStep = 1, kFrame = 2, kLateFrame = 4, kMoved = 8, kPlaced = 16 };

// Which of them a class overrides; one that is private or protected in the class counts as overridden.
template <std::derived_from<Component> T>
constexpr unsigned CallbacksOf(T*) {
  unsigned callbacks = kPhysicsStep | kFrame | kLateFrame | kMoved | kPlaced;
  if constexpr (requires { requires std::is_same_v<decltype(&T::OnPhysicsStep), void (Component::*)()>; })
    callbacks &= ~kPhysicsStep;
  if constexpr (requires { requires std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>; })
    callbacks &= ~kFrame;
  if constexpr (requires { requires std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()>; })
    callbacks &= ~kLateFrame;
  if constexpr (requires { requires std::is_same_v<decltype(&T::OnMoved), void (Component::*)()>; })
    callbacks &= ~kMoved;
  if constexpr (requires { requires std::is_same_v<decltype(&T::OnLocalTransformChanged), void (Component::*)()>; })
    callbacks &= ~kPlaced;
  return callbacks;
}

}  // namespace engine
