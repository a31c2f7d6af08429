#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/animation/flow/AnimationFlowCore.h"
#include "game/animation/states/AnimatorControllerAdapter.h"
#include "game/toolbox/animation/AnimatorObserver.h"

class Studio;

// The last animation layer of a body: draws the bones and IK targets in the studio.
class BoneProbe : public BaseAnimationFlowLayer {
 public:
  static void AddTo(engine::SceneObject& body, Studio& studio);

 private:
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;

  Studio* _studio = nullptr;
};

// Logs when animator states of legs and hands begin to fade in, become current, and end.
class StateProbe : public engine::Component {
 public:
  float seconds = 0;  // the time shown in the log lines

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
