#pragma once

#include <map>
#include <vector>

#include "engine/base/Event.h"
#include "game/animation/states/IAnimatorController.h"

ENGINE_ENUM(StateAction, int32_t, StartExit, StartEnter, TransitionExitUpdate, TransitionEnterUpdate, EndExit, EndEnter,
            LoopEnd, SwitchStateExit, SwitchStateEnter, UpdateState);

struct AnimatorLayerObserverInfo {
  float currentStateNormalizedTime = 0, nextStateNormalizedTime = 0;  // normalised time within the current loop
  float transitionNormalizedTime = 0;
  bool isInTransition = false;
  int currentStateHash = 0, nextStateHash = 0;
};
using StateDelegate = engine::Callback<StateAction, const AnimatorLayerObserverInfo&>;

// Compares the states of one layer with those of the previous update, and notifies the states' listeners of changes.
// Ignores a layer whose weight is 0.
class AnimatorLayerObserver {
 public:
  using Name = engine::AnimatorName;
  AnimatorLayerObserver(const engine::Ref<IAnimatorController>& animator, int layerIndex);

  // Adding the same method of the same receiver again has no effect. If the state is already playing, the listener
  // immediately receives SwitchStateEnter.
  void AddListener(Name state, const StateDelegate& listener);
  void RemoveListener(Name state, const StateDelegate& listener);
  void RemoveListeners(Name state);
  void RemoveListeners();
  void Update();

 private:
  struct Listeners : engine::Event<StateAction, const AnimatorLayerObserverInfo&> {
    using Event::RemoveHandler;
  };
  AnimatorLayerObserverInfo Look() const;
  void TryFireEvents(int hash, StateAction action) const;

  engine::Ref<IAnimatorController> _animator;
  int _layerIndex;
  std::map<int, Listeners> _stateListeners;
  AnimatorLayerObserverInfo _seen;
  int _transitionFromStateHash = 0, _transitionToStateHash = 0;
};

// An observer for each layer of an animator.
class AnimatorObserver {
 public:
  explicit AnimatorObserver(const engine::Ref<IAnimatorController>& animator);

  int layersCount() const { return static_cast<int>(_layerObservers.size()); }
  AnimatorLayerObserver* Layer(int layerIndex);  // null if out of range
  void Update();
  void Clear();  // removes all listeners

 private:
  std::vector<AnimatorLayerObserver> _layerObservers;
};
