#pragma once

#include "engine/animation/StateMachine.h"
#include "engine/scene/SceneObject.h"

// This folder animates objects: clips and their file format, poses and how they are blended, and state machines that
// select clips.

namespace engine {

// Modifies an animator's pose procedurally, after the controller and the layers that were added earlier. Derived
// classes must also derive from Object. They should look up each bone once, and must pass each bone that they move to
// Pose::Drive.
class PoseLayer {
 public:
  // Called in every frame, before the pose is computed. Trigger sounds and effects here, because Process is skipped
  // while no camera sees the object.
  virtual void Advance(float) {}
  // Modifies the pose. `deltaSeconds` is the time since the last pose.
  virtual void Process(Pose& pose, float deltaSeconds) = 0;

 protected:
  ~PoseLayer() = default;
};

// Animates the objects below its own, after the frame's coroutines and before OnLateFrame. The pose starts at rest, is
// modified by the controller's layers, then by the procedural ones, and is applied once. After that, events and state
// behaviours are called.
//
// While the component is disabled, it keeps its states and parameters. If its object is deactivated, the state machine
// restarts, so that a weapon plays its draw animation again when it is reactivated. Parameters set while the object is
// inactive are kept, except triggers. When the object is reactivated, its pose is applied at once.
class Animator : public Component, public StateMachine {
 public:
  Animator() : StateMachine(_pose) {}

  bool keepsState = false;  // true: the state machine does not restart after the object was inactive
  // The radius in metres around the object that contains everything it moves. If set, the pose is only updated eight
  // times a second while no camera sees this sphere or its shadow. States and events are still updated in every frame.
  float reach = 0;

  void SetController(AnimatorController* controller);
  Pose& GetPose();
  // Adds a layer, which is used until it is removed or destroyed.
  void AddLayer(Ref<PoseLayer> layer) { _procedural.push_back(std::move(layer)); }
  void RemoveLayer(const PoseLayer* layer);

  // Advances the animation manually, even while the component is disabled. With 0, only updates the pose.
  void Update(float deltaSeconds);
  // Updates the pose now if it was skipped because no camera saw the object.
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
  bool _wasInactive = false;
  float _secondsSincePose = 0;  // since the last pose update
  bool _isPoseSkipped = false;
};

}  // namespace engine
