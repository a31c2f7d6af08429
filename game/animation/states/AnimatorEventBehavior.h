#pragma once

#include <algorithm>
#include <any>
#include <map>
#include <vector>

#include "engine/animation/StateBehaviour.h"
#include "engine/base/Callback.h"
#include "engine/describe/ClassInfo.h"
#include "game/animation/states/BaseStateHandler.h"

// Notifies listeners when states of a controller begin, loop and end. It is attached to these states. Listeners for all
// states are called first, then those for the current state.
class AnimatorEventBehavior : public engine::StateBehaviour {
 public:
  // Adds a listener for all states, which receives the hash of the state's full path. Adding a method twice logs an
  // error.
  template <class T>
  void AddAnyStateListener(T* receiver, void (T::*method)(int, StateEventType)) {
    if (std::ranges::any_of(anyStateEventsCollection, IsListener(receiver, method))) return ReportDuplicate();
    anyStateEventsCollection.push_back({receiver, method, {receiver, method}});
  }
  template <class T>
  void RemoveAnyStateListener(T* receiver, void (T::*method)(int, StateEventType)) {
    std::erase_if(anyStateEventsCollection, IsListener(receiver, method));
  }

  // Adds a listener for one state. Each method can be added only once for a state, even for different receivers.
  template <class T>
  void AddStateEvent(engine::AnimatorName stateName, T* receiver, void (T::*method)(StateEventType)) {
    if (ContainEvent(stateName, method)) return;
    OnStateEventsCollection[stateName.Hash()].push_back({receiver, method, {receiver, method}});
  }
  template <class T>
  void RemoveStateEvent(engine::AnimatorName stateName, T* receiver, void (T::*method)(StateEventType)) {
    if (!IsContainStateEvents(stateName)) return;
    std::erase_if(OnStateEventsCollection[stateName.Hash()], IsListener(receiver, method));
  }
  template <class T>
  bool ContainEvent(engine::AnimatorName stateName, void (T::*method)(StateEventType)) const {
    const auto state = OnStateEventsCollection.find(stateName.Hash());
    return state != OnStateEventsCollection.end() &&
           std::ranges::any_of(state->second, [=](const auto& listener) { return listener.Has(method); });
  }
  bool IsContainStateEvents(engine::AnimatorName stateName) const {
    return OnStateEventsCollection.contains(stateName.Hash());
  }
  // Removes the listeners for single states, but keeps those for all states.
  void Clear() { OnStateEventsCollection.clear(); }

  void OnStateEnter(engine::StateMachine&, const engine::AnimatorStateInfo& state, int) override;
  void OnStateUpdate(engine::StateMachine&, const engine::AnimatorStateInfo& state, int) override;
  void OnStateExit(engine::StateMachine&, const engine::AnimatorStateInfo& state, int) override;
  static void Describe(engine::ClassBuilder<AnimatorEventBehavior>& is);

 private:
  template <class... Args>
  struct Listener {
    engine::Ref<engine::Object> receiver;
    std::any method;
    engine::Callback<Args...> call;

    template <class Method>
    bool Has(Method other) const {
      const Method* const own = std::any_cast<Method>(&method);
      return call && own && *own == other;
    }
  };
  template <class Method>
  static auto IsListener(const engine::Object* receiver, Method method) {
    return [=](const auto& listener) { return listener.receiver == receiver && listener.Has(method); };
  }
  static void ReportDuplicate();
  void Raise(const engine::AnimatorStateInfo& state, StateEventType type);

  std::map<int, std::vector<Listener<StateEventType>>> OnStateEventsCollection;  // by the hash of the state's name
  std::vector<Listener<int, StateEventType>> anyStateEventsCollection;
};
