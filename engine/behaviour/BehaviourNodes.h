// The nodes of a loaded graph. BehaviourGraph.h describes their JSON format.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/behaviour/Task.h"

namespace engine {

class BehaviourNode {
 public:
  virtual ~BehaviourNode() = default;

  TaskStatus Tick();
  void Interrupt();  // does nothing if it is not running
  bool IsRunning() const { return _isRunning; }

  // Whether a "first" node also ticks this branch while a later one is running.
  virtual bool IsWatchful() const { return false; }
  virtual void AddActiveBranch(std::string& text) const = 0;  // only call it while the node is running

 protected:
  virtual void OnBegin() {}
  virtual TaskStatus OnTick() = 0;
  virtual void OnEnd() = 0;  // called at the end of every run, even if it was interrupted

 private:
  bool _isRunning = false;
};

using BehaviourNodePtr = std::unique_ptr<BehaviourNode>;

// The running branches that must be interrupted before another action starts. While a "first" node runs one of its
// branches, it also ticks the earlier ones, which have priority. If one of these starts an action, the running branch
// must have stopped before that.
class YieldingBranches {
 public:
  // Marks a running branch as interruptible while this object exists.
  class Offer {
   public:
    Offer(YieldingBranches& all, BehaviourNode& branch);
    Offer(const Offer&) = delete;
    ~Offer() { _all._latest = _earlier; }

   private:
    friend class YieldingBranches;
    YieldingBranches& _all;
    BehaviourNode& _branch;
    Offer* const _earlier;
  };

  void Interrupt() const;

 private:
  Offer* _latest = nullptr;
};

// Copies the value of a blackboard variable to a parameter of a task.
struct TaskBinding {
  const double* variable;
  TypeKind kind;  // Bool, Int32 or Float
  void* parameter;

  void Apply() const;
};

template <class Kind>
struct BoundTask {
  std::unique_ptr<Kind> task;
  std::vector<TaskBinding> bindings;

  Kind& Current() const {
    for (const TaskBinding& binding : bindings) binding.Apply();
    return *task;
  }
};

struct BehaviourCondition {
  enum class Kind { Task, All, Any, Not };

  bool Holds() const;

  Kind kind = Kind::All;  // Kind::All without parts is always true
  BoundTask<ConditionTask> task;
  std::vector<BehaviourCondition> parts;
};

class ActionNode final : public BehaviourNode {
 public:
  ActionNode(BoundTask<ActionTask> action, const YieldingBranches& yielding)
      : _action(std::move(action)), _yielding(yielding) {}
  void AddActiveBranch(std::string& text) const override { text += _action.task->Info(); }

 private:
  void OnBegin() override;
  TaskStatus OnTick() override { return _action.Current().Tick(); }
  void OnEnd() override { _action.task->Stop(); }

  const BoundTask<ActionTask> _action;
  const YieldingBranches& _yielding;  // shared by all nodes of the graph
};

// --- nodes with one child

class ParentNode : public BehaviourNode {
 public:
  explicit ParentNode(BehaviourNodePtr child) : _child(std::move(child)) {}
  void AddActiveBranch(std::string& text) const override;

 protected:
  void OnEnd() override { _child->Interrupt(); }

  const BehaviourNodePtr _child;
};

class GuardNode final : public ParentNode {
 public:
  enum class Tested { AtEachTick, AtItsStart };

  GuardNode(BehaviourCondition condition, Tested tested, BehaviourNodePtr child)
      : ParentNode(std::move(child)), _condition(std::move(condition)), _tested(tested) {}
  bool IsWatchful() const override { return _tested == Tested::AtEachTick; }

 private:
  TaskStatus OnTick() override;

  const BehaviourCondition _condition;
  const Tested _tested;
};

class RepeatNode final : public ParentNode {
 public:
  using ParentNode::ParentNode;

 private:
  TaskStatus OnTick() override;
};

class DecoratorNode final : public ParentNode {
 public:
  DecoratorNode(BoundTask<DecoratorTask> decorator, BehaviourNodePtr child)
      : ParentNode(std::move(child)), _decorator(std::move(decorator)) {}
  bool IsWatchful() const override { return _decorator.task->IsWatchful(); }

 private:
  void OnBegin() override { _decorator.Current().Start(); }
  TaskStatus OnTick() override { return _decorator.Current().Execute(*_child); }

  const BoundTask<DecoratorTask> _decorator;
};

// --- nodes with several children

class CompositeNode : public BehaviourNode {
 public:
  explicit CompositeNode(std::vector<BehaviourNodePtr> children) : _children(std::move(children)) {}
  void AddActiveBranch(std::string& text) const override;

 protected:
  void OnBegin() override { _current = 0; }
  void OnEnd() override;

  const std::vector<BehaviourNodePtr> _children;
  size_t _current = 0;
};

class SequenceNode final : public CompositeNode {
 public:
  using CompositeNode::CompositeNode;

 private:
  TaskStatus OnTick() override;
};

class FirstNode final : public CompositeNode {
 public:
  FirstNode(std::vector<BehaviourNodePtr> children, YieldingBranches& yielding)
      : CompositeNode(std::move(children)), _yielding(yielding) {}

 private:
  TaskStatus OnTick() override;

  YieldingBranches& _yielding;  // shared by all nodes of the graph
};

class ParallelNode final : public CompositeNode {
 public:
  using CompositeNode::CompositeNode;

 private:
  TaskStatus OnTick() override;
};

class StateMachineNode final : public BehaviourNode {
 public:
  struct Transition {
    size_t to = 0;
    bool awaitsEnd = false;  // waits until the state's node has ended
    BehaviourCondition condition;
  };
  struct State {
    std::string name;
    BehaviourNodePtr tree;
    std::vector<Transition> transitions;
  };

  StateMachineNode(std::vector<State> states, std::vector<Transition> fromAnyState)
      : _states(std::move(states)), _fromAnyState(std::move(fromAnyState)) {}
  void AddActiveBranch(std::string& text) const override;

 private:
  void OnBegin() override { Enter(0); }
  TaskStatus OnTick() override;
  void OnEnd() override { _states[_current].tree->Interrupt(); }
  void Enter(size_t state);
  bool TakeTransition();

  const std::vector<State> _states;
  const std::vector<Transition> _fromAnyState;
  size_t _current = 0;
  bool _isDone = false;
};

}  // namespace engine
