// How the Terror team brings the bomb to a site, picks it up after it was dropped, and guards it.
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/behaviour/BombTask.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"

using namespace engine;
using battle::BombState;

// --- The current objective of the bot's team

struct CheckTerrorBehaviourStrategyCondition : BombTask<BaseCondition> {
  TerrorBehaviourStrategyType behaviourStrategyToCheck = TerrorBehaviourStrategyType::None;

  bool Check() override {
    return Body().Team() == BattleTeam::Terror && Plan().CurrentTerrorBehaviourStrategy == behaviourStrategyToCheck;
  }
  std::string Info() const override { return Format("TerrorBehaviourStrategy == {0}", behaviourStrategyToCheck); }
  static void Describe(ClassBuilder<CheckTerrorBehaviourStrategyCondition>& is);
};
ENGINE_DESCRIBE(CheckTerrorBehaviourStrategyCondition) {
  is.Fields<&CheckTerrorBehaviourStrategyCondition::behaviourStrategyToCheck>();
}

struct ChangeTerrorBehaviourStrategyAction : BombStepAction {
  TerrorBehaviourStrategyType newTerrorBehaviourStrategy = TerrorBehaviourStrategyType::None;

  void Do() override { Plan().CurrentTerrorBehaviourStrategy = newTerrorBehaviourStrategy; }
  std::string Info() const override { return Format("Change behaviour to {0}", newTerrorBehaviourStrategy); }
  static void Describe(ClassBuilder<ChangeTerrorBehaviourStrategyAction>& is);
};
ENGINE_DESCRIBE(ChangeTerrorBehaviourStrategyAction) {
  is.Fields<&ChangeTerrorBehaviourStrategyAction::newTerrorBehaviourStrategy>();
}

// --- The bomb carrier, who selects a site for the whole round

struct IsBombBearerCondition : BombTask<BaseCondition> {
  bool Check() override { return Bomb().BombBearer() == &Body(); }
  static void Describe(ClassBuilder<IsBombBearerCondition>& is);
};
ENGINE_DESCRIBE(IsBombBearerCondition) {}

// Selects the bomb site at which the bot plants, if it has none yet: a random one while the bot is at its spawn,
// otherwise the nearest one.
struct HasTerrorPlantAreaToPlantBombCondition : BombTask<BaseCondition> {
  float maxSqrDistToLastSpawnToGetRandomPlantPoint = 9;

  bool Check() override {
    const std::vector<battle::PlaceDC>& areas = Bomb().PlantingPointsData();
    if (Plan().PlantArea || areas.empty()) return Plan().PlantArea != nullptr;
    const bool isAtSpawn =
        (Body().LastSpawnPosition - Bot().GetPosition()).SqrLength() < maxSqrDistToLastSpawnToGetRandomPlantPoint;
    Plan().PlantArea =
        isAtSpawn ? &areas[Random::Range(0, static_cast<int>(areas.size()))] : Bomb().ClosestPoint(Bot().GetPosition());
    return true;
  }
  static void Describe(ClassBuilder<HasTerrorPlantAreaToPlantBombCondition>& is);
};
ENGINE_DESCRIBE(HasTerrorPlantAreaToPlantBombCondition) {
  is.Fields<&HasTerrorPlantAreaToPlantBombCondition::maxSqrDistToLastSpawnToGetRandomPlantPoint>();
}

// Selects the bomb site of the bot that carries the bomb. False if a player carries it, because a player's destination
// is unknown.
struct HasBearersPlantAreaCondition : BombTask<BaseCondition> {
  bool Check() override {
    const BombBotContext* const bearer = Plan().Shared.BearersPlan();
    if (!bearer || !bearer->PlantArea) return false;
    Plan().PlantArea = bearer->PlantArea;
    return true;
  }
  static void Describe(ClassBuilder<HasBearersPlantAreaCondition>& is);
};
ENGINE_DESCRIBE(HasBearersPlantAreaCondition) {}

// Whether the bot is ahead of its team on the way to the bomb site. False if no other bot is in its team, or if the bot
// is already near the site.
struct IsAheadOfHisTeamCondition : BombTask<BaseCondition> {
  float metresBehind = 4, metresToSite = 12;

