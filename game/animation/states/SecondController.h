#pragma once

#include <map>
#include <memory>

#include "engine/animation/StateMachine.h"
#include "engine/base/Event.h"
#include "game/animation/states/IAnimatorController.h"

// A controller that is played on an animator's pose in addition to the animator's own. It can be replaced at any time,
// and notifies listeners about the states of one layer. Its host is the component that derives from this class or
// contains it. The host decides when to update it.
class SecondController : public IAnimatorController {
 public:
  int activeLayerIndex = 1;  // the layer whose states are reported to the listeners

  engine::AnimatorController* runtimeAnimatorController() const override { return _animatorController.Get(); }
  // A new controller starts from its beginning, at normal speed. If it is the same as before, it continues, unless
  // it is in a state with the tag "Last", which has no transitions.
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

  // --- for the host
  // The controller is valid between Attach and Detach, if one is set. Events of its clips are sent to the components of
  // `host`.
  void Attach(engine::Pose& pose, engine::SceneObject& host);
  void Detach();
  void RaiseStateEvents();        // call it during the frame
  void Step(float deltaSeconds);  // call it after the frame
  void Apply();                   // call it while the pose is calculated
  void RaiseClipEvents();         // call it after the pose has been applied

 protected:
  virtual void OnCut() {}  // called before the pose changes abruptly

  engine::Ref<engine::AnimatorController> _animatorController;

 private:
  struct Listeners : engine::Event<StateEventType, const engine::AnimatorStateInfo&, const engine::AnimatorStateInfo&> {
    using Event::RemoveHandler;
  };
  void Begin();
  bool IsInLastState() const;
  void Raise(int stateHash, StateEventType type);

  // Shared, so that it survives if a handler of its events calls Detach.
  std::shared_ptr<engine::StateMachine> _machine;
  engine::Ref<engine::SceneObject> _host;
  bool _isPaused = false;

  std::map<int, Listeners> _onStateEvent;
  engine::AnimatorStateInfo _currentInfo, _nextInfo;
  int _currentStateHash = 0;
  float _beforeNormalizedTime = 0;
};
