#pragma once

#include <map>
#include <memory>

#include "engine/animation/StateMachine.h"
#include "engine/base/Event.h"
#include "game/animation/states/IAnimatorController.h"

// A controller that plays on an animator's pose beside the animator's own, can be swapped at any time, and tells
// listeners of the states of one of its layers. Its host says when it steps.
class SecondController : public IAnimatorController {
 public:
  int activeLayerIndex = 1;  // the one whose states are told

  engine::AnimatorController* runtimeAnimatorController() const override { return _animatorController.Get(); }
  // A new one plays from its beginning, at full speed. The same one goes on, unless it stands in a state with the tag
  // "Last", from which nothing leads on.
  void SetRuntimeAnimatorController(engine::AnimatorController* controller) override;
  bool IsObjectActive() const override { return _host && _host->IsActive(); }

  bool fireEvents() const override { return true; }
  void SetFireEvents(bool) override {}
  void PlayAnimator() override { _isPaused = false; }
  void PauseAnimator() override { _isPaused = true; }
  void Evaluate(float) override {}

  void AddStateEventListener(Name state, const AnimatorStateUpdateDelegate& listener) override;
  void RemoveStateEventListener(Name state, const AnimatorStateUpdateDelegate& listener) override;
  engine::StateMachine* Machine() const override { return _machine.get(); }

  // --- for its host
  // It is valid between these two, if it has a controller. The events of its clips go to the host's components.
  void Attach(engine::Pose& pose, engine::SceneObject& host);
  void Detach();
  void RaiseStateEvents();        // in the frame
  void Step(float deltaSeconds);  // after it
  void Apply();                   // while the pose is made
  void RaiseClipEvents();         // when it has been written

 protected:
  virtual void OnCut() {}  // what it shows is about to change without a fade

  engine::Ref<engine::AnimatorController> _animatorController;

 private:
  struct Listeners : engine::Event<StateEventType, const engine::AnimatorStateInfo&, const engine::AnimatorStateInfo&> {
    using Event::RemoveHandler;
  };
  void Begin();
  bool IsAtItsEnd() const;
  void Raise(int stateHash, StateEventType type);

  std::shared_ptr<engine::StateMachine> _machine;  // a handler of its events may detach it
  engine::Ref<engine::SceneObject> _host;
  bool _isPaused = false;

  std::map<int, Listeners> _onStateEvent;
  engine::AnimatorStateInfo _currentInfo, _nextInfo;
  int _currentStateHash = 0;
  float _beforeNormalizedTime = 0;
};
