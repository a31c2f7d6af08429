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

// What a routine waits for. Each may be kept and awaited again.
struct NextFrame {};
struct EndOfFrame {};  // after drawing
struct NextPhysicsStep {};
struct WaitSeconds {
  float seconds;
};  // game time: stands still at time scale 0
struct WaitRealSeconds {
  float seconds;
};
struct WaitUntil {
  std::function<bool()> condition;
};  // asked once a frame, first at once
struct WaitWhile {
  std::function<bool()> condition;
};

// Work that goes on over several frames: a coroutine that a component drives.
//
//   Routine Lobby::OfferPacks() {
//     co_await WaitSeconds(0.5f);
//     while (Popups().OpenCount() > 0) co_await NextFrame();
//     co_await OtherRoutine();               // waits for its end; an error in it arrives here
//     co_await Scenes::LoadAsync("Lobby");   // and for the end of whatever has an IsDone(): loads, web requests
//   }
//   StartRoutine(OfferPacks());
//
// Parameters that a routine uses after its first wait are taken by value. A routine that is a method never resumes once
// its object is gone; the same holds for a function whose first parameter is a reference to an object. An error that
// leaves a routine ends it and is logged.
//
// Copies name the same coroutine. Whoever keeps one can start it again after it was stopped, on any component, or step
// it by hand; it goes on where it stood. One that nobody keeps is gone once it is stopped.
class [[nodiscard]] Routine {
 public:
  class promise_type;
  Routine() = default;  // none, which counts as done

  // Runs to the next wait, without waiting for what the last one was about. False at its end. An error in it arrives
  // here.
  bool Step() const;
  bool IsDone() const;

 private:
  friend class Component;
  explicit Routine(std::shared_ptr<RoutineState> state) : _state(std::move(state)) {}
  std::shared_ptr<RoutineState> _state;
};

// Names a started routine. Copies name the same one. A routine may wait for it: co_await StartRoutine(Fade());
class RoutineHandle {
 public:
  bool IsRunning() const;
  // Harmless for a routine that has ended. From inside the routine itself, it ends at its next wait.
  void Stop() const;

 private:
  friend class Component;
  friend class Routine::promise_type;
  std::weak_ptr<RoutineState> _state;
};

class Routine::promise_type {
 public:
  promise_type() = default;
  // Called with the coroutine's parameters; those of a method begin with its object.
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
    void await_resume() const;  // throws what left the nested routine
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
  // An object, which may be gone before it is done, or a handle, which is copied.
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
