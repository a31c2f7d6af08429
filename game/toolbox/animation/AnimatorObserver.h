#pragma once

#include <map>
#include <vector>

#include "engine/base/Event.h"
#include "game/animation/states/IAnimatorController.h"

ENGINE_ENUM(StateAction, int32_t, StartExit, StartEnter, TransitionExitUpdate, TransitionEnterUpdate, EndExit, EndEnter,
            LoopEnd, SwitchStateExit, SwitchStateEnter, UpdateState);

struct AnimatorLayerObserverInfo {
  float currentStateNormalizedTime = 0, nextStateNormalizedTime = 0;  // within their round
  float transitionNormalizedTime = 0;
  bool isInTransition = false;
  int currentStateHash = 0, nextStateHash = 0;
};
using StateDelegate = engine::Callback<StateAction, const AnimatorLayerObserverInfo&>;

// Looks at one layer each time that it is updated, and tells the listeners of its states what has changed. A layer
// without weight is not looked at.
class AnimatorLayerObserver {
 public:
  using Name = engine::AnimatorName;
  AnimatorLayerObserver(const engine::Ref<IAnimatorController>& animator, int layerIndex);

  // The same method of the same receiver listens once. If that state plays, it hears SwitchStateEnter at once.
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

// One for each layer of an animator.
class AnimatorObserver {
 public:
  explicit AnimatorObserver(const engine::Ref<IAnimatorController>& animator);

  int layersCount() const { return static_cast<int>(_layerObservers.size()); }
  AnimatorLayerObserver* Layer(int layerIndex);  // null outside them
  void Update();
  void Clear();  // of listeners

 private:
  std::vector<AnimatorLayerObserver> _layerObservers;
};
