#include "game/battle/bots/behaviour/BombTask.h"

#include "game/battle/bots/behaviour/BotTask.h"
#include "game/battle/modes/bomb/BombGameMode.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"

using namespace engine;
using battle::BombState;

// --- Common tasks

void MoveToBombAction::OnEnter() {
  BombTask::OnEnter();
  if (const std::optional<Vec3> bomb = Bomb().BombPosition()) Aim(*bomb);
}

void MoveToBombAction::Aim(const Vec3& bomb) {
  _bomb = bomb;
  const std::optional<Vec3> ground = Navigation::Sample(bomb, maxDistToFindClosestPointOnNavMesh);
  SetTargetPoint(ground && CanWalkTo(*ground) ? *ground : GenerateRandomPointAround(bomb, 2));
}

// Updates the destination if the bomb has moved.
TaskStatus MoveToBombAction::OnProcess(float deltaTime) {
  const std::optional<Vec3> bomb = Bomb().BombPosition();
  if (!bomb) return Status::Success;
  if (Distance(*bomb, _bomb) > kMaxBombShiftMetres) Aim(*bomb);
  return BombTask::OnProcess(deltaTime);
}

bool BaseBombPatrolAction::IsPointOutdated() const {
  const std::optional<Vec3> bomb = Bomb().BombPosition();
  return bomb && Distance(_randomTargetPoint, *bomb) > 1.5f * maxRadius;
}

std::optional<Vec3> BasePlantAreaPatrolAction::PatrolPoint() const {
  return Plan().PlantArea ? std::optional(Plan().PlantArea->Position) : std::nullopt;
}

float BasePlantAreaPatrolAction::MaxRadius() const {
  return Plan().PlantArea ? Plan().PlantArea->Radius : 0;
}

std::string BasePlantAreaPatrolAction::PatrolPointDescription() const {
  return Plan().PlantArea ? Format("Index={0}", Plan().PlantArea->Index) : "none";
}

void BaseTimedBombAction::OnEnter() {
  Context().MovementOwnerCtrl.SetOwner(*this);
  Context().MovementOwnerCtrl.ResetDestination(*this);
  Context().SpeedOwnerCtrl.SetOwner(*this);
  Context().SpeedOwnerCtrl.ResetSpeed(*this);
  _secondsToNextRequest = 0;
}

TaskStatus BaseTimedBombAction::OnProcess(float deltaTime) {
  const BombState state = Bomb().BombCurrentState();
  // The bot also waits while another player plants or defuses.
  const bool isUnderWay = state == BombState::Planting || state == BombState::Defusing;
  if (isUnderWay || Bomb().IsBusy(Body())) return Status::Running;
  if (state != _requiredState) return Status::Success;
  _secondsToNextRequest -= deltaTime;
  if (_secondsToNextRequest > 0) return Status::Running;
  _secondsToNextRequest = kSecondsToAskAgain;
  return SendStartedRequest() ? Status::Running : Status::Failure;
}

void BaseTimedBombAction::OnExit() {
  Bomb().SendInterruptedRequest(Body());
}

// --- State of the round

struct CheckBombStateCondition : BombTask<BaseCondition> {
  BombState bombStateToCheck = BombState::None;

  bool Check() override { return Bomb().BombCurrentState() == bombStateToCheck; }
  std::string Info() const override { return Format("BombState == {0}", bombStateToCheck); }
  static void Describe(ClassBuilder<CheckBombStateCondition>& is);
};
ENGINE_DESCRIBE(CheckBombStateCondition) {
  is.Fields<&CheckBombStateCondition::bombStateToCheck>();
}

struct HasBombBearerCondition : BombTask<BaseCondition> {
  bool Check() override { return Bomb().BombBearer() != nullptr; }
  static void Describe(ClassBuilder<HasBombBearerCondition>& is);
};
ENGINE_DESCRIBE(HasBombBearerCondition) {}

// Whether the teams swap sides after this round.
struct WasLastRoundInPhaseCondition : BombTask<BaseCondition> {
  bool Check() override { return Plan().Mode.WasLastRoundInPhase(); }
  static void Describe(ClassBuilder<WasLastRoundInPhaseCondition>& is);
};
ENGINE_DESCRIBE(WasLastRoundInPhaseCondition) {}

// Walks to the position at which the bot last spawned.
struct MoveToLastSpawnAction : BombTask<SimpleMoveToPointAction> {
  void OnEnter() override {
    BombTask::OnEnter();
    SetTargetPoint(Body().LastSpawnPosition);
  }
  void OnPointReached() override {}
  static void Describe(ClassBuilder<MoveToLastSpawnAction>& is);
};
ENGINE_DESCRIBE(MoveToLastSpawnAction) {
  is.Base<SimpleMoveToPointAction>();
}
