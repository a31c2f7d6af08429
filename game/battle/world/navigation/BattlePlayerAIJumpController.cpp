/*
 * Carries an agent across a navigation link with a small state machine that OnFrame drives. In
 * IdleState it waits for the agent to reach a link, and StateFor then picks the kind of move.
 * SetCurrentState records both ends of the move and resets its progress, and the following frames
 * advance it until Complete releases the link, returns to IdleState and raises the event. A drop
 * takes two states: BotOffsetState, then JumpDownState. Nothing moves before OnStart, because
 * OnFrame ignores Empty.
 */
#include "game/battle/world/navigation/BattlePlayerAIJumpController.h"

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

void BattlePlayerAIJumpController::InitializeParameters(float jumpHeight, float jumpDuration, float climbDuration) {
  _jumpHeight = jumpHeight;
  _jumpDuration = jumpDuration;
  _climbDuration = climbDuration;
}

void BattlePlayerAIJumpController::OnStart() {
  _bot = GetComponent<NavAgent>();
  // The agent must not cross links by itself, or it would move the object at the same time as this
  // class.
  _bot->autoTraverseLinks = false;
  SetCurrentState(BotState::IdleState);
}

void BattlePlayerAIJumpController::SetCurrentState(BotState state) {
  if (state == _currentState) return;
  // Empty and IdleState keep the old positions, because Complete still passes them to its event
  // after the change to IdleState.
  if (state != BotState::Empty && state != BotState::IdleState) {
    const NavCrossing& link = _bot->Crossing().value();
    _startPos = Owner().Position();
    _endPos = (state == BotState::BotOffsetState ? link.start : link.end) + Vec3::Up() * _bot->baseOffset;
    _delta = 0;
  }
  // The new state is stored before the event is raised, so handlers that call GetCurrentState see
  // the new one.
  OnBotStateChanged(std::exchange(_currentState, state), state);
}

BotState BattlePlayerAIJumpController::StateFor(const NavCrossing& link) const {
  using enum BotState;
  // The ladder tag is tested before the link's kind, so it takes precedence.
  if (link.link && link.link->Owner().Tag() == "Ladder") return link.start.y < link.end.y ? BotClimbUp : BotClimbDown;
  if (link.kind == NavLinkKind::DropDown) return BotOffsetState;
  return link.kind == NavLinkKind::Manual ? JumpState : JumpAcrossState;
}

void BattlePlayerAIJumpController::OnFrame() {
  constexpr float kDropArc = 0.5f, kShortDrop = 3, kShortDropSpeed = 5.2f, kLongDropSpeed = 7.8f;
  if (_currentState == BotState::Empty) return;
  // If the link is lost during a move, the move ends here without a completion event.
  if (!_bot->Crossing()) return SetCurrentState(BotState::IdleState);
  const float length = Distance(_startPos, _endPos);
  switch (_currentState) {
    case BotState::JumpState:
      return Jump(_jumpHeight, _jumpDuration);
    case BotState::JumpDownState:
      // The duration follows from the distance: a drop of 2.6 takes 0.5 s at the short speed, and
      // one of 7.8 takes 1 s at the long speed.
      return Jump(kDropArc, length / (length > kShortDrop ? kLongDropSpeed : kShortDropSpeed));
    case BotState::JumpAcrossState:
      if (WalkToTheEnd(_bot->speed)) Complete(OnCompleteJump);
      return;
    case BotState::BotOffsetState:
      return Approach();
    case BotState::BotClimbUp:
      return Climb({_startPos.x, _endPos.y, _startPos.z});
    case BotState::BotClimbDown:
      return Climb({_startPos.x, _startPos.y, _endPos.z});
    default:
      return SetCurrentState(StateFor(*_bot->Crossing()));
  }
}

void BattlePlayerAIJumpController::Jump(float height, float duration) {
  if (_delta >= 1) return Complete(OnCompleteJump);
  // The added height is a parabola that is 0 at both ends and `height` in the middle. With a
  // height of 2, it is 1.5 at a quarter of the way.
  Owner().SetPosition(Lerp(_startPos, _endPos, _delta) + Vec3::Up() * (4 * height * (_delta - _delta * _delta)));
  _delta += Time::Delta() / duration;
}

void BattlePlayerAIJumpController::Approach() {
  constexpr float cDefaultBotSpeed = 2.6f, cTimeForOffset = 0.5f;
  _delta += Time::Delta();
  // If the edge is not reached within half a second, the link is completed without the drop.
  if (_delta > cTimeForOffset) return Complete(OnCompleteJump);
  if (WalkToTheEnd(cDefaultBotSpeed)) SetCurrentState(BotState::JumpDownState);
}

void BattlePlayerAIJumpController::Climb(const Vec3& corner) {
  constexpr float kCornerProgress = 0.75f;
  if (_delta >= 1) return Complete(OnClimbComplete);
  // The first leg takes three quarters of the time: 0.6 s of a climb of 0.8 s. At a progress of
  // 0.375 the agent is halfway to the corner.
  Owner().SetPosition(_delta <= kCornerProgress ? Lerp(_startPos, corner, _delta / kCornerProgress)
                                                : Lerp(corner, _endPos, InverseLerp(kCornerProgress, 1, _delta)));
  _delta += Time::Delta() / _climbDuration;
}

// Moves the agent towards the end of the link. Returns true if it had already arrived before this frame.
bool BattlePlayerAIJumpController::WalkToTheEnd(float speed) {
  if ((Owner().Position() - _endPos).SqrLength() < 1e-10f) return true;
  Owner().SetPosition(MoveTowards(Owner().Position(), _endPos, speed * Time::Delta()));
  return false;
}

void BattlePlayerAIJumpController::Complete(const Event<const Vec3&, const Vec3&>& event) {
  // The link is released first. Otherwise the next frame in IdleState would find the same crossing
  // and start the move again.
  _bot->CompleteLink();
  SetCurrentState(BotState::IdleState);
  event(_startPos, _endPos);
}

ENGINE_DESCRIBE(BattlePlayerAIJumpController) {
  using Self = BattlePlayerAIJumpController;
  is.Fields<&Self::_jumpHeight, &Self::_jumpDuration, &Self::_climbDuration>();
}
