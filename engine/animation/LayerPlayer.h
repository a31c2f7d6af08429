#pragma once

#include "engine/animation/AnimatorController.h"
#include "engine/animation/StateMachine.h"

namespace engine {

// Plays one layer of a state machine. Must be destroyed before the controller, because it refers to the controller's
// data.
class LayerPlayer {
 public:
  LayerPlayer(StateMachine& machine, int index);

  float weight;

  // Fades to a state. If a transition is in progress, its target becomes the current state, and the visible mix of both
  // fades out together.
  void Begin(int state, float normalizedTime, float seconds);
  void Leave();
  void Restart();  // returns to the first state without calling OnStateExit
  bool SetTime(int state, float normalizedTime);
  void Advance(float seconds);
  void Apply(float machineWeight);

  AnimatorStateInfo Current() const { return InfoOf(_playbacks[_current]); }
  AnimatorStateInfo Next() const { return IsFading() ? InfoOf(_playbacks.back()) : AnimatorStateInfo(); }
  AnimatorTransitionInfo Transition() const;
  std::span<const AnimatorClipInfo> CurrentClips() { return ClipsOf(_playbacks[_current].state); }
  std::span<const AnimatorClipInfo> NextClips();
  float LengthOf(int state);  // seconds, at a speed of 1
  void CollectBehaviours(std::vector<StateBehaviour*>& all) const;

 private:
  using Motion = AnimatorController::Motion;

  // An animator's own data for a state of the controller.
  struct StateData {
    std::vector<BoundClip> clips;
    std::vector<float> weights;  // weight of each clip for the current parameters
    int heaviest = -1;
    float length = 1;
    bool isLooping = false;
    std::vector<AnimatorClipInfo> infos;
    std::vector<std::shared_ptr<StateBehaviour>> behaviours;
  };
  struct Playback {
    int state;
    double time;      // in cycles of the state
    float share = 1;  // weight in the mix of the states that are fading out
    bool isNew = true;
  };
  struct Departure {
    const AnimatorController::Transition* transition = nullptr;
    float wait = 0;  // seconds until the transition begins
  };

  bool IsFading() const { return _current + 1 < _playbacks.size(); }
  float Progress() const { return IsFading() ? _fadeElapsed / _fadeSeconds : 0; }
  void Weigh(int state);
  void Weigh(const Motion& motion, float share, std::vector<float>& weights) const;
  float RateOf(int state) const;  // cycles a second
  bool Holds(const AnimatorController::Transition& transition) const;
  Departure FindDeparture(float within, bool mayLeaveAtOnce) const;
  void Take(const AnimatorController::Transition& transition);
  void Move(float seconds);
  void EndFade();
  // Adds a call of the state's behaviours to the event queue. `other` is the state at the other end of the transition,
  // or -1.
  void QueueCallback(const Playback& playback, AnimationEventQueue::Call call, int other = -1);
  AnimatorStateInfo InfoOf(const Playback& playback) const;
  std::span<const AnimatorClipInfo> ClipsOf(int state);
  float ParameterAt(int index) const { return static_cast<float>(_machine._values[index].number); }

  StateMachine& _machine;
  const AnimatorController::Layer& _layer;
  const int _index;
  std::vector<StateData> _states;

  // States that are fading out after an interrupted transition, then the current state, then the target of a
  // transition.
  std::vector<Playback> _playbacks;
  size_t _current = 0;
  float _fadeSeconds = 0, _fadeElapsed = 0;
  float _now = 0;  // seconds since the start of the current step
};

}  // namespace engine
