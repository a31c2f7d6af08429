#pragma once

#include "engine/base/Event.h"
#include "engine/navigation/NavAgent.h"

// BotOffsetState: it walks up to the edge from which it drops.
ENGINE_ENUM(BotState, int32_t, Empty, IdleState, JumpState, JumpDownState, JumpAcrossState, BotOffsetState, BotClimbUp,
            BotClimbDown);

// Carries the agent of its object across links, each kind in its own way, and tells an animator which. It is for
// units on legs; fighters have their AgentLinkMover.
class BattlePlayerAIJumpController : public engine::Component {
 public:
  void InitializeParameters(float jumpHeight, float jumpDuration, float climbDuration);

  BotState GetCurrentState() const { return _currentState; }
  void SetCurrentState(BotState state);  // one that moves needs a link

  engine::Event<BotState, BotState> OnBotStateChanged;                                      // the old one, the new one
  engine::Event<const engine::Vec3&, const engine::Vec3&> OnCompleteJump, OnClimbComplete;  // from where to where

  void OnStart() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<BattlePlayerAIJumpController>& is);

 private:
  BotState StateFor(const engine::NavCrossing& link) const;
  void Jump(float height, float duration);
  void Approach();
  void Climb(const engine::Vec3& corner);
  bool WalkToTheEnd(float speed);
  void Complete(const engine::Event<const engine::Vec3&, const engine::Vec3&>& event);

  engine::Ref<engine::NavAgent> _bot;
  BotState _currentState = BotState::Empty;
  engine::Vec3 _startPos, _endPos;
  float _delta = 0;  // the share of the move; seconds of an approach
  float _jumpHeight = 2, _jumpDuration = 0.8f, _climbDuration = 0.8f;
};