  bool Check() override {
    if (!Plan().PlantArea) return false;
    const Vec3 site = Plan().PlantArea->Position;
    const float distance = Distance(Bot().GetPosition(), site);
    bool hasCompany = false;
    for (const auto& other : Bot().BattleAI().Bots()) {
      if (IsThisBot(other.get()) || !other->IsSpawned() || other->BotPlayer().Team() != Body().Team()) continue;
      if (Distance(other->GetPosition(), site) < distance - metresBehind) return false;
      hasCompany = true;
    }
    return hasCompany && distance > metresToSite;
  }
  static void Describe(ClassBuilder<IsAheadOfHisTeamCondition>& is);
};
ENGINE_DESCRIBE(IsAheadOfHisTeamCondition) {
  is.Fields<&IsAheadOfHisTeamCondition::metresBehind, &IsAheadOfHisTeamCondition::metresToSite>();
}

struct TryResetTerrorPlantAreaToPlantBombRefAction : BombStepAction {
  void Do() override { Plan().PlantArea = nullptr; }
  static void Describe(ClassBuilder<TryResetTerrorPlantAreaToPlantBombRefAction>& is);
};
ENGINE_DESCRIBE(TryResetTerrorPlantAreaToPlantBombRefAction) {}

struct MoveToTerrorPlantAreaToPlantBombAction : BombTask<SimpleMoveToPointAction> {
  float radiusFactorToGetRandomPoint = 0.8f;

  void OnEnter() override {
    BombTask::OnEnter();
    const battle::PlaceDC* const area = Plan().PlantArea;
    if (!area) return;
    const Vec3 point = GenerateRandomPointAround(area->Position, area->Radius * radiusFactorToGetRandomPoint);
    SetTargetPoint(Bomb().PointAround(point) ? point : area->Position);
  }
  void OnPointReached() override {}
  static void Describe(ClassBuilder<MoveToTerrorPlantAreaToPlantBombAction>& is);
};
ENGINE_DESCRIBE(MoveToTerrorPlantAreaToPlantBombAction) {
  is.Base<SimpleMoveToPointAction>();
  is.Fields<&MoveToTerrorPlantAreaToPlantBombAction::radiusFactorToGetRandomPoint>();
}

struct PlantBombAction : BaseTimedBombAction {
  PlantBombAction() : BaseTimedBombAction(BombState::Picked) {}
  bool SendStartedRequest() override { return Bomb().SendPlantBombStartedRequest(Body()); }
  static void Describe(ClassBuilder<PlantBombAction>& is);
};
ENGINE_DESCRIBE(PlantBombAction) {}

// --- Escort

struct PatrolTerrorPlantAreaToPlantBombAction : BasePlantAreaPatrolAction {
  static void Describe(ClassBuilder<PatrolTerrorPlantAreaToPlantBombAction>& is);
};
ENGINE_DESCRIBE(PatrolTerrorPlantAreaToPlantBombAction) {
  is.Base<BaseZoneScaledRadiusPatrolAction>();
}

// Walks ahead of a moving carrier, and stays close to a standing one.
struct CoverBombBearerAction : BaseBombPatrolAction {
  float distInFrontOfBearerToGetRandomPoint = 10;

  std::optional<Vec3> PatrolPoint() const override {
    if (!Bomb().BombBearer()) return std::nullopt;
    const Vec3 place = Bomb().BombBearer()->WorldPosition();
    const Vec3 way = place - _lastBearerPos;
    return way.SqrLength() > 0.0001f ? place + way.Normalized() * distInFrontOfBearerToGetRandomPoint : place;
  }
  void OnEnter() override {
    if (Bomb().BombBearer()) _lastBearerPos = Bomb().BombBearer()->WorldPosition();
    BaseBombPatrolAction::OnEnter();
  }
  Status OnProcess(float deltaTime) override {
    const Status status = BaseBombPatrolAction::OnProcess(deltaTime);
    if (Bomb().BombBearer()) _lastBearerPos = Bomb().BombBearer()->WorldPosition();
    return status;
  }
  static void Describe(ClassBuilder<CoverBombBearerAction>& is);

 private:
  Vec3 _lastBearerPos;
};
ENGINE_DESCRIBE(CoverBombBearerAction) {
  is.Base<BaseScaledRadiusPatrolAction>();
  is.Fields<&CoverBombBearerAction::distInFrontOfBearerToGetRandomPoint>();
}

// --- The dropped bomb. The first bot near it picks it up, and the other bots protect it.

struct HasDroppedBombPickerCondition : HasChosenCondition<&BombBotsGlobalContext::DroppedBombPicker> {
  static void Describe(ClassBuilder<HasDroppedBombPickerCondition>& is);
};
ENGINE_DESCRIBE(HasDroppedBombPickerCondition) {}

