#pragma once

#include <memory>
#include <optional>

#include "engine/navigation/NavMesh.h"

namespace engine {

// The link that an agent is crossing, in its current direction.
struct NavCrossing {
  Vec3 start, end;
  NavLinkKind kind = NavLinkKind::Manual;
  Ref<NavLink> link;
};

// Moves its object along a surface to a destination, and avoids other agents. The agent attaches to the nearest surface
// when it is first needed, and again after other code has moved the object. Paths are computed immediately. While the
// agent is disabled or not on a surface, its settings can be changed, but commands fail.
class NavAgent : public Component {
 public:
  int agentTypeId = 0;  // changes take effect with the next Warp or when enabled
  int areaMask = NavFilter::kAllAreas;
  float speed = 3.5f;        // metres a second
  float acceleration = 20;   // metres a second, each second
  float angularSpeed = 540;  // degrees a second
  float stoppingDistance = 0;
  float radius = 0.45f;     // the distance that other agents keep from it
  float baseOffset = 0;     // height of the object above the surface
  bool isStopped = false;   // the agent stops, but keeps its path
  bool autoBraking = true;  // the agent slows down before the end
  bool autoRepath = true;   // the agent finds a new path when an obstacle is enabled or disabled
  // If false, the agent waits at the start of a link until other code moves the object and calls CompleteLink.
  bool autoTraverseLinks = true;
  bool updatesPosition = true, updatesRotation = true;  // whether the agent changes the object's position and rotation
  bool walksByItself = true;                            // false: it only moves when Walk is called

  NavAgent();
  ~NavAgent() override;

  // --- position
  bool IsOnSurface();
  bool Warp(const Vec3& position);  // resets the path; returns false and changes nothing if no surface is near
  // The position at which the agent wants the object. The object is only moved there if `updatesPosition` is true.
  Vec3 NextPosition() const { return _position + Vec3::Up() * baseOffset; }
  void SetNextPosition(const Vec3& position);  // limited by the edge of the surface
  const Vec3& Velocity() const { return _velocity; }
  void SetVelocity(const Vec3& velocity) { _velocity = velocity; }

  // --- destination
  // Returns false and removes the current path if the goal is not near a surface.
  bool SetDestination(const Vec3& goal);
  bool CalculatePath(const Vec3& goal, NavPath& path);
  bool SetPath(const NavPath& path);  // goes to the path's goal from the agent's current position
  void ResetPath();
  bool HasPath() const { return _hasPath; }  // true until the agent has fully arrived
  NavPathStatus PathStatus() const { return _status; }
  const Vec3& EndPosition() const { return _end; }
  // The next corner; without a path, the current position.
  const Vec3& SteeringTarget() const { return _steeringTarget; }
  float RemainingDistance() const { return _remainingDistance; }
  void Walk(float seconds);

  // --- links
  const std::optional<NavCrossing>& Crossing() const { return _crossing; }
  void CompleteLink();  // moves the agent to the end of the link

  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<NavAgent>& is);

 private:
  NavFilter Filter() const { return {agentTypeId, areaMask}; }
  bool AttachToSurface(const Vec3& position);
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
  int _meshVersion = 0;  // the version for which the path was found
  std::unique_ptr<dtPathCorridor> _corridor;
  Vec3 _position, _velocity;
  Vec3 _objectPosition;  // the object's position after the last update
  bool _hasPath = false;
  NavPathStatus _status = NavPathStatus::Complete;
  Vec3 _goal, _end, _steeringTarget;
  // The current straight part of the path. The agent only needs to recompute the corners when it is near the next one
  // or has left the line.
  struct Leg {
    Vec3 start;
    NavCorner corner;
    float beyond = 0;  // remaining distance after the corner
  } _leg;
  float _remainingDistance = 0;
  std::optional<NavCrossing> _crossing;
};

}  // namespace engine
