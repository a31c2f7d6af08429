#pragma once

#include "engine/animation/AnimatorController.h"
#include "engine/animation/StateMachine.h"

namespace engine {

// One layer of a state machine at work. Its machine calls it only while the controller lives.
class LayerPlayer {
 public:
  LayerPlayer(StateMachine& machine, int index);

  float weight;

  // Goes over to a state. A transition that is still running is broken off: its goal becomes the current state, and
  // what was seen of both fades out together.
  void Begin(int state, float normalizedTime, float seconds);
  void Leave();
  void Restart();  // in the first state; nobody hears that another one is left
  bool SetTime(int state, float normalizedTime);
  void Advance(float seconds);
  void Apply(float machineWeight);

  AnimatorStateInfo Current() const { return InfoOf(_playings[_current]); }
  AnimatorStateInfo Next() const { return IsFading() ? InfoOf(_playings.back()) : AnimatorStateInfo(); }
  AnimatorTransitionInfo Transition() const;
  std::span<const AnimatorClipInfo> CurrentClips() { return ClipsOf(_playings[_current].state); }
  std::span<const AnimatorClipInfo> NextClips();
  float LengthOf(int state);  // seconds, at a speed of 1
  void CollectBehaviours(std::vector<StateBehaviour*>& all) const;

 private:
  using Motion = AnimatorController::Motion;

  // What this animator keeps for a state of the controller.
  struct Prepared {
    std::vector<BoundClip> clips;
    std::vector<float> weights;  // of the clips, as the parameters stand
    int heaviest = -1;
    float length = 1;
    bool isLooping = false;
    std::vector<AnimatorClipInfo> infos;
    std::vector<std::shared_ptr<StateBehaviour>> behaviours;
  };
  struct Playing {
    int state;
    double time;      // in lengths of the state
    float share = 1;  // among those that fade out
    bool isNew = true;
  };
  struct Departure {
    const AnimatorController::Transition* transition = nullptr;
    float wait = 0;  // seconds
  };

  bool IsFading() const { return _current + 1 < _playings.size(); }
  float Progress() const { return IsFading() ? _fadeElapsed / _fadeSeconds : 0; }
  void Weigh(int state);
  void Weigh(const Motion& motion, float share, std::vector<float>& weights) const;
  float RateOf(int state) const;  // lengths a second
  bool Holds(const AnimatorController::Transition& transition) const;
  Departure FindDeparture(float within, bool mayLeaveAtOnce) const;
  void Take(const AnimatorController::Transition& transition);
  void Move(float seconds);
  void EndFade();
  // `other` is the state at the transition's other end, if there is one.
  void QueueCallback(const Playing& playing, AnimationEventQueue::Call call, int other = -1);
  AnimatorStateInfo InfoOf(const Playing& playing) const;
  std::span<const AnimatorClipInfo> ClipsOf(int state);
  float ParameterAt(int index) const { return static_cast<float>(_machine._values[index].number); }

  StateMachine& _machine;
  const AnimatorController::Layer& _layer;
  const int _index;
  std::vector<Prepared> _states;

  // What is left of broken-off transitions, then the current state, then in a transition the next.
  std::vector<Playing> _playings;
  size_t _current = 0;
  float _fadeSeconds = 0, _fadeElapsed = 0;
  float _now = 0;  // seconds into the running step
};

}  // namespace engine
