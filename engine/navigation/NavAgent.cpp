/*
 * Moves an agent and its object over a navigation mesh. Walk drives each step: it attaches to a
 * surface if needed, plans again when the object was moved or the mesh changed, and lets Follow
 * turn the path into a velocity, a new position and finally the arrival or the start of a link.
 * `_corridor` holds the polygons of the path and `_position` the exact place, and outside of links
 * the two must agree. While `_crossing` is set, the corridor already stands at the link's end and
 * `_position` is still on the way.
 */
#include "engine/navigation/NavAgent.h"

#include <recastnavigation/DetourPathCorridor.h>

#include "engine/base/Time.h"

namespace engine {

namespace {

constexpr float kArrivalMetres = 0.02f;  // metres to the goal at which the agent has arrived
constexpr float kLinkReachMetres = 0.25f;

std::vector<NavAgent*>& ActiveAgents() {
  // This list is never destroyed. When the program exits, static objects may still contain agents, which remove
  // themselves from it.
  static auto& active = *new std::vector<NavAgent*>;
  return active;
}

Vec3 Horizontal(const Vec3& way) {
  return {way.x, 0, way.z};
}

}  // namespace

NavAgent::NavAgent() = default;
NavAgent::~NavAgent() = default;

void NavAgent::OnEnable() {
  ActiveAgents().push_back(this);
}

void NavAgent::OnDisable() {
  std::erase(ActiveAgents(), this);
  // Cleared before ResetPath, which then leaves the corridor alone. An agent that was never
  // attached has none.
  _mesh = nullptr;
  _crossing.reset();
  _velocity = {};
  ResetPath();
}

// --- position

bool NavAgent::IsOnSurface() {
  return _mesh || (updatesPosition ? Warp(Owner().Position()) : AttachToSurface(Owner().Position()));
}

bool NavAgent::AttachToSurface(const Vec3& position) {
  if (!IsActiveAndEnabled()) return false;
  // The offset is taken off here and added again by NextPosition, so `_position` is on the surface
  // and not at the object.
  const NavSpot spot = NavMesh::Find(position - Vec3::Up() * baseOffset, NavMesh::kSearchExtents, Filter());
  if (!spot) return false;
  if (!_corridor) {
    _corridor = std::make_unique<dtPathCorridor>();
    _corridor->init(NavMesh::kMaxPolygons + 1);
  }
  _mesh = spot.mesh;
  _position = spot.position;
  _corridor->reset(spot.polygon, &_position.x);
  _crossing.reset();
  return true;
}

bool NavAgent::Warp(const Vec3& position) {
  if (!AttachToSurface(position)) return false;
  ResetPath();
  _velocity = {};
  Owner().SetPosition(NextPosition());
  _objectPosition = Owner().Position();
  return true;
}

void NavAgent::SetNextPosition(const Vec3& position) {
  // During a crossing the first polygon of the corridor is already behind the link, so MoveTo
  // would make the agent jump there.
  if (!IsOnSurface() || _crossing) return;
  MoveTo(position - Vec3::Up() * baseOffset);
  MoveObject();
}

void NavAgent::MoveTo(const Vec3& position) {
  _corridor->movePosition(&position.x, &_mesh->Query(), _mesh->FilterOf(Filter()));
  // Computes the height separately, because the corridor does not update it on the edge of a polygon.
  _mesh->Query().closestPointOnPoly(_corridor->getFirstPoly(), _corridor->getPos(), &_position.x, nullptr);
}

void NavAgent::MoveObject() {
  if (updatesPosition) Owner().SetPosition(NextPosition());
  // Read back from the object, because Walk compares it exactly. A difference by rounding alone
  // would count as a move by other code.
  _objectPosition = Owner().Position();
}

// --- destination

bool NavAgent::SetDestination(const Vec3& goal) {
  if (!IsOnSurface()) return false;
  _goal = goal;
  return Plan();
}

bool NavAgent::CalculatePath(const Vec3& goal, NavPath& path) {
  if (IsOnSurface()) return Navigation::CalculatePath(_position, goal, path, Filter());
  path = {.goal = goal};
  return false;
}

bool NavAgent::SetPath(const NavPath& path) {
  return path.status != NavPathStatus::Invalid && SetDestination(path.goal);
}

void NavAgent::ResetPath() {
  _hasPath = false;
  _status = NavPathStatus::Complete;
  _end = _steeringTarget = _position;
  _remainingDistance = 0;
  if (_mesh && !_crossing) _corridor->reset(_corridor->getFirstPoly(), &_position.x);
}

// Finds the path to the goal. While the agent crosses a link, the path starts at the link's end.
bool NavAgent::Plan() {
  _meshVersion = _mesh->Version();
  // The first polygon suits both cases, because EnterLink has moved the corridor behind the link.
  const NavSpot start{_mesh, _corridor->getFirstPoly(), _crossing ? _crossing->end : _position};
  const NavRoute route = _mesh->FindRoute(start, _goal, Filter());
  if (route.status == NavPathStatus::Invalid) {
    ResetPath();
  } else {
    _corridor->setCorridor(&route.end.x, route.polygons.data(), static_cast<int>(route.polygons.size()));
    _end = route.end;
    _hasPath = true;
    LookAhead();
  }
  // Set after ResetPath, which writes Complete and would otherwise hide the failure.
  _status = route.status;
  return _hasPath;
}

// Updates the remaining distance and returns the next corner.
NavCorner NavAgent::LookAhead() {
  const Vec3 start = _crossing ? _crossing->end : _position;
  const std::span<const NavCorner> corners =
      _mesh->Corners(start, _end, {_corridor->getPath(), static_cast<size_t>(_corridor->getPathCount())});
  _remainingDistance = Distance(_position, start);
  for (size_t i = 1; i < corners.size(); ++i)
    _remainingDistance += Distance(corners[i - 1].position, corners[i].position);
  const auto ahead = std::ranges::find_if(corners, [&](const NavCorner& corner) {
    // Skips corners on which the agent practically stands, as they give no usable direction. Links
    // stay, however near, so that Follow can enter them.
    return corner.link || Horizontal(corner.position - start).Length() > kArrivalMetres;
  });
  const NavCorner next = ahead == corners.end() ? NavCorner{_end} : *ahead;
  _steeringTarget = _crossing ? start : next.position;
  // The last value is the path behind the corner. With 10 m left and the corner 4 m away it is 6
  // m, and NextCorner adds it to the distance to the corner.
  _leg = {start, next, _remainingDistance - Distance(_position, next.position)};
  return next;
}

NavCorner NavAgent::NextCorner() {
  constexpr float kMaxAsideMetres = 0.01f, kNearCornerMetres = 0.5f;
  const Vec3 left = Horizontal(_leg.corner.position - _position);
  const Vec3 line = Horizontal(_leg.corner.position - _leg.start).Normalized();
  // `line` has length one, so both values are metres: the way left along the leg, and the distance
  // to the side of it.
  if (Dot(left, line) < kNearCornerMetres || Cross(left, line).Length() > kMaxAsideMetres) return LookAhead();
  _remainingDistance = Distance(_position, _leg.corner.position) + _leg.beyond;
  return _leg.corner;
}

void NavAgent::OnFrame() {
  if (walksByItself) Walk(Time::Delta());
}

void NavAgent::Walk(float seconds) {
  if (!IsOnSurface() || seconds <= 0) return;
  if (_crossing) {
    if (autoTraverseLinks && !isStopped) CrossLink(seconds);
    return;
  }
  // Attaches only if the object is not where it was left. If no surface is near, the agent goes on
  // from its old position, and MoveObject fetches the object back.
  const bool wasMoved = updatesPosition && Owner().Position() != _objectPosition && AttachToSurface(Owner().Position());
  if (_hasPath && (wasMoved || (autoRepath && _meshVersion != _mesh->Version()))) Plan();
  Follow(seconds);
  MoveObject();

  const Vec3 heading = Horizontal(_velocity);
  if (updatesRotation && heading.Length() > 0.1f) {
    Owner().SetRotation(RotateTowards(Owner().Rotation(), Quat::Look(heading), angularSpeed * seconds));
  }
}

void NavAgent::Follow(float seconds) {
  _velocity = MoveTowards(Horizontal(_velocity), GiveWay(WantedVelocity()), acceleration * seconds);
  if (_velocity != Vec3{}) {
    const Vec3 before = _position;
    const bool arrives = _hasPath && !isStopped && _remainingDistance <= _velocity.Length() * seconds;
    MoveTo(arrives ? _end : before + _velocity * seconds);
    // Takes the way that the surface allowed, so an agent held by an edge does not build up speed.
    _velocity = (_position - before) / seconds;
  }
  if (!_hasPath) {
    _steeringTarget = _position;
    return;
  }

  const NavCorner next = NextCorner();
  if (next.link && !isStopped && Horizontal(next.position - _position).Length() < kLinkReachMetres + speed * seconds) {
    EnterLink(next.link);
  } else if (!next.link && Horizontal(_end - _position).Length() <= kArrivalMetres &&
             _remainingDistance < kLinkReachMetres) {
    // The path length was tested too, because the end can be straight above or below the agent
    // with much of the path still to go.
    _hasPath = false;
    _remainingDistance = 0;
    if (autoBraking) _velocity = {};
  }
}

Vec3 NavAgent::WantedVelocity() const {
  // With an acceleration of 20 and 0.2 m left, the limit below is sqrt(4) = 2 m/s. At a speed of
  // 3.5 m/s, braking starts 0.61 m before the stop.
  const float left = _remainingDistance - stoppingDistance;
  if (!_hasPath || isStopped || left <= 0) return {};
  // Brakes with half of the maximum deceleration, which leaves a reserve for the last bend.
  const float limit = autoBraking ? std::sqrt(acceleration * left) : speed;
  return Horizontal(_steeringTarget - _position).Normalized() * std::min(speed, limit);
}

// Passes agents ahead on the side with more space, and moves away from those that are too near.
Vec3 NavAgent::GiveWay(const Vec3& wanted) const {
  constexpr float kLookAheadMetres = 1.5f,
                  kSeparationSpeed = 4;  // metres a second for each metre of overlap
  if (isStopped) return wanted;
  const Vec3 ahead = wanted.Normalized(), right = Cross(Vec3::Up(), ahead);
  Vec3 velocity = wanted;
  for (const NavAgent* other : ActiveAgents()) {
    if (other == this || other->_mesh != _mesh || std::fabs(other->_position.y - _position.y) > 1) continue;
    const Vec3 toOther = Horizontal(other->_position - _position);
    const float room = radius + other->radius, gap = toOther.Length() - room;
    if (gap > kLookAheadMetres) continue;
    // `gap` is negative here, so this points away from the other agent. An overlap of 0.1 m adds
    // 0.4 m/s.
    if (gap < 0) velocity += toOther.Normalized() * (gap * kSeparationSpeed);
    const float aside = Dot(toOther, right);
    if (Dot(toOther, ahead) <= 0 || std::fabs(aside) > room || toOther.Length() > _remainingDistance) continue;
    // Goes left if the other agent is clearly to the right, and right otherwise. Two agents that
    // meet head-on thus both turn to their own right and pass. The push is half of the wanted
    // speed at a gap of 0.75 m, and all of it on contact.
    velocity += right * ((aside > 0.05f ? -1 : 1) * wanted.Length() * Clamp01(1 - gap / kLookAheadMetres));
  }
  return ClampLength(velocity, speed);
}

// --- links

void NavAgent::EnterLink(NavPolygon polygon) {
  NavCrossing crossing{.link = _mesh->LinkAt(polygon)};
  NavPolygon passed[2];
  // Moves the corridor behind the link and returns the link's ends in walking direction. Fails if
  // the link is not part of the corridor.
  if (!_corridor->moveOverOffmeshConnection(polygon, passed, &crossing.start.x, &crossing.end.x, &_mesh->Query()))
    return;
  if (crossing.link) crossing.kind = crossing.link->kind;
  _crossing = crossing;
  _velocity = {};
  LookAhead();
}

void NavAgent::CrossLink(float seconds) {
  const Vec3 before = _position;
  // A straight line, height included, that ignores the mesh. MoveTowards stops exactly on the end,
  // which the comparison below needs.
  _position = MoveTowards(before, _crossing->end, speed * seconds);
  _velocity = (_position - before) / seconds;
  if (_hasPath) LookAhead();
  MoveObject();
  if (_position == _crossing->end) CompleteLink();
}

void NavAgent::CompleteLink() {
  if (!_crossing) return;
  _position = _crossing->end;
  _crossing.reset();
  MoveObject();
  // A ResetPath during the crossing left the corridor alone, so it is placed now.
  if (!_hasPath) return ResetPath();
  if (_mesh) LookAhead();
}

ENGINE_DESCRIBE(NavAgent) {
  is.Base<Component>();
  is.Fields<&NavAgent::agentTypeId, &NavAgent::areaMask, &NavAgent::speed, &NavAgent::acceleration,
            &NavAgent::angularSpeed, &NavAgent::stoppingDistance, &NavAgent::radius, &NavAgent::baseOffset,
            &NavAgent::autoBraking, &NavAgent::autoRepath, &NavAgent::autoTraverseLinks, &NavAgent::updatesPosition,
            &NavAgent::updatesRotation>();
}

}  // namespace engine
