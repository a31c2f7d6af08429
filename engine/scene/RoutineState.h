#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/Routine.h"

namespace engine {

enum class RoutineStage : uint8_t { PhysicsStep, Frame, EndOfFrame };

// The state of one coroutine.
struct RoutineState : std::enable_shared_from_this<RoutineState> {
  struct Wait {
    RoutineStage stage = RoutineStage::Frame;
    int64_t since = 0;                      // the moment at which the wait began, see NextMoment
    std::function<bool()> isOver;           // whether the wait is over; null: it ends when its `stage` is next reached
    const RoutineState* awaited = nullptr;  // the started routine whose end this one awaits
  };

  ~RoutineState() { End(); }
  // Continues to the next wait. Returns false at the end, or if the coroutine is already being executed.
  bool Advance();
  // Destroys the coroutine with its locals.
  void End();
  // The innermost nested routine, which does the waiting.
  const RoutineState& Innermost() const { return nested ? nested->Innermost() : *this; }
  bool IsDue(RoutineStage stage, int64_t moment);
  // Whether the routine is a method whose object has been destroyed.
  bool HasLostObject() const;

  std::coroutine_handle<Routine::promise_type> coroutine;  // null once it has ended
  std::shared_ptr<RoutineState> nested;                    // an awaited routine that runs as part of this one
  std::exception_ptr error;                                // the exception that ended it
  Wait wait;
  std::vector<std::weak_ptr<RoutineState>> waiters;  // routines that wait for the end of this one
  // `driver`, `earlier`, `later` and `place` are only valid while the routine is started.
  Component* driver = nullptr;
  RoutineState *earlier = nullptr, *later = nullptr;  // linked list of the driver's routines
  size_t place = 0;                                   // index in the list of all started routines

  bool isAdvancing = false;
  bool isStopped = false;
};

// The started routines.
class Routines {
 public:
  static void Start(const std::shared_ptr<RoutineState>& routine, Component& driver);
  static void Stop(RoutineState& routine);
  static void StopAll(const Component& driver);

  // Starts the next moment and returns its number. Each stage of each frame is a moment. A wait that begins at a moment
  // cannot end within the same moment.
  static int64_t NextMoment();
  // Resumes the routines whose wait began before `moment` and is over.
  static void Resume(RoutineStage stage, int64_t moment);
};

}  // namespace engine
