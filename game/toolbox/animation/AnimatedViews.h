#pragma once

#include <vector>

#include "engine/ui/Button.h"
#include "game/animation/states/BaseStateHandler.h"

namespace engine {
class Animator;
}

// Shows a progress value by holding the clip "BattleStatsProgress" at the time `val`, in seconds. The clip's Animation
// is on this object or below it.
class BattleStatsProgress : public engine::Component {
 public:
  void SetValue(float val);
  static void Describe(engine::ClassBuilder<BattleStatsProgress>& is);
};

// Calls the methods listed in its template when an animator state with a BaseStateHandler ends.
class GUIAnimatorHandler : public engine::Component {
 public:
  void OnState(StateEventType type);

  void OnStart() override;
  static void Describe(engine::ClassBuilder<GUIAnimatorHandler>& is);

 private:
  engine::Ref<engine::Animator> _animator;
  std::vector<engine::MethodBinding> OnAnimationStateEnd;
};
