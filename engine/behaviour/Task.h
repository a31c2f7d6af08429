// This folder has behaviour trees and state machines that are defined in files. Their leaves are tasks of the game.
// Start reading with BehaviourGraph.h.
#pragma once

#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Object.h"
#include "engine/describe/ClassInfo.h"

namespace engine {

class Blackboard;
class BehaviourNode;

// Optional: the task had no result. A sequence then continues as after a success, and a "first" node as after a
// failure.
ENGINE_ENUM(TaskStatus, uint8_t, Failure = 0, Success = 1, Running = 2, Optional = 5);

// Base class of everything that a graph refers to by class name. The described fields are its parameters. Each use in a
// graph has its own instance.
class Task : public Object {
 public:
  // Called once after the parameters were set. If it throws an exception, the graph is not loaded.
  virtual void Initialize(const Blackboard&) {}
  virtual std::string Info() const { return TypeName(); }  // a description for testers
};

class ConditionTask : public Task {
 public:
  virtual bool Check() = 0;
};

// A run consists of Start, then Tick until it no longer returns Running, then Stop. If the run is interrupted, Stop is
// called before the next task starts.
class ActionTask : public Task {
 public:
  virtual void Start() {}
  virtual TaskStatus Tick() = 0;
  virtual void Stop() {}
};

// Decides whether to tick its single child node, and which status to return. If the decorator no longer returns
// Running, a running child is interrupted.
class DecoratorTask : public Task {
 public:
  virtual void Start() {}  // called before the first tick of a run
  virtual TaskStatus Execute(BehaviourNode& child) = 0;
  // Whether the result may change in a later tick. A "first" node then also ticks this branch while a later one is
  // running.
  virtual bool IsWatchful() const { return false; }
};

// Runs its child for a random time between minSec and maxSec, and then succeeds.
class TimeLimitDecorator : public DecoratorTask {
 public:
  float minSec = 1, maxSec = 1;

  void Start() override;
  TaskStatus Execute(BehaviourNode& child) override;

  static void Describe(ClassBuilder<TimeLimitDecorator>& is);

 private:
  float _endsAt = 0;  // game time in seconds
};

}  // namespace engine
