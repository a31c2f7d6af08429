// This folder lets data decide what somebody does: graphs of states and trees, whose leaves are the game's tasks.
// Begin with BehaviourGraph.h.
#pragma once

#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Object.h"
#include "engine/describe/ClassInfo.h"

namespace engine {

class Blackboard;
class BehaviourNode;

// Optional is no result at all: whoever is above passes it over.
ENGINE_ENUM(TaskStatus, uint8_t, Failure = 0, Success = 1, Running = 2, Optional = 5);

// What a graph names by its class. The described fields are its parameters. Each place in a graph has its own.
class Task : public Object {
 public:
  // Once, when its parameters are set. An error that leaves it refuses the graph.
  virtual void Initialize(const Blackboard&) {}
  virtual std::string Info() const { return TypeName(); }  // for testers
};

class ConditionTask : public Task {
 public:
  virtual bool Check() = 0;
};

// A run is Start, Tick until that answers something else than Running, and Stop. Stop also comes when the run is
// interrupted, and always before the Start of whatever takes its place.
class ActionTask : public Task {
 public:
  virtual void Start() {}
  virtual TaskStatus Tick() = 0;
  virtual void Stop() {}
};

// Stands above one node, and decides whether that is ticked and what comes of it. A child that still runs when the
// decorator answers something else than Running is interrupted.
class DecoratorTask : public Task {
 public:
  virtual void Start() {}  // before the first tick of a run
  virtual TaskStatus Execute(BehaviourNode& child) = 0;
  // Whether it may have another mind in a later tick, so that "first" asks again.
  virtual bool IsWatchful() const { return false; }
};

// Lets its child run for a time that is drawn for each run, and succeeds then.
class TimeLimitDecorator : public DecoratorTask {
 public:
  float minSec = 1, maxSec = 1;

  void Start() override;
  TaskStatus Execute(BehaviourNode& child) override;

  static void Describe(ClassBuilder<TimeLimitDecorator>& is);

 private:
  float _endsAt = 0;  // game time
};

}  // namespace engine
