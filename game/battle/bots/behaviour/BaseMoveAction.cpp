#include "game/battle/bots/behaviour/BaseMoveAction.h"

#include <algorithm>
#include <array>

#include "game/battle/bots/legs/BotSampleUtility.h"

using namespace engine;

namespace {

constexpr float SQR_DIST_TO_START_WALL_NORMAL_LOOK = 64, MAX_RAYCASTS_DIST_TO_WALL_NORMAL_LOOK = 10;

RaycastHit ProbeForWall(const Vec3& eye, const Vec3& direction) {
  return Physics::Raycast({eye, direction}, MAX_RAYCASTS_DIST_TO_WALL_NORMAL_LOOK, LayersHelper::kMapLayers);
}

}  // namespace

void BaseMoveAction::OnEnter() {
  Context().MovementOwnerCtrl.SetOwner(*this);
  Context().SpeedOwnerCtrl.SetOwner(*this);
}

void BaseMoveAction::OnExit() {
  Context().SpeedOwnerCtrl.ResetSpeed(*this);
  Context().MovementOwnerCtrl.ResetDestination(*this);
  _finalDest = _curDest = std::nullopt;
  _framesLeftToUseNextDest.reset();
  _wallNormalLook.reset();
}

std::string BaseMoveAction::Info() const {
  if (!_finalDest) return TypeName();
  const std::string text = Format("{0}\nDistToDestToFinish={1:F2}", TypeName(), std::sqrt(SqrArrivalDistance()));
  if (!showExtendedNodeInfo) return text;
  return Format("{0}\nCurDistToDest={1:F2}\nCurDist={2}", text, Distance(*_finalDest, Bot().GetPosition()),
                *_finalDest);
}

// --- Path

void BaseMoveAction::SetMoveDestination(const Vec3& destination, Ending ending) {
  _finalDest = destination;
  _framesLeftToUseNextDest = framesToWaitBeforeUseNextDest;
  _needToTryWallNormalDataCalculationForCurrentDest = ending == Ending::FaceOpenSide;
  _wallNormalLook.reset();
}

TaskStatus BaseMoveAction::ProcessMoveToDestination(float deltaTime) {
  Context().SpeedOwnerCtrl.UpdateSpeed(*this);
  if (!_finalDest) return Status::Success;
  if (_framesLeftToUseNextDest) {
    if ((*_framesLeftToUseNextDest)-- > 0) return Status::Running;
    _framesLeftToUseNextDest.reset();
    return StartNextSection() ? Status::Running : Status::Failure;
  }
  if (!_curDest) return Status::Failure;  // an earlier call has found no path

  const float sqrDistance = (*_curDest - Bot().GetPosition()).SqrLength();
  if (_isCurDestPartial && sqrDistance < sqrDistToPartlyDestToRecalcPath) {
    return StartNextSection() ? Status::Running : Status::Failure;
  }
  if (!_isCurDestPartial && sqrDistance <= SqrArrivalDistance()) {
    _finalDest = _curDest = std::nullopt;
    return Status::Success;
  }
  if (_wallNormalLook) Context().SpeedOwnerCtrl.UpdateSpeed(*this, DampedSpeed(std::sqrt(sqrDistance), deltaTime));
  return IsStuck(deltaTime) ? Status::Failure : Status::Running;
}

bool BaseMoveAction::StartNextSection() {
  constexpr float AGENT_VELOCITY_MULTIPLIER_ON_HARD_DIR_CHANGING = 0.25f;
  NavAgent& agent = Calculator().Agent();
  const Vec3 here = Bot().GetPosition();
  const std::optional<Vec3> sectionEnd =
      Distance(here, *_finalDest) > maxDistToFinalDestToKeepFullPath
          ? Navigation::Sample(MoveTowards(here, *_finalDest, maxDistToFinalDestToKeepFullPath),
                               partialDestNavMeshSampleMaxDist)
          : std::nullopt;
  _isCurDestPartial = sectionEnd && CanWalkTo(*sectionEnd);
  _curDest.reset();
  if (!Context().MovementOwnerCtrl.SetDestination(_isCurDestPartial ? *sectionEnd : *_finalDest, *this)) return false;

  // A destination from the map's data is not always exactly on the navigation mesh, so use the end of the path.
  _curDest = agent.EndPosition();
  _nearest = agent.RemainingDistance();
  _secondsWithoutProgress = 0;
  if (Dot(agent.SteeringTarget() - here, agent.Velocity()) < 0) {
    agent.SetVelocity(agent.Velocity() * AGENT_VELOCITY_MULTIPLIER_ON_HARD_DIR_CHANGING);
    Context().SpeedOwnerCtrl.ResetSpeed(*this);
  }
  return agent.PathStatus() == NavPathStatus::Complete;
}

bool BaseMoveAction::IsStuck(float deltaTime) {
  constexpr float kTimeoutSeconds = 2, kMinProgressMetres = 0.2f;
  const NavAgent& agent = Calculator().Agent();
  _secondsWithoutProgress += deltaTime;
  if (agent.HasPath() && agent.RemainingDistance() < _nearest - kMinProgressMetres) {
    _nearest = agent.RemainingDistance();
    _secondsWithoutProgress = 0;
  }
  return _secondsWithoutProgress > kTimeoutSeconds;
}

float BaseMoveAction::DampedSpeed(float distance, float deltaTime) const {
  constexpr float DIST_TO_START_SPEED_DAMPING = 3, MIN_SPEED_DAMPING_FACTOR = 0.5f, SPEED_DAMPING_ACCEL_DOWN = 12;
  const float full = Bot().AttainedSpeed();
  const float damped = full * Clamp(distance / DIST_TO_START_SPEED_DAMPING, MIN_SPEED_DAMPING_FACTOR, 1.f);
  return std::max(damped,
                  std::min(full, Calculator().Agent().Velocity().Length()) - SPEED_DAMPING_ACCEL_DOWN * deltaTime);
}

