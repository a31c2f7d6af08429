#include "game/battle/bots/legs/AgentLinkMover.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"

using namespace engine;

void AgentLinkMover::InitializeParameters(float jumpHeight, float jumpDuration) {
  _jumpHeight = jumpHeight;
  _jumpDuration = jumpDuration;
}

void AgentLinkMover::MoveAcrossLink(float seconds) {
  // The bot may have died while it was crossing the link.
  if (!_agent->Crossing()) return _move.reset();
  const NavCrossing link = *_agent->Crossing();
  if (!_move) {
    OnStartLink(link.start, link.end);
    _move = PlanMove(link);
  }
  _move->elapsed += seconds;
  if (_move->elapsed < _move->duration)
    return Owner().SetPosition(PositionAt(*_move, _move->elapsed / _move->duration));
  _move.reset();
  _agent->CompleteLink();
  OnCompleteLink(link.start, link.end);
}

AgentLinkMover::Move AgentLinkMover::PlanMove(const NavCrossing& link) const {
  using enum OffMeshLinkMoveMethod;
  constexpr float kMinSpeed = 1;  // metres per second
  const bool isDrop = link.kind == NavLinkKind::DropDown;
  Move move{isDrop ? NormalSpeed : m_Method, isDrop, Owner().Position(), link.end + Vec3::Up() * _agent->baseOffset, 0};
  const float walkSeconds = Distance(move.start, move.end) / std::max(_agent->speed, kMinSpeed);
  if (link.link && link.link->Owner().Tag() == "Ladder") {
    PlanClimb(move);
  } else if (move.method != Teleport) {
    move.duration = move.method == NormalSpeed ? walkSeconds : std::max(walkSeconds, _jumpDuration);
  }
  return move;
}

void AgentLinkMover::PlanClimb(Move& move) {
  // The distance from the ladder's foot to its rungs in metres, and the climbing speed in metres per second. Both are
  // the same as for players.
  constexpr float kRungsOffsetMetres = 0.3f, kSpeed = 5;
  const Vec3 &foot = move.start.y < move.end.y ? move.start : move.end,
             &top = &foot == &move.start ? move.end : move.start;
  const Vec3 rungs = foot + Vec3{top.x - foot.x, 0, top.z - foot.z}.Normalized() * kRungsOffsetMetres;
  move.climb = {move.start, {rungs.x, move.start.y, rungs.z}, {rungs.x, move.end.y, rungs.z}, move.end};
  for (size_t i = 1; i < move.climb.size(); ++i) move.climbLength += Distance(move.climb[i - 1], move.climb[i]);
  move.duration = move.climbLength / kSpeed;
}

Vec3 AgentLinkMover::PositionAt(const Move& move, float share) const {
  if (move.climbLength > 0) {
    Vec3 place = move.start;
    float left = share * move.climbLength;
    for (const Vec3& next : move.climb) {
      const float distance = Distance(place, next);
      place = MoveTowards(place, next, left);
      left = std::max(left - distance, 0.f);
    }
    return place;
  }
  Vec3 place = Lerp(move.start, move.end, share);
  if (move.isDrop) {  // the bot moves to the edge in the first half of the time, and down in the second
    const float fallen = std::max(2 * share - 1, 0.0f);
    place.y = Lerp(move.start.y, move.end.y, fallen * fallen);
  }
  if (move.method == OffMeshLinkMoveMethod::Parabola) place.y += 4 * _jumpHeight * (share - share * share);
  if (move.method == OffMeshLinkMoveMethod::Curve) place.y += _jumpHeight * m_Curve.Evaluate(share);
  return place;
}

ENGINE_DESCRIBE(AgentLinkMover) {
  is.Fields<&AgentLinkMover::m_Method, &AgentLinkMover::m_Curve, &AgentLinkMover::_agent>();
}
