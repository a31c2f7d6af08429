#include "engine/scene/Routine.h"

#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/Component.h"
#include "engine/scene/RoutineState.h"
#include "engine/scene/SceneInternals.h"

namespace engine {

namespace {

// All started routines, in the order of their start. Those that have stopped since the last frame are null.
auto& started = *new std::vector<std::shared_ptr<RoutineState>>;
bool hasGaps = false;
int64_t moment = 0;
RoutineState* running = nullptr;  // the started routine that is being executed

// Runs a started routine to its next wait. If it ends, the routines that wait for it continue.
void Run(const std::shared_ptr<RoutineState>& routine) {
  const Component* const driver = routine->driver;
  const InCallback inCallback;
  RoutineState* const outer = std::exchange(running, routine.get());
  const bool isWaiting = routine->Advance();
  running = outer;
  if (isWaiting) return;
  if (routine->error) {
    try {
      std::rethrow_exception(routine->error);
    } catch (const std::exception& error) {
      Log::Exception(driver->TypeName(), error);
    }
  }
  Routines::Stop(*routine);
  for (const std::weak_ptr<RoutineState>& waiter : std::exchange(routine->waiters, {})) {
    const std::shared_ptr<RoutineState> other = waiter.lock();
    if (other && other->driver && !other->isAdvancing && other->Innermost().wait.awaited == routine.get()) Run(other);
  }
}

}  // namespace

// --- one routine

bool RoutineState::Advance() {
  if (!coroutine || isAdvancing) return false;
  isAdvancing = true;
  isStopped = false;
  do {
    if (nested) {
      if (nested->Advance()) break;
      nested.reset();
      if (isStopped) break;
    }
    if (HasLostObject()) {
      End();
      break;
    }
    wait = {};
    coroutine.resume();
    if (coroutine.done()) End();
  } while (nested && !isStopped);
  isAdvancing = false;
  return coroutine != nullptr;
}

void RoutineState::End() {
  if (!coroutine) return;
  // The nested routine may still use local variables of this coroutine, so it must be destroyed before them. Without
  // this reference to it, destroying the coroutine does that in the right order.
  nested.reset();
  std::exchange(coroutine, nullptr).destroy();
}

bool RoutineState::IsDue(RoutineStage stage, int64_t moment) {
  const RoutineState& innermost = Innermost();
  const Wait& wait = innermost.wait;
  if (isAdvancing || wait.stage != stage || wait.since >= moment) return false;
  if (!wait.isOver || innermost.HasLostObject()) return true;
  // The condition may stop this routine, and then `driver` is reset. So remember the component for the log.
  const Component& waitingComponent = *driver;
  isAdvancing = true;
  bool isOver = false;
  try {
    isOver = wait.isOver();
  } catch (const std::exception& error) {
    Log::Exception(waitingComponent.TypeName(), error);
    Routines::Stop(*this);
  }
  isAdvancing = false;
  return isOver && driver;
}

bool RoutineState::HasLostObject() const {
  return coroutine && coroutine.promise()._isMethod && !coroutine.promise()._object;
}

// --- the list of started routines

void Routines::Start(const std::shared_ptr<RoutineState>& routine, Component& driver) {
  Stop(*routine);
  if (!routine->coroutine) return;
  routine->driver = &driver;
  routine->earlier = std::exchange(driver._routines, routine.get());
  if (routine->earlier) routine->earlier->later = routine.get();
  routine->place = started.size();
  started.push_back(routine);
  if (!routine->isAdvancing) Run(std::shared_ptr(routine));
}

void Routines::Stop(RoutineState& routine) {
  if (!routine.driver) return;
  (routine.later ? routine.later->earlier : routine.driver->_routines) = routine.earlier;
  if (routine.earlier) routine.earlier->later = routine.later;
  routine.driver = nullptr;
  routine.earlier = routine.later = nullptr;
  hasGaps = true;
  routine.isStopped = true;
  // Destroying a routine may run any code, so remove it from the list first.
  const std::shared_ptr<RoutineState> last = std::move(started[routine.place]);
}

void Routines::StopAll(const Component& driver) {
  while (driver._routines) Stop(*driver._routines);
}

int64_t Routines::NextMoment() {
  return ++moment;
}

void Routines::Resume(RoutineStage stage, int64_t moment) {
  if (std::exchange(hasGaps, false)) {
    std::erase(started, nullptr);
    for (size_t i = 0; i < started.size(); ++i) started[i]->place = i;
  }
  for (size_t i = 0; i < started.size(); ++i) {
    const std::shared_ptr<RoutineState> routine = started[i];
    if (routine && routine->IsDue(stage, moment)) Run(routine);
  }
}

// --- handles

bool Routine::Step() const {
  if (!_state) return false;
  // keeps the state alive, because the routine may destroy its last reference
  const std::shared_ptr<RoutineState> state = _state;
  if (state->Advance()) return true;
  if (!state->coroutine) Routines::Stop(*state);
  if (const std::exception_ptr error = std::exchange(state->error, nullptr)) std::rethrow_exception(error);
  return false;
}

bool Routine::IsDone() const {
  return !_state || !_state->coroutine;
}

bool RoutineHandle::IsRunning() const {
  const std::shared_ptr<RoutineState> state = _state.lock();
  return state && state->driver;
}

void RoutineHandle::Stop() const {
  if (const std::shared_ptr<RoutineState> state = _state.lock()) Routines::Stop(*state);
}

// --- inside the coroutine

Routine Routine::promise_type::get_return_object() {
  auto state = std::make_shared<RoutineState>();
  state->coroutine = std::coroutine_handle<promise_type>::from_promise(*this);
  _state = state.get();
  return Routine(std::move(state));
}

void Routine::promise_type::unhandled_exception() {
  _state->error = std::current_exception();
}

Routine::promise_type::Pause Routine::promise_type::Wait(RoutineStage stage, std::function<bool()> isOver) {
  _state->wait = {stage, moment, std::move(isOver)};
  return {false};
}

Routine::promise_type::Pause Routine::promise_type::await_transform(NextFrame) {
  return Wait(RoutineStage::Frame);
}
Routine::promise_type::Pause Routine::promise_type::await_transform(EndOfFrame) {
  return Wait(RoutineStage::EndOfFrame);
}
Routine::promise_type::Pause Routine::promise_type::await_transform(NextPhysicsStep) {
  return Wait(RoutineStage::PhysicsStep);
}

Routine::promise_type::Pause Routine::promise_type::await_transform(WaitSeconds wait) {
  const double end = SceneInternals::Get().GameSecondsIn(wait.seconds);
  return Wait(RoutineStage::Frame, [end] { return SceneInternals::Get().gameSeconds >= end; });
}

Routine::promise_type::Pause Routine::promise_type::await_transform(WaitRealSeconds wait) {
  const double end = Time::RealSinceStart() + wait.seconds - SceneInternals::kTimeEpsilon;
  return Wait(RoutineStage::Frame, [end] { return Time::RealSinceStart() >= end; });
}

Routine::promise_type::Pause Routine::promise_type::await_transform(WaitUntil wait) {
  if (wait.condition()) return {true};
  return Wait(RoutineStage::Frame, std::move(wait.condition));
}

Routine::promise_type::Pause Routine::promise_type::await_transform(WaitWhile wait) {
  return await_transform(WaitUntil{[condition = std::move(wait.condition)] { return !condition(); }});
}

Routine::promise_type::Pause Routine::promise_type::await_transform(const RoutineHandle& routine) {
  const Pause pause = await_transform(WaitUntil{[routine] { return !routine.IsRunning(); }});
  if (pause.isOver) return pause;
  RoutineState& awaited = *routine._state.lock();
  _state->wait.awaited = &awaited;
  if (running) awaited.waiters.push_back(running->weak_from_this());
  return pause;
}

Routine::promise_type::NestedPause Routine::promise_type::await_transform(const Routine& routine) {
  if (routine._state && !routine._state->driver) {
    _state->nested = routine._state;
    return {routine._state};
  }
  // The routine is already driven by a component, or it has no coroutine. So this one does not run it, and only waits
  // for its end.
  RoutineHandle handle;
  handle._state = routine._state;
  return {nullptr, await_transform(handle).isOver};
}

void Routine::promise_type::NestedPause::await_resume() const {
  if (nested && nested->error) std::rethrow_exception(std::exchange(nested->error, nullptr));
}

}  // namespace engine
