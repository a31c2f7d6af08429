#pragma once

#include <optional>

#include "engine/base/Curve.h"
#include "engine/base/Event.h"
#include "engine/navigation/NavAgent.h"

// Teleport: he is there at once. NormalSpeed: straight, as fast as he walks.
ENGINE_ENUM(OffMeshLinkMoveMethod, int32_t, Teleport, NormalSpeed, Parabola, Curve);

// Carries a bot's agent across the links of its surface. He steps off a drop, climbs a ladder, and jumps the others.
class AgentLinkMover : public engine::Component {
 public:
  OffMeshLinkMoveMethod m_Method = OffMeshLinkMoveMethod::Parabola;
  engine::Curve m_Curve;  // the share of the height, over that of the way

  // A link that he could not run in this time takes longer.
  void InitializeParameters(float jumpHeight, float jumpDuration);

  engine::Event<const engine::Vec3&, const engine::Vec3&> OnStartLink, OnCompleteLink;  // with the link's ends

  void Carry(float seconds);  // whenever the agent has walked

  void OnStart() override { _agent->autoTraverseLinks = false; }
  static void Describe(engine::ClassBuilder<AgentLinkMover>& is);

 private:
  struct Move {
    OffMeshLinkMoveMethod method;
    bool falls;
    engine::Vec3 start, end;
    float duration, elapsed = 0;          // seconds
    std::array<engine::Vec3, 4> climb{};  // from the start by both ends of the ladder to the end
    float climbLength = 0;
  };

  Move PlanMove(const engine::NavCrossing& link) const;
  static void PlanClimb(Move& move);
  engine::Vec3 PlaceAt(const Move& move, float share) const;

  engine::Ref<engine::NavAgent> _agent;
  float _jumpHeight = 2, _jumpDuration = 0.8f;
  std::optional<Move> _move;
};
