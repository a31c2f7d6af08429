#pragma once

#include "engine/base/Event.h"
#include "engine/navigation/NavAgent.h"

// BotOffsetState: walks to the edge before dropping down.
ENGINE_ENUM(BotState, int32_t, Empty, IdleState, JumpState, JumpDownState, JumpAcrossState, BotOffsetState, BotClimbUp,
            BotClimbDown);

// Moves the navigation agent on its object across links, such as jumps and ladders, and notifies an animator of the
// state. It is for battle units on legs; fighters use AgentLinkMover.
class BattlePlayerAIJumpController : public engine::Component {
 public:
  void InitializeParameters(float jumpHeight, float jumpDuration, float climbDuration);

  BotState GetCurrentState() const { return _currentState; }
  void SetCurrentState(BotState state);  // a moving state requires that the agent is at a link

  engine::Event<BotState, BotState> OnBotStateChanged;  // the old state and the new one
  engine::Event<const engine::Vec3&, const engine::Vec3&> OnCompleteJump, OnClimbComplete;  // start and end position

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
  float _delta = 0;  // progress of the move, 0 to 1; for BotOffsetState, seconds
  float _jumpHeight = 2, _jumpDuration = 0.8f, _climbDuration = 0.8f;
};
