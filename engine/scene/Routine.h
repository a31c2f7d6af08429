#pragma once

#include <coroutine>
#include <functional>
#include <memory>

#include "engine/base/Object.h"

namespace engine {

class Component;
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

// Work that goes on over several frames: a coroutine that belongs to a component and dies with it.
//
//   Routine Lobby::OfferPacks() {
//     co_await WaitSeconds(0.5f);
//     while (Popups().OpenCount() > 0) co_await NextFrame();
//     co_await OtherRoutine();               // waits for its end
//   }
//   StartRoutine(OfferPacks());
//
// Parameters that a routine uses after its first wait are taken by value. An error that leaves a routine ends it and is
// logged.
class [[nodiscard]] Routine {
 public:
  struct promise_type;

  Routine(Routine&& other) noexcept;
  Routine& operator=(Routine&& other) noexcept;
  ~Routine();

  // Steps by hand, for a routine that no component drives: runs to the next wait, without waiting. False at its end.
  bool Step();

 private:
  friend class Component;
  friend class FrameLoop;
  friend struct RoutineState;
  explicit Routine(std::coroutine_handle<promise_type> handle) : _handle(handle) {}
  std::coroutine_handle<promise_type> _handle;
};

// Names a started routine. Copies name the same one.
class RoutineHandle {
 public:
  bool IsRunning() const;
  void Stop();

 private:
  friend class Component;
  friend class FrameLoop;
  std::weak_ptr<RoutineState> _state;
};

}  // namespace engine