// --- Look direction

void BaseMoveAction::UpdateLookDirection(const Vec3& finalTargetPosition) {
  constexpr float MIN_SQR_DIST_TO_CALCULATE_LOOK_TO_NEXT_NAV_MESH_POS_DIR = 1;
  const NavAgent& agent = Calculator().Agent();
  const Vec3 here = Bot().GetPosition();
  // Use the length of the path, because the straight line may lead through walls.
  const float nearness = 1 - agent.RemainingDistance() * agent.RemainingDistance() / SQR_DIST_TO_START_WALL_NORMAL_LOOK;
  if (_finalDest && !_framesLeftToUseNextDest && !_isCurDestPartial && nearness > 0) {
    if (std::exchange(_needToTryWallNormalDataCalculationForCurrentDest, false)) TryWallNormalLook();
    if (_wallNormalLook) {
      return Calculator().SetLookDirection(Slerp(_wallNormalLook->start, _wallNormalLook->end, nearness) *
                                           Vec3::Forward());
    }
  }
  const Vec3 way = (agent.HasPath() ? agent.SteeringTarget() : finalTargetPosition) - here;
  if (way.SqrLength() > MIN_SQR_DIST_TO_CALCULATE_LOOK_TO_NEXT_NAV_MESH_POS_DIR) Calculator().SetLookDirection(way);
}

void BaseMoveAction::TryWallNormalLook() {
  constexpr float kEyeHeight = 1.275f;
  const Vec3 eye = *_finalDest + Vec3::Up() * kEyeHeight;
  if (!ProbeForWall(eye, ProjectOnPlane(eye - Bot().GetPosition(), Vec3::Up()))) return;
  _wallNormalLook = {Calculator().OrbitalRotation(), Quat::Look(CalculateWallNormalLookDirection(eye))};
}

// Returns the direction in which the bot looks when it arrives. Compares how far the bot could see in several
// directions, and selects one of the best at random. Ignores directions without walkable ground, because no enemy could
// come from there.
Vec3 BaseMoveAction::CalculateWallNormalLookDirection(const Vec3& eye) const {
  constexpr int WALL_NORMAL_LOOK_RAY_CASTS_COUNT = 6;
  constexpr float WALL_NORMAL_LOOK_STEP_ANGLE = 60, kSampleDistance = 6.8f, kMinOpenFraction = 0.8f;
  const auto direction = [this](int step) {
    return Quat::AngleAxis(static_cast<float>(step) * WALL_NORMAL_LOOK_STEP_ANGLE, Vec3::Up()) *
           Calculator().OrbitalForward();
  };
  std::array<float, WALL_NORMAL_LOOK_RAY_CASTS_COUNT> distances{};
  for (int step = 0; step < WALL_NORMAL_LOOK_RAY_CASTS_COUNT; ++step) {
    if (!Navigation::Sample(*_finalDest + direction(step) * MAX_RAYCASTS_DIST_TO_WALL_NORMAL_LOOK, kSampleDistance))
      continue;
    const RaycastHit wall = ProbeForWall(eye, direction(step));
    distances[step] = wall ? wall.distance : MAX_RAYCASTS_DIST_TO_WALL_NORMAL_LOOK;
  }
  const auto isOpen = [far = std::ranges::max(distances) * kMinOpenFraction](float distance) { return distance > far; };
  int toSkip = Random::Range(0, static_cast<int>(std::ranges::count_if(distances, isOpen)));
  for (int step = 0; step < WALL_NORMAL_LOOK_RAY_CASTS_COUNT; ++step) {
    if (isOpen(distances[step]) && toSkip-- == 0) return direction(step);
  }
  return direction(0);
}

// --- Random points

bool BaseMoveAction::CanWalkTo(const Vec3& point) {
  return Calculator().Agent().CalculatePath(point, _path) && _path.status == NavPathStatus::Complete;
}

// Calls `draw` for random points and returns the first one to which the bot can walk, or `centre` after a few attempts.
// For example, the bot cannot reach the tops of crates, although they are part of the navigation mesh.
Vec3 BaseMoveAction::RandomReachablePoint(const Vec3& centre, const auto& draw) {
  constexpr int kMaxAttempts = 4;
  for (int i = 0; i < kMaxAttempts; ++i) {
    if (const std::optional<Vec3> point = draw(); point && CanWalkTo(*point)) return *point;
  }
  return centre;
}

Vec3 BaseMoveAction::GenerateRandomPointAround(const Vec3& centre, float radius) {
  return RandomReachablePoint(centre, [&] { return BotSampleUtility::TryGetRandomPointOnNavMesh(centre, radius); });
}

Vec3 BaseMoveAction::GenerateRandomPointAround(const Vec3& centre, float minRadius, float maxRadius) {
  return RandomReachablePoint(
      centre, [&] { return BotSampleUtility::TryGetRandomPointOnNavMesh(centre, minRadius, maxRadius); });
}

ENGINE_DESCRIBE(BaseMoveAction) {
  using Self = BaseMoveAction;
  is.Fields<&Self::maxDistToFinalDestToKeepFullPath, &Self::sqrDistToPartlyDestToRecalcPath,
            &Self::partialDestNavMeshSampleMaxDist, &Self::sqrDistToDestFinish, &Self::framesToWaitBeforeUseNextDest,
            &Self::showExtendedNodeInfo>();
}
