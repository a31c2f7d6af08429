#pragma once

#include <optional>

#include "engine/base/Curve.h"
#include "engine/base/Event.h"
#include "engine/navigation/NavAgent.h"

// Teleport: arrives at once. NormalSpeed: moves in a straight line at walking speed.
ENGINE_ENUM(OffMeshLinkMoveMethod, int32_t, Teleport, NormalSpeed, Parabola, Curve);

// Moves a bot's agent across the links of its navigation mesh: drops, ladders and jumps.
class AgentLinkMover : public engine::Component {
 public:
  OffMeshLinkMoveMethod m_Method = OffMeshLinkMoveMethod::Parabola;
  // Height during a jump, as a fraction of `jumpHeight`; the argument is the progress from 0 to 1.
  engine::Curve m_Curve;

  // `jumpDuration` is a minimum: a long jump takes as long as walking the same distance.
  void InitializeParameters(float jumpHeight, float jumpDuration);

  engine::Event<const engine::Vec3&, const engine::Vec3&> OnStartLink, OnCompleteLink;  // start and end of the link

  void MoveAcrossLink(float seconds);  // call this after each movement of the agent

  void OnStart() override { _agent->autoTraverseLinks = false; }
  static void Describe(engine::ClassBuilder<AgentLinkMover>& is);

 private:
  struct Move {
    OffMeshLinkMoveMethod method;
    bool isDrop;
    engine::Vec3 start, end;
    float duration, elapsed = 0;          // seconds
    std::array<engine::Vec3, 4> climb{};  // the path over a ladder: start, the two ends of the ladder, end
    float climbLength = 0;
  };

  Move PlanMove(const engine::NavCrossing& link) const;
  static void PlanClimb(Move& move);
  engine::Vec3 PositionAt(const Move& move, float share) const;

  engine::Ref<engine::NavAgent> _agent;
  float _jumpHeight = 2, _jumpDuration = 0.8f;
  std::optional<Move> _move;
};
