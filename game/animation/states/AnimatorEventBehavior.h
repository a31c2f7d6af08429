#pragma once

#include <algorithm>
#include <any>
#include <map>
#include <vector>

#include "engine/animation/StateBehaviour.h"
#include "engine/base/Callback.h"
#include "engine/describe/ClassInfo.h"
#include "game/animation/states/BaseStateHandler.h"

// Put on states of a controller, it tells listeners that they begin, go on and end: first those of every state, then
// those of this one.
class AnimatorEventBehavior : public engine::StateBehaviour {
 public:
  // These hear the hash of the state's full path. A second time is an error.
  template <class T>
  void AddAnyStateListener(T* receiver, void (T::*method)(int, StateEventType)) {
    if (std::ranges::any_of(anyStateEventsCollection, IsListener(receiver, method))) return ReportDuplicate();
    anyStateEventsCollection.push_back({receiver, method, {receiver, method}});
  }
  template <class T>
  void RemoveAnyStateListener(T* receiver, void (T::*method)(int, StateEventType)) {
    std::erase_if(anyStateEventsCollection, IsListener(receiver, method));
  }

  // A state takes each method once, whoever's it is.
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
  // Listeners for every state stay.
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
