#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/states/AnimatorControllerAdapter.h"
#include "game/toolbox/animation/AnimatorObserver.h"

class Studio;

// As a body's last layer, it gives the studio his bones and the targets of his limbs.
class BoneProbe : public BaseAnimationFlowLayer {
 public:
  static void AddTo(engine::SceneObject& body, Studio& studio);

 private:
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;

  Studio* _studio = nullptr;
};

// Logs when the states of a body's legs and hands begin to fade in, take over and come to their end.
class StateProbe : public engine::Component {
 public:
  float seconds = 0;  // by which its lines go

  void OnStart() override;
  void OnLateFrame() override;

 private:
  struct Watched {
    const char* name;
    engine::Ref<IAnimatorController> animator;
    const engine::AnimatorController* controller = nullptr;
    std::unique_ptr<AnimatorObserver> observer;
  };
  void Listen(Watched& watched);

  std::unique_ptr<AnimatorControllerAdapter> _legs;
  std::vector<Watched> _watched;
};
