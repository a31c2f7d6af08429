#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/Routine.h"

namespace engine {

enum class RoutineStage : uint8_t { PhysicsStep, Frame, EndOfFrame };

// One coroutine, wherever it stands.
struct RoutineState : std::enable_shared_from_this<RoutineState> {
  struct Wait {
    RoutineStage stage = RoutineStage::Frame;
    int since = 0;                          // the moment at which it began
    std::function<bool()> isOver;           // null: over at the next stage of its kind
    const RoutineState* awaited = nullptr;  // the started routine whose end it is about
  };

  ~RoutineState() { End(); }
  // Runs to the next wait; false at the end, and from inside itself.
  bool Advance();
  // Destroys the coroutine with its locals.
  void End();
  // The one that really waits.
  const RoutineState& Innermost() const { return nested ? nested->Innermost() : *this; }
  bool IsDue(RoutineStage stage, int moment);
  // The routine is a method, and its object is gone.
  bool HasLostObject() const;

  std::coroutine_handle<Routine::promise_type> coroutine;  // null once it has ended
  std::shared_ptr<RoutineState> nested;                    // runs in its place
  std::exception_ptr error;                                // what ended it
  Wait wait;
  std::vector<std::weak_ptr<RoutineState>> waiters;  // routines that began to wait for this one's end
  // While it is started:
  Component* driver = nullptr;
  RoutineState *earlier = nullptr, *later = nullptr;  // of the driver's
  size_t place = 0;                                   // among all

  bool isAdvancing = false;
  bool isStopped = false;
};

// The started routines.
class Routines {
 public:
  static void Start(const std::shared_ptr<RoutineState>& routine, Component& driver);
  static void Stop(RoutineState& routine);
  static void StopAll(const Component& driver);

  // Counts up with every stage of every frame: what began to wait at a moment is not over within it.
  static int NextMoment();
  // Resumes those whose wait began before the moment and is over.
  static void Resume(RoutineStage stage, int moment);
};

}  // namespace engine
