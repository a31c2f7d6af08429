#pragma once

#include <string>
#include <vector>

#include "engine/animation/StateBehaviour.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Animator;
}

// Raises one event in each frame in which its state is playing, and another at the end of the state. Only
// MapAnimatedObjectSimpleController uses it.
class StateAnimationListener : public engine::StateBehaviour {
 public:
  engine::Event<float> OnUpdate;  // the argument is the normalised time
  engine::Event<> OnExit;

  void OnStateUpdate(engine::StateMachine&, const engine::AnimatorStateInfo& state, int) override {
    OnUpdate(state.normalizedTime);
  }
  void OnStateExit(engine::StateMachine&, const engine::AnimatorStateInfo&, int) override { OnExit(); }
  static void Describe(engine::ClassBuilder<StateAnimationListener>& is);
};

// An animated object of a map that performs an action now and then. When a state with a StateAnimationListener ends,
// chooses the next state at random, and waits at its start for a random time. No map uses it yet.
class MapAnimatedObjectSimpleController : public engine::Component {
 public:
  engine::Ref<engine::Animator> animator;
  std::vector<std::string> states;
  float delayBetweenActionFrom = 0, delayBetweenActionTo = 1;  // seconds

  void OnStart() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<MapAnimatedObjectSimpleController>& is);

 private:
  void OnStateExit();

  float _currentDelay = 20, _timeSinceLastAnimation = 0;
};

// Sometimes plays an idle action that suits the weapon when a state of the menu's fighter ends.
class MenuIdleController : public engine::StateBehaviour {
 public:
  bool Enabled = true;
  std::vector<int> Allowed = {0, 2};  // suffixes of the allowed "IDLE_" states

  void OnStateExit(engine::StateMachine& animator, const engine::AnimatorStateInfo&, int) override;
  static void Describe(engine::ClassBuilder<MenuIdleController>& is);
};
