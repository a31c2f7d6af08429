#pragma once

#include <string>
#include <vector>

#include "engine/animation/StateBehaviour.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Animator;
}

// Tells of the state that it is on.
class StateAnimationListener : public engine::StateBehaviour {
 public:
  engine::Event<float> OnUpdate;  // with its normalised time
  engine::Event<> OnExit;

  void OnStateUpdate(engine::StateMachine&, const engine::AnimatorStateInfo& state, int) override {
    OnUpdate(state.normalizedTime);
  }
  void OnStateExit(engine::StateMachine&, const engine::AnimatorStateInfo&, int) override { OnExit(); }
  static void Describe(engine::ClassBuilder<StateAnimationListener>& is);
};

// A prop of a map that does one of its things now and then: when a state with a listener ends, it picks the next by
// chance, and waits at its beginning.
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

// When its state ends, the menu's fighter sometimes does something that suits his weapon.
class MenuIdleController : public engine::StateBehaviour {
 public:
  bool Enabled = true;
  std::vector<int> Allowed = {0, 2};  // the numbers of the "IDLE_" states that suit it

  void OnStateExit(engine::StateMachine& animator, const engine::AnimatorStateInfo&, int) override;
  static void Describe(engine::ClassBuilder<MenuIdleController>& is);
};
