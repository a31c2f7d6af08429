#pragma once

#include <memory>
#include <optional>

#include "engine/navigation/NavMesh.h"

namespace engine {

// The link that an agent is crossing, in the direction in which it does.
struct NavCrossing {
  Vec3 start, end;
  NavLinkKind kind = NavLinkKind::Manual;
  Ref<NavLink> link;
};

// Walks its object over a surface to a destination, and keeps out of other agents' way. It takes hold of the surface
// near its object when it is first needed, and again when somebody else has moved the object. Paths are found within
// the call: none is ever pending. While it is disabled or off every surface, it takes settings and refuses orders.
class NavAgent : public Component {
 public:
  int agentTypeId = 0;  // a change counts from the next Warp or enabling on
  int areaMask = NavFilter::kAllAreas;
  float speed = 3.5f;        // metres a second
  float acceleration = 20;   // metres a second, in a second
  float angularSpeed = 540;  // degrees a second
  float stoppingDistance = 0;
  float radius = 0.45f;     // that it keeps other agents out of
  float baseOffset = 0;     // of the object above the surface
  bool isStopped = false;   // the agent keeps its path, and stands
  bool autoBraking = true;  // the agent slows down before the end
  bool autoRepath = true;   // the agent looks for another way when an obstacle comes or goes
  bool autoTraverseLinks =
      true;  // else it waits at a link's start, for whoever moves the object and calls CompleteLink
  bool updatesPosition = true, updatesRotation = true;  // of the object
  bool walksByItself = true;                            // else only when somebody calls Walk

  NavAgent();
  ~NavAgent() override;

  // --- where it is
  bool IsOnSurface();
  bool Warp(const Vec3& position);  // ends its path; false, and nothing happens, where there is no surface near
  Vec3 NextPosition() const { return _position + Vec3::Up() * baseOffset; }  // where it would put the object
  void SetNextPosition(const Vec3& position);                                // as far as the surface lets it
  const Vec3& Velocity() const { return _velocity; }
  void SetVelocity(const Vec3& velocity) { _velocity = velocity; }

  // --- where it goes
  bool SetDestination(const Vec3& goal);  // false, and no path, where the path would be invalid
  bool CalculatePath(const Vec3& goal, NavPath& path);
  bool SetPath(const NavPath& path);  // to its goal, from where the agent is now
  void ResetPath();
  bool HasPath() const { return _hasPath; }  // until it has come to the very end
  NavPathStatus PathStatus() const { return _status; }
  const Vec3& EndPosition() const { return _end; }
  const Vec3& SteeringTarget() const { return _steeringTarget; }  // the next corner; without a path, its own place
  float RemainingDistance() const { return _remainingDistance; }
  void Walk(float seconds);

  // --- links
  const std::optional<NavCrossing>& Crossing() const { return _crossing; }
  void CompleteLink();  // puts it at the link's end

  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<NavAgent>& is);

 private:
  NavFilter Filter() const { return {agentTypeId, areaMask}; }
  bool TakeHold(const Vec3& position);
  bool Plan();
  NavCorner LookAhead();
  NavCorner NextCorner();
  Vec3 WantedVelocity() const;
  Vec3 GiveWay(const Vec3& wanted) const;
  void Follow(float seconds);
  void MoveTo(const Vec3& position);
  void EnterLink(NavPolygon link);
  void CrossLink(float seconds);
  void MoveObject();

  Ref<NavMesh> _mesh;
  int _meshVersion = 0;  // for which the path was found
  std::unique_ptr<dtPathCorridor> _corridor;
  Vec3 _position, _velocity;
  Vec3 _objectPosition;  // as the agent left it
  bool _hasPath = false;
  NavPathStatus _status = NavPathStatus::Complete;
  Vec3 _goal, _end, _steeringTarget;
  // The straight part of the way that it is on. Until it nears the corner or leaves the line, it need not look ahead.
  struct Leg {
    Vec3 start;
    NavCorner corner;
    float beyond = 0;  // metres of way after the corner
  } _leg;
  float _remainingDistance = 0;
  std::optional<NavCrossing> _crossing;
};

}  // namespace engine
