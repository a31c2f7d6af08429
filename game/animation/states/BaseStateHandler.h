#pragma once

#include "engine/animation/StateBehaviour.h"
#include "engine/base/Event.h"
#include "engine/describe/ClassInfo.h"
#include "game/animation/states/IAnimatorController.h"

// Notifies its listeners when the animator's state begins, updates and ends, while the layer has its full weight.
class BaseStateHandler : public engine::StateBehaviour {
 public:
  std::string StateName;  // identifies this handler for its listeners
  bool isEnabled = true;

  // Subscribing the same method of the same listener again has no effect.
  template <class T, class C>
  void Subscribe(T* listener, void (C::*method)(StateEventType)) {
    _onState.Remove(listener, method);
    _onState.Add(listener, method);
  }
  void Subscribe(const engine::Callback<StateEventType>& callback) { _onState.Add(callback); }
  void Unsubscribe(const engine::Object& listener) { _onState.RemoveReceiver(listener); }

  void OnStateEnter(engine::StateMachine& animator, const engine::AnimatorStateInfo& state, int layer) override;
  void OnStateUpdate(engine::StateMachine& animator, const engine::AnimatorStateInfo&, int layer) override;
  void OnStateExit(engine::StateMachine& animator, const engine::AnimatorStateInfo& state, int layer) override;
  static void Describe(engine::ClassBuilder<BaseStateHandler>& is);

 private:
  void Raise(const engine::StateMachine& animator, int layer, StateEventType type);

  engine::Event<StateEventType> _onState;
};
