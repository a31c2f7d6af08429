#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/behaviour/Blackboard.h"
#include "engine/behaviour/Task.h"

namespace engine {

class YieldingBranches;

// One agent's instance of a graph. It only runs when Tick is called. A tick does not allocate memory or look up names.
//
// "assets/<path>.json" contains one node. Each tick of a node returns a TaskStatus. These are the types of nodes:
//   "Roam"                                    an ActionTask, by its class
//   { "task": "Roam", "radius": 5 }           the same with parameters; "$name" is a number of the blackboard
//   { "sequence": [A, B] }                    runs them one after another, until one fails
//   { "first": [A, B] }                       runs the first one that does not fail. While B runs, A is also ticked if
//                                             it is an "if" or a decorator with IsWatchful(), and interrupts B unless
//                                             it fails
//   { "parallel": [A, B] }                    ends with A; B runs once at the same time
//   { "repeat": A }                           repeats forever
//   { "if": CONDITION, "do": A }              fails as soon as the condition is false
//   { "when": CONDITION, "do": A }            only checks the condition before A starts
//   { "decorator": "TimeLimitDecorator", "maxSec": 3, "do": A }
//   { "graph": "path", "with": {"goal": A} }  another file, in which { "slot": "goal" } stands for A
//   { "slot": "fight", "else": B }            B if the slot is empty
//   { "states": [ { "name": "Calm", "do": A, "transitions": [ { "to": "Angry", "if": CONDITION },
//                                                             { "to": "Asleep", "done": true } ] }, ... ],
//     "fromAny": [ { "to": "Dead", "if": CONDITION } ] }
// A state machine starts in its first state and never ends. It takes the first transition whose condition is true, and
// checks those in "fromAny" before the others. "done" waits until the state's node has ended.
//
// A condition is a ConditionTask, in the same format as an action, or { "all": [...] }, { "any": [...] }, { "not":
// CONDITION }. The root node of a file may have "variables": { "name": 5 }. They set numbers that the blackboard does
// not have yet.
class BehaviourGraph {
 public:
  // Returns null and logs the reason if the graph is missing or contains anything unknown. The blackboard must outlive
  // the graph.
  static std::unique_ptr<BehaviourGraph> Load(std::string_view path, Blackboard& blackboard);
  static std::unique_ptr<BehaviourGraph> Read(std::string_view json, std::string_view name, Blackboard& blackboard);
  ~BehaviourGraph();  // stops the graph

  // Continues the graph. If it has ended or was stopped, this starts it again. If a task throws an exception, it is
  // logged and the graph is stopped permanently.
  TaskStatus Tick();
  void Stop();
  // Drops running tasks without calling their Stop, because the objects that they would restore no longer exist. Do not
  // use the graph afterwards.
  void Abandon();

  std::string ActiveBranch() const;  // for testers, for example "Alive > Roam"

 private:
  explicit BehaviourGraph(std::string_view name);
  static std::unique_ptr<BehaviourGraph> Build(std::string_view name, Blackboard& blackboard, const auto& readRoot);

  const std::string _name;
  const std::unique_ptr<YieldingBranches> _yielding;
  std::unique_ptr<BehaviourNode> _root;
  bool _hasFailed = false;
};

}  // namespace engine
