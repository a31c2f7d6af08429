#pragma once

#include <array>

#include "engine/base/Object.h"
#include "engine/scene/Routine.h"

namespace engine {

class ClassInfo;
class SceneObject;

// A part of a scene object that gives it behaviour. A derived class overrides the callbacks that it needs; only those
// are called. An exception that leaves a callback is logged with the component's type, and the frame continues.
//
// Adding a component, or activating its object, calls OnCreate and OnEnable before it returns. OnStart is called later,
// before the first physics step or frame, so the creator can set up the component first. A frame consists of physics
// steps, OnFrame, routines, animation, OnLateFrame, the removal of destroyed objects, and drawing.
class Component : public Object {
 public:
  Component() = default;
  Component(const Component&) = delete;

  virtual void OnCreate() {}  // once, when the object is first active
  virtual void OnEnable() {}  // whenever the component becomes active and enabled
  virtual void OnStart() {}   // once, before the first physics step or frame
  virtual void OnPhysicsStep() {}
  virtual void OnFrame() {}
  virtual void OnLateFrame() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}  // only called if OnCreate ran
  // Called when the world position or the layer of the object has changed. It is called during the change, and not
  // again until the new position has been read. So only set a flag here, and read the position later.
  virtual void OnMoved() {}
  // Called for every change of the local position, rotation or scale, during the change.
  virtual void OnLocalTransformChanged() {}
  virtual void OnPause([[maybe_unused]] bool isPaused) {}
  virtual void OnFocus([[maybe_unused]] bool hasFocus) {}
  virtual void OnQuit() {}

  // The object that the component belongs to. Not available in the constructor.
  SceneObject& Owner() const { return *_owner; }
  const ClassInfo& Class() const { return *_class; }

  bool IsEnabled() const { return _isEnabled; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const { return _isRunning; }

  // Runs the routine up to its first wait before it returns. The routine is stopped when the object is deactivated or
  // the component destroyed, but not when the component is disabled.
  RoutineHandle StartRoutine(const Routine& routine);
  // Starts a routine from a lambda, and keeps its captures until the routine ends:
  //
  //   StartRoutine([this]() -> Routine { ... });
  template <class F>
  requires std::is_invocable_r_v<Routine, F&> RoutineHandle StartRoutine(F body) {
    return StartRoutine(RunBody(std::move(body)));
  }
  // Does nothing if the routine has ended. May be called from the routine itself.
  void StopRoutine(const RoutineHandle& routine) { routine.Stop(); }
  void StopAllRoutines();

  // Like GetComponent of the owner.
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
  // Calls the callbacks that are due after the object has changed its active state.
  void Refresh();
  void SetRunning(bool isRunning);
  // Calls the last callbacks, OnDisable and OnDestroy.
  void End();

  SceneObject* _owner = nullptr;
  const ClassInfo* _class = nullptr;
  bool _isEnabled = true;
  bool _isRunning = false;
  bool _isCreated = false;
  bool _isStarted = false;
  bool _isDestroyed = false;
  RoutineState* _routines = nullptr;             // the routine started last; the others are linked to it
  std::array<int, 4> _slots = {-1, -1, -1, -1};  // indices in the lists of the frame loop; -1: not in that list
};

// Callbacks that are only called if the class overrides them.
enum WantedCallback : unsigned { kPhysicsStep = 1, kFrame = 2, kLateFrame = 4, kMoved = 8, kPlaced = 16 };

// The set of these callbacks that class `T` overrides. Private and protected ones count as overridden.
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
