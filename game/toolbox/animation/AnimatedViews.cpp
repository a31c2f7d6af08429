/*
 * Pins a clip at a given value, and reports the end of an animator state to bound methods. For the
 * latter, OnStart subscribes to the first state handler of the animator; if there is none, it
 * makes no subscription.
 */
#include "game/toolbox/animation/AnimatedViews.h"

#include "engine/animation/Animation.h"
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"

using namespace engine;

ENGINE_DESCRIBE(BattleStatsProgress) {}

void BattleStatsProgress::SetValue(float val) {
  Animation* const progressAnimator = Owner().GetComponentInChildren<Animation>();
  if (!progressAnimator) return Log::Error("[BattleStatsProgress] progressAnimator is null");
  progressAnimator->Hold("BattleStatsProgress", val);
}

ENGINE_DESCRIBE(GUIAnimatorHandler) {
  is.Fields<&GUIAnimatorHandler::_animator, &GUIAnimatorHandler::OnAnimationStateEnd>();
}

void GUIAnimatorHandler::OnStart() {
  _animator->SetLayerWeight(0, 1);
  const std::vector<BaseStateHandler*> handlers = _animator->Behaviours<BaseStateHandler>();
  if (!handlers.empty()) handlers.front()->Subscribe({this, &GUIAnimatorHandler::OnState});
}

void GUIAnimatorHandler::OnState(StateEventType type) {
  if (type != StateEventType::End) return;
  // Walks through a copy, so that a called method may change the list without invalidating this
  // loop.
  for (const MethodBinding& binding : std::vector(OnAnimationStateEnd)) binding.Call();
}