struct IsDroppedBombPickerCondition : IsChosenCondition<&BombBotsGlobalContext::DroppedBombPicker> {
  static void Describe(ClassBuilder<IsDroppedBombPickerCondition>& is);
};
ENGINE_DESCRIBE(IsDroppedBombPickerCondition) {}

struct TrySetBotAsDroppedBombPickerAction : TrySetAsChosenAction<&BombBotsGlobalContext::DroppedBombPicker> {
  static void Describe(ClassBuilder<TrySetBotAsDroppedBombPickerAction>& is);
};
ENGINE_DESCRIBE(TrySetBotAsDroppedBombPickerAction) {}

struct TryResetDroppedBombPickerRefAction : TryResetChosenAction<&BombBotsGlobalContext::DroppedBombPicker> {
  static void Describe(ClassBuilder<TryResetDroppedBombPickerRefAction>& is);
};
ENGINE_DESCRIBE(TryResetDroppedBombPickerRefAction) {}

struct MoveToDroppedBombToBePickerAction : MoveToBombAction {
  static void Describe(ClassBuilder<MoveToDroppedBombToBePickerAction>& is);
};
ENGINE_DESCRIBE(MoveToDroppedBombToBePickerAction) {
  is.Base<SimpleMoveToPointAction>();
}

struct MoveToDroppedBombToPickItAction : MoveToBombAction {
  static void Describe(ClassBuilder<MoveToDroppedBombToPickItAction>& is);
};
ENGINE_DESCRIBE(MoveToDroppedBombToPickItAction) {
  is.Base<SimpleMoveToPointAction>();
}

struct PickDroppedBombAction : BombTask<BaseAction> {
  static constexpr float kSecondsToAskAgain = 1;

  void OnEnter() override {
    _secondsToNextRequest = 0;
    _bomb = Bomb().BombPosition().value_or(Vec3());
  }
  Status OnProcess(float deltaTime) override {
    if (Bomb().BombCurrentState() != BombState::Dropped) return Status::Success;
    // The bomb was still flying when the bot arrived, so it must follow it.
    if (Distance(Bomb().BombPosition().value_or(_bomb), _bomb) > kMaxBombShiftMetres) return Status::Failure;
    _secondsToNextRequest -= deltaTime;
    if (_secondsToNextRequest > 0 || !Bomb().CanBotPickBombByTime()) return Status::Running;
    _secondsToNextRequest = kSecondsToAskAgain;
    return Bomb().SendPickBombRequest(Body()) ? Status::Running : Status::Failure;
  }
  static void Describe(ClassBuilder<PickDroppedBombAction>& is);

 private:
  float _secondsToNextRequest = 0;
  Vec3 _bomb;  // position when the bot arrived
};
ENGINE_DESCRIBE(PickDroppedBombAction) {}

struct CoverDroppedBombPickerAction : BombTask<BaseScaledRadiusPatrolAction> {
  float maxSqrDistToInvalidatePath = 100;

  std::optional<Vec3> PatrolPoint() const override {
    const BattlePlayerAIController* const picker = Plan().Shared.DroppedBombPicker.Get();
    return picker ? std::optional(picker->GetPosition()) : std::nullopt;
  }
  bool IsPointOutdated() const override {
    const std::optional<Vec3> picker = PatrolPoint();
    return picker && (*picker - Bot().GetPosition()).SqrLength() > maxSqrDistToInvalidatePath;
  }
  static void Describe(ClassBuilder<CoverDroppedBombPickerAction>& is);
};
ENGINE_DESCRIBE(CoverDroppedBombPickerAction) {
  is.Base<BaseScaledRadiusPatrolAction>();
  is.Fields<&CoverDroppedBombPickerAction::maxSqrDistToInvalidatePath>();
}

// --- The planted bomb

struct PatrolPlantedBombAreaTerrorAction : BaseBombPatrolAction {
  static void Describe(ClassBuilder<PatrolPlantedBombAreaTerrorAction>& is);
};
ENGINE_DESCRIBE(PatrolPlantedBombAreaTerrorAction) {
  is.Base<BaseScaledRadiusPatrolAction>();
}

struct TryInterruptBombDefusingAction : MoveToBombAction {
  static void Describe(ClassBuilder<TryInterruptBombDefusingAction>& is);
};
ENGINE_DESCRIBE(TryInterruptBombDefusingAction) {
  is.Base<SimpleMoveToPointAction>();
}
