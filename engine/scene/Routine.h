#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>

#include "engine/base/Object.h"

namespace engine {

class Component;
enum class RoutineStage : uint8_t;
struct RoutineState;

// The things that a routine can wait for. Each object can be awaited several times.
struct NextFrame {};
struct EndOfFrame {};  // after drawing
struct NextPhysicsStep {};
// Waits for game time, which stops at time scale 0.
struct WaitSeconds {
  float seconds;
};
struct WaitRealSeconds {
  float seconds;
};
// The condition is checked immediately, and then once a frame.
struct WaitUntil {
  std::function<bool()> condition;
};
struct WaitWhile {
  std::function<bool()> condition;
};

// A coroutine that runs over several frames. A component drives it.
//
//   Routine Lobby::OfferPacks() {
//     co_await WaitSeconds(0.5f);
//     while (Popups().OpenCount() > 0) co_await NextFrame();
//     co_await OtherRoutine();               // waits for its end; an error in it arrives here
//     co_await Scenes::LoadAsync("Lobby");   // and for the end of whatever has an IsDone(): loads, web requests
//   }
//   StartRoutine(OfferPacks());
//
// Pass parameters that are used after the first wait by value. A routine that is a method does not resume after its
// object has been destroyed. The same applies to a function whose first parameter is a reference to an object. An
// exception that leaves a routine ends it and is logged.
//
// Copies refer to the same coroutine. If it was stopped, a kept copy can start it again on any component, or step it
// manually; it continues where it was stopped. Otherwise a stopped coroutine is destroyed.
class [[nodiscard]] Routine {
 public:
  class promise_type;
  Routine() = default;  // no coroutine; counts as done

  // Continues immediately to the next wait, whether or not the previous one is over. Returns false at the end.
  // Exceptions of the coroutine are rethrown here.
  bool Step() const;
  bool IsDone() const;

 private:
  friend class Component;
  explicit Routine(std::shared_ptr<RoutineState> state) : _state(std::move(state)) {}
  std::shared_ptr<RoutineState> _state;
};

// Refers to a started routine. Another routine can wait for its end: co_await StartRoutine(Fade());
class RoutineHandle {
 public:
  bool IsRunning() const;
  // Does nothing if the routine has ended. A routine that stops itself ends at its next wait.
  void Stop() const;

 private:
  friend class Component;
  friend class Routine::promise_type;
  std::weak_ptr<RoutineState> _state;
};

class Routine::promise_type {
 public:
  promise_type() = default;
  // The compiler passes the parameters of the coroutine. For a method, the first one is its object.
  template <class First, class... Rest>
  explicit promise_type(First& first, Rest&...) {
    if constexpr (std::derived_from<std::remove_reference_t<First>, Object>) {
      _object = &first;
      _isMethod = true;
    }
  }

  Routine get_return_object();
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception();

  struct Pause {
    bool isOver;
    bool await_ready() const { return isOver; }
    void await_suspend(std::coroutine_handle<>) const {}
    void await_resume() const {}
  };
  struct NestedPause {
    std::shared_ptr<RoutineState> nested;
    bool isOver = false;
    bool await_ready() const { return isOver; }
    void await_suspend(std::coroutine_handle<>) const {}
    void await_resume() const;  // rethrows an exception of the nested routine
  };
  Pause await_transform(NextFrame);
  Pause await_transform(EndOfFrame);
  Pause await_transform(NextPhysicsStep);
  Pause await_transform(WaitSeconds wait);
  Pause await_transform(WaitRealSeconds wait);
  Pause await_transform(WaitUntil wait);
  Pause await_transform(WaitWhile wait);
  Pause await_transform(const RoutineHandle& routine);
  NestedPause await_transform(const Routine& routine);
  // Waits until IsDone() returns true. `work` can be an object; if it is destroyed, the wait also ends. Anything else,
  // such as a load handle, is copied.
  template <class T>
  requires(!std::same_as<std::remove_cvref_t<T>, Routine>) &&
      (std::derived_from<std::remove_cvref_t<T>, Object> ||
       std::copy_constructible<std::remove_cvref_t<T>>)&&requires(T& work) {
    work.IsDone();
  }
  Pause await_transform(T&& work) {
    if constexpr (std::derived_from<std::remove_cvref_t<T>, Object>) {
      return await_transform(WaitUntil{[ref = Ref(&work)] { return !ref || ref->IsDone(); }});
    } else {
      return await_transform(WaitUntil{[work]() mutable { return work.IsDone(); }});
    }
  }

 private:
  friend struct RoutineState;
  Pause Wait(RoutineStage stage, std::function<bool()> isOver = nullptr);

  RoutineState* _state = nullptr;
  Ref<const Object> _object;
  bool _isMethod = false;
};

}  // namespace engine
