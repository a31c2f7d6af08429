#pragma once

#include "engine/animation/StateMachine.h"
#include "engine/scene/SceneObject.h"

// This folder moves bones: clips and their text form, poses and their mixing, and the state machines that choose among
// clips.

namespace engine {

// Changes an animator's pose by rules of its own, after the controller and the layers before it. The class also derives
// from Object. It looks its bones up once, and names those that it moves to Pose::Drive.
class PoseLayer {
 public:
  // In each frame, before the pose is made: the place for what others hear of, since no pose is made of one whom nobody
  // sees.
  virtual void Advance(float) {}
  // The time counts from the last pose.
  virtual void Process(Pose& pose, float deltaSeconds) = 0;

 protected:
  ~PoseLayer() = default;
};

// Moves its object's bones, between the frame's routines and the late frame: the pose starts at rest, passes the
// controller's layers and then the procedural ones, and is written once. Then events and state behaviours are told.
//
// While it is disabled it keeps its states and parameters. When its object falls asleep it restarts, so that a weapon
// which is woken is drawn anew; what is set during the sleep holds, except triggers. It wakes posed.
class Animator : public Component, public StateMachine {
 public:
  Animator() : StateMachine(_pose) {}

  bool keepsState = false;  // also through a sleep
  // Metres around its object within which all that it moves stays. With a reach, it makes only eight poses a second
  // while no camera sees that room or its shadow; its states and events go on in each frame.
  float reach = 0;

  void SetController(AnimatorController* controller);
  Pose& GetPose();
  // The layer works until it is removed or gone.
  void AddLayer(Ref<PoseLayer> layer) { _procedural.push_back(std::move(layer)); }
  void RemoveLayer(const PoseLayer* layer);

  // A step by hand, also while it is disabled. One of no time shows the states as they stand.
  void Update(float deltaSeconds);
  // Makes the pose that it owes, because nobody saw it.
  void CatchUp();

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Animator>& is);

 private:
  void OnAnimate();
  void Step(float deltaSeconds);
  void Show();

  Pose _pose;
  Ref<AnimatorController> _givenController;
  std::vector<Ref<PoseLayer>> _procedural;
  bool _hasSlept = false;
  float _unshownSeconds = 0;  // since the last pose
  bool _owesPose = false;
};

}  // namespace engine
