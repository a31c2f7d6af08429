#include "engine/behaviour/BehaviourNodes.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

bool IsIgnored(TaskStatus status) {
  return status == TaskStatus::Failure || status == TaskStatus::Optional;
}

}  // namespace

TaskStatus BehaviourNode::Tick() {
  if (!std::exchange(_isRunning, true)) OnBegin();
  const TaskStatus status = OnTick();
  if (status != TaskStatus::Running) Interrupt();
  return status;
}

void BehaviourNode::Interrupt() {
  if (std::exchange(_isRunning, false)) OnEnd();
}

YieldingBranches::Offer::Offer(YieldingBranches& all, BehaviourNode& branch)
    : _all(all), _branch(branch), _earlier(std::exchange(all._latest, this)) {}

void YieldingBranches::Interrupt() const {
  for (const Offer* offer = _latest; offer; offer = offer->_earlier) offer->_branch.Interrupt();
}

void TaskBinding::Apply() const {
  if (kind == TypeKind::Float) *static_cast<float*>(parameter) = static_cast<float>(*variable);
  if (kind == TypeKind::Int32) *static_cast<int*>(parameter) = static_cast<int>(*variable);
  if (kind == TypeKind::Bool) *static_cast<bool*>(parameter) = *variable != 0;
}

bool BehaviourCondition::Holds() const {
  if (kind == Kind::Task) return task.Current().Check();
  if (kind == Kind::All) return std::ranges::all_of(parts, &BehaviourCondition::Holds);
  return std::ranges::any_of(parts, &BehaviourCondition::Holds) == (kind == Kind::Any);
}

void ActionNode::OnBegin() {
  _yielding.Interrupt();
  _action.Current().Start();
}

// --- nodes with one child

void ParentNode::AddActiveBranch(std::string& text) const {
  if (_child->IsRunning()) _child->AddActiveBranch(text);
}

TaskStatus GuardNode::OnTick() {
  const bool isTested = _tested == Tested::AtEachTick || !_child->IsRunning();
  return !isTested || _condition.Holds() ? _child->Tick() : TaskStatus::Failure;
}

// Starts the next run in the same tick in which the last one ended, because ticks may be rare. But each tick only
// starts one run.
TaskStatus RepeatNode::OnTick() {
  const bool hasRun = _child->IsRunning();
  if (_child->Tick() != TaskStatus::Running && hasRun) _child->Tick();
  return TaskStatus::Running;
}

// --- nodes with several children

void CompositeNode::AddActiveBranch(std::string& text) const {
  const char* separator = "";
  for (const BehaviourNodePtr& child : _children) {
    std::string branch;
    if (child->IsRunning()) child->AddActiveBranch(branch);
    if (!branch.empty()) text += std::exchange(separator, " + ") + branch;
  }
}

void CompositeNode::OnEnd() {
  for (const BehaviourNodePtr& child : _children) child->Interrupt();
}

TaskStatus SequenceNode::OnTick() {
  for (; _current < _children.size(); ++_current) {
    const TaskStatus status = _children[_current]->Tick();
    if (status == TaskStatus::Running || status == TaskStatus::Failure) return status;
  }
  return TaskStatus::Success;
}

TaskStatus FirstNode::OnTick() {
  for (size_t earlier = 0; earlier < _current; ++earlier) {
    if (!_children[earlier]->IsWatchful()) continue;
    const YieldingBranches::Offer offer(_yielding, *_children[_current]);
    const TaskStatus status = _children[earlier]->Tick();
    if (IsIgnored(status)) continue;
    _children[std::exchange(_current, earlier)]->Interrupt();
    return status;
  }
  for (; _current < _children.size(); ++_current) {
    const TaskStatus status = _children[_current]->Tick();
    if (!IsIgnored(status)) return status;
  }
  return TaskStatus::Failure;
}

TaskStatus ParallelNode::OnTick() {
  const bool isFirstTick = std::exchange(_current, 1) == 0;
  const TaskStatus status = _children.front()->Tick();
  if (status != TaskStatus::Running) return status;
  for (size_t beside = 1; beside < _children.size(); ++beside) {
    if (isFirstTick || _children[beside]->IsRunning()) _children[beside]->Tick();
  }
  return status;
}

// --- state machines

void StateMachineNode::AddActiveBranch(std::string& text) const {
  const State& state = _states[_current];
  text += state.name;
  if (!state.tree->IsRunning()) return;
  text += " > ";
  state.tree->AddActiveBranch(text);
}

void StateMachineNode::Enter(size_t state) {
  _states[_current].tree->Interrupt();
  _current = state;
  _isDone = false;
}

bool StateMachineNode::TakeTransition() {
  const auto take = [this](const Transition& transition) {
    if ((transition.awaitsEnd && !_isDone) || !transition.condition.Holds()) return false;
    Enter(transition.to);
    return true;
  };
  return std::ranges::any_of(_fromAnyState, [&](const Transition& any) { return any.to != _current && take(any); }) ||
         std::ranges::any_of(_states[_current].transitions, take);
}

// Ticks the current state. If that ends at once, the next one runs in the same tick. The number of steps is limited,
// because the states may form a cycle.
TaskStatus StateMachineNode::OnTick() {
  TakeTransition();
  for (size_t step = 0; step < _states.size() && !_isDone; ++step) {
    _isDone = _states[_current].tree->Tick() != TaskStatus::Running;
    if (!_isDone || !TakeTransition()) break;
  }
  return TaskStatus::Running;
}

}  // namespace engine
