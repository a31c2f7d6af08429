#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/behaviour/Blackboard.h"
#include "engine/behaviour/Task.h"

namespace engine {

class YieldingBranches;

// One agent's copy of a graph. It moves only when it is ticked, and a tick neither allocates nor looks for a name.
//
// "assets/<path>.json" holds one node. A node answers each tick with a TaskStatus, and is one of these:
//   "Roam"                                    an ActionTask, by its class
//   { "task": "Roam", "radius": 5 }           the same with parameters; "$name" is a number of the blackboard
//   { "sequence": [A, B] }                    one after the other, until one fails
//   { "first": [A, B] }                       the first that does not fail. While B runs, A is asked again at each tick
//                                             if it is an "if" or a watchful decorator, and interrupts B
//   { "parallel": [A, B] }                    lasts as long as A; B runs once beside it
//   { "repeat": A }                           for ever
//   { "if": CONDITION, "do": A }              fails as soon as the condition does not hold
//   { "when": CONDITION, "do": A }            asks only before A begins
//   { "decorator": "TimeLimitDecorator", "maxSec": 3, "do": A }
//   { "graph": "path", "with": {"goal": A} }  another file, in which { "slot": "goal" } stands for A
//   { "slot": "fight", "else": B }            B where nothing fills the slot
//   { "states": [ { "name": "Calm", "do": A, "transitions": [ { "to": "Angry", "if": CONDITION },
//                                                             { "to": "Asleep", "done": true } ] }, ... ],
//     "fromAny": [ { "to": "Dead", "if": CONDITION } ] }
// A machine begins in its first state and never ends. Of the transitions the first that holds is taken, those from any
// state before the others; "done" waits for the end of the state's node.
//
// A condition is a ConditionTask, written as an action is, or { "all": [...] }, { "any": [...] }, { "not": CONDITION }.
// A file's node may add "variables": { "name": 5 }, for the numbers that the blackboard does not have yet.
class BehaviourGraph {
 public:
  // The blackboard must outlive the graph. Null, with the reason in the log, for a graph that is missing or has
  // anything in it that is not known.
  static std::unique_ptr<BehaviourGraph> Load(std::string_view path, Blackboard& blackboard);
  static std::unique_ptr<BehaviourGraph> Read(std::string_view json, std::string_view name, Blackboard& blackboard);
  ~BehaviourGraph();  // stops it

  // One that has ended, or was stopped, begins anew. An error that leaves a task is logged, and stops the graph for
  // good.
  TaskStatus Tick();
  void Stop();
  void Abandon();  // running tasks do not end: what they would put back is gone. Nothing follows

  std::string ActiveBranch() const;  // in one line: "Alive > Roam"

 private:
  explicit BehaviourGraph(std::string_view name);
  static std::unique_ptr<BehaviourGraph> Build(std::string_view name, Blackboard& blackboard, const auto& readRoot);

  const std::string _name;
  const std::unique_ptr<YieldingBranches> _yielding;
  std::unique_ptr<BehaviourNode> _root;
  bool _hasFailed = false;
};

}  // namespace engine
