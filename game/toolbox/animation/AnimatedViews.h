#pragma once

#include <vector>

#include "engine/ui/Button.h"
#include "game/animation/states/BaseStateHandler.h"

namespace engine {
class Animator;
}

// Shows a progress as the pose that the clip "BattleStatsProgress", on its object or below, has after so many seconds.
class BattleStatsProgress : public engine::Component {
 public:
  void SetValue(float val);
  static void Describe(engine::ClassBuilder<BattleStatsProgress>& is);
};

// Calls what its template names when the animator's state with a BaseStateHandler ends.
class GUIAnimatorHandler : public engine::Component {
 public:
  void OnState(StateEventType type);

  void OnStart() override;
  static void Describe(engine::ClassBuilder<GUIAnimatorHandler>& is);

 private:
  engine::Ref<engine::Animator> _animator;
  std::vector<engine::MethodBinding> OnAnimationStateEnd;
};
