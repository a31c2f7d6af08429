#include "engine/scene/Component.h"

#include "engine/base/Log.h"
#include "engine/describe/ClassInfo.h"
#include "engine/scene/RoutineState.h"
#include "engine/scene/SceneInternals.h"

namespace engine {

void Component::SetEnabled(bool enabled) {
  _isEnabled = enabled;
  if (_owner) Refresh();
}

void Component::Refresh() {
  // Each condition is checked again, because the previous callback may have changed it.
  if (!_isCreated && !_isDestroyed && _owner->IsActive()) {
    _isCreated = true;
    RunCallback(*this, "OnCreate", [this] { OnCreate(); });
  }
  if (!_isDestroyed) SetRunning(_isEnabled && _owner->IsActive());
  if (!_owner->IsActive()) StopAllRoutines();
}

void Component::SetRunning(bool isRunning) {
  if (_isRunning == isRunning) return;
  _isRunning = isRunning;

  SceneInternals& world = SceneInternals::Get();
  const unsigned callbacks = _class->Callbacks();
  const auto enlist = [&](CallbackList& list, bool isWanted) {
    if (isWanted) isRunning ? list.Add(*this) : list.Remove(*this);
  };
  enlist(world.starts, !_isStarted);
  enlist(world.physicsSteps, callbacks & kPhysicsStep);
  enlist(world.frames, callbacks & kFrame);
  enlist(world.lateFrames, callbacks & kLateFrame);

  if (isRunning) {
    RunCallback(*this, "OnEnable", [this] { OnEnable(); });
  } else {
    RunCallback(*this, "OnDisable", [this] { OnDisable(); });
  }
}

void Component::End() {
  // Set first, so that OnDisable cannot activate the component again.
  if (std::exchange(_isDestroyed, true)) return;
  SetRunning(false);
  if (_isCreated) RunCallback(*this, "OnDestroy", [this] { OnDestroy(); });
  StopAllRoutines();
}

RoutineHandle Component::StartRoutine(const Routine& routine) {
  RoutineHandle handle;
  if (!_owner->IsActive() || _isDestroyed) {
    Log::Error("[{0}] A routine cannot start: \"{1}\" is not active", TypeName(), _owner->Name());
    return handle;
  }
  handle._state = routine._state;
  if (routine._state) Routines::Start(routine._state, *this);
  return handle;
}

void Component::StopAllRoutines() {
  if (_routines) Routines::StopAll(*this);
}

}  // namespace engine
