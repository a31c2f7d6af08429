#include "game/battle/bots/behaviour/PatrolActions.h"

#include "engine/base/Log.h"
#include "game/battle/modes/score/GameScore.h"

using namespace engine;

// --- Patrols in a ring

void BaseRingPatrolAction::OnEnter() {
  BaseMoveAction::OnEnter();
  SetNewPointToMove();
}

TaskStatus BaseRingPatrolAction::OnProcess(float deltaTime) {
  if (!PatrolPoint()) return Status::Success;
  const Status walk = ProcessMoveToDestination(deltaTime);
  if (walk == Status::Failure) return walk;
  UpdateLookDirection(_randomTargetPoint);
  _timeLeftToUpdateDestination -= deltaTime;
  if (_timeLeftToUpdateDestination < 0 && (walk == Status::Success || IsPointOutdated())) SetNewPointToMove();
  return Status::Running;
}

void BaseRingPatrolAction::SetNewPointToMove() {
  const std::optional<Vec3> centre = PatrolPoint();
  if (!centre) return;
  _curMaxRadius = Lerp(minRadius, OuterRadius(), LivingFraction());
  _randomTargetPoint = GenerateRandomPointAround(*centre, minRadius, _curMaxRadius);
  SetMoveDestination(_randomTargetPoint, Ending::FaceOpenSide);
  _timeLeftToUpdateDestination = intervalToUpdateDestination;
}

float BaseRingPatrolAction::LivingFraction() const {
  if (scaleDueToNotDeadPlayersCount == BattleTeam::None) return 1;
  const GameScore& score = Context().GameMode().GameScore();
  const int all = score.GetTeamPlayersCount(scaleDueToNotDeadPlayersCount, false);
  const int living = score.GetTeamPlayersCount(scaleDueToNotDeadPlayersCount, true);
  return all > 0 ? static_cast<float>(living) / static_cast<float>(all) : 1;
}

std::string BaseRingPatrolAction::Info() const {
  return Format("{0}\nradiusRange={1}...{2}, scaleTeam={3}\ncurMaxRadius={4}, dist={5:F2}, timeLeft={6:F2}", TypeName(),
                minRadius, OuterRadius(), scaleDueToNotDeadPlayersCount, _curMaxRadius,
                Distance(_randomTargetPoint, Bot().GetPosition()), _timeLeftToUpdateDestination);
}

ENGINE_DESCRIBE(BaseRingPatrolAction) {
  using Self = BaseRingPatrolAction;
  is.Base<BaseMoveAction>();
  is.Fields<&Self::intervalToUpdateDestination, &Self::minRadius, &Self::scaleDueToNotDeadPlayersCount>();
}

ENGINE_DESCRIBE(BaseScaledRadiusPatrolAction) {
  is.Base<BaseRingPatrolAction>();
  is.Fields<&BaseScaledRadiusPatrolAction::maxRadius>();
}

void BaseZoneScaledRadiusPatrolAction::OnEnter() {
  if (!PatrolPoint()) Log::Error("[{0}.SetNewPointToMove] PatrolPoint has no value!", TypeName());
  BaseRingPatrolAction::OnEnter();
}

std::string BaseZoneScaledRadiusPatrolAction::Info() const {
  return Format("{0}\nPatrolPoint={1}", BaseRingPatrolAction::Info(), PatrolPointDescription());
}

ENGINE_DESCRIBE(BaseZoneScaledRadiusPatrolAction) {
  is.Base<BaseRingPatrolAction>();
  is.Fields<&BaseZoneScaledRadiusPatrolAction::maxRadiusScaler>();
}

// --- Walking to a single point

void SimpleMoveToPointAction::SetTargetPoint(const Vec3& point) {
  _targetPoint = point;
  SetMoveDestination(point, Ending::FaceOpenSide);
}

TaskStatus SimpleMoveToPointAction::OnProcess(float deltaTime) {
  if (!_targetPoint) return Status::Success;
  const Status walk = ProcessMoveToDestination(deltaTime);
  if (walk == Status::Running) UpdateLookDirection(*_targetPoint);
  if (walk == Status::Success) OnPointReached();
  return walk;
}

void SimpleMoveToPointAction::OnExit() {
  BaseMoveAction::OnExit();
  _targetPoint.reset();
}

ENGINE_DESCRIBE(SimpleMoveToPointAction) {
  is.Base<BaseMoveAction>();
  is.Fields<&SimpleMoveToPointAction::minSqrDistToPoint>();
}
