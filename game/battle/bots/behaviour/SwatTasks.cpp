// How the Swat team guards the bomb sites, hunts a bomb carrier that it has seen, and defuses the bomb.
#include <algorithm>

#include "engine/base/Time.h"
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/behaviour/BombTask.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"

using namespace engine;
using battle::BombState;

// --- The current objective of the bot's team

struct CheckSwatBehaviourStrategyCondition : BombTask<BaseCondition> {
  SwatBehaviourStrategyType behaviourStrategyToCheck = SwatBehaviourStrategyType::None;

  bool Check() override {
    return Body().Team() == BattleTeam::Swat && Plan().CurrentSwatBehaviourStrategy == behaviourStrategyToCheck;
  }
  std::string Info() const override { return Format("SwatBehaviourStrategy == {0}", behaviourStrategyToCheck); }
  static void Describe(ClassBuilder<CheckSwatBehaviourStrategyCondition>& is);
};
ENGINE_DESCRIBE(CheckSwatBehaviourStrategyCondition) {
  is.Fields<&CheckSwatBehaviourStrategyCondition::behaviourStrategyToCheck>();
}

struct ChangeSwatBehaviourStrategyAction : BombStepAction {
  SwatBehaviourStrategyType newSwatBehaviourStrategy = SwatBehaviourStrategyType::None;

  void Do() override { Plan().CurrentSwatBehaviourStrategy = newSwatBehaviourStrategy; }
  std::string Info() const override { return Format("Change behaviour to {0}", newSwatBehaviourStrategy); }
  static void Describe(ClassBuilder<ChangeSwatBehaviourStrategyAction>& is);
};
ENGINE_DESCRIBE(ChangeSwatBehaviourStrategyAction) {
  is.Fields<&ChangeSwatBehaviourStrategyAction::newSwatBehaviourStrategy>();
}

// --- Bomb sites. Each bot guards one for the whole round.

// Selects the site with the fewest guards.
struct HasSwatPlantAreaToPatrolCondition : BombTask<BaseCondition> {
  bool Check() override {
    if (Plan().PlantArea) return true;
    int leastLoad = 0;
    for (const battle::PlaceDC& area : Bomb().PlantingPointsData()) {
      const int load = Plan().Shared.SwatPlantAreaToPatrolLoad(area);
      if (Plan().PlantArea && (load > leastLoad || (load == leastLoad && Random::Range(0, 2) == 0))) continue;
      Plan().PlantArea = &area;
      leastLoad = load;
    }
    return Plan().PlantArea != nullptr;
  }
  static void Describe(ClassBuilder<HasSwatPlantAreaToPatrolCondition>& is);
};
ENGINE_DESCRIBE(HasSwatPlantAreaToPatrolCondition) {}

// Clears the bot's bomb site, so that the bot can select another one.
struct TryResetSwatPlantAreaToPatrolRefAction : BombStepAction {
  void Do() override { Plan().PlantArea = nullptr; }
  static void Describe(ClassBuilder<TryResetSwatPlantAreaToPatrolRefAction>& is);
};
ENGINE_DESCRIBE(TryResetSwatPlantAreaToPatrolRefAction) {}

// Patrols around the bot's bomb site. There, the bot watches the path by which the Terror team arrives.
struct PatrolSwatPlantAreaAction : BasePlantAreaPatrolAction {
  void OnEnter() override {
    BasePlantAreaPatrolAction::OnEnter();
    _approach.reset();
  }
  Status OnProcess(float deltaTime) override {
    constexpr float kSiteMetres = 9;
    const Status status = BasePlantAreaPatrolAction::OnProcess(deltaTime);
    const std::optional<Vec3> site = PatrolPoint();
    if (!site || Distance(*site, Bot().GetPosition()) > kSiteMetres) return status;
    if (!_approach) _approach = ApproachTo(*site);
    Calculator().SetLookDirection(*_approach - Bot().GetPosition());
    return status;
  }
  static void Describe(ClassBuilder<PatrolSwatPlantAreaAction>& is);

 private:
  // Returns the first corner outside the site on the shortest path to the enemy's spawn.
  Vec3 ApproachTo(const Vec3& site) const {
    constexpr float kMinCornerMetres = 15;
    NavPath way;
    for (const Ref<IBattlePlayer>& player : Bot().BattleAI().Battle().BattlePlayers()) {
      if (!player || player->Team() != BattleTeam::Terror || player->IsDead()) continue;
      if (!Navigation::CalculatePath(site, player->LastSpawnPosition, way)) continue;
      for (const Vec3& corner : way.corners) {
        if (Distance(corner, site) > kMinCornerMetres) return corner;
      }
    }
    return site;
  }

  std::optional<Vec3> _approach;
};
ENGINE_DESCRIBE(PatrolSwatPlantAreaAction) {
  is.Base<BaseZoneScaledRadiusPatrolAction>();
}

// --- The bomb carrier, whose position is only known after somebody has seen the carrier

struct IsSelectedTargetBombBearerCondition : BombTask<BaseCondition> {
  bool Check() override {
    return Bomb().BombBearer() &&
           Calculator().SelectedTarget().OwnerUnit.Get() == dynamic_cast<const BaseCombatUnit*>(Bomb().BombBearer());
  }
  static void Describe(ClassBuilder<IsSelectedTargetBombBearerCondition>& is);
};
ENGINE_DESCRIBE(IsSelectedTargetBombBearerCondition) {}

struct MarkBombBearerAsVisibleBySwatAction : BombStepAction {
  void Do() override { Plan().Shared.MarkBombBearerAsVisibleBySwat(); }
  static void Describe(ClassBuilder<MarkBombBearerAsVisibleBySwatAction>& is);
};
ENGINE_DESCRIBE(MarkBombBearerAsVisibleBySwatAction) {}

struct HasKnownBombBearerCondition : BombTask<BaseCondition> {
  bool Check() override { return SecondsLeft() > 0; }
  std::string Info() const override {
    return Format("{0}\nsecToRememberBombBearer={1}\nsecLeft={2:F2}", TypeName(),
                  BombBotsGlobalContext::SEC_TO_REMEMBER_BOMB_BEARER_AFTER_SAW_HIM, std::max(0.f, SecondsLeft()));
  }
  float SecondsLeft() const { return Plan().Shared.TimeToForgetBombBearer() - Time::Now(); }
  static void Describe(ClassBuilder<HasKnownBombBearerCondition>& is);
};
ENGINE_DESCRIBE(HasKnownBombBearerCondition) {}

struct IsKnownBombBearerChaserCondition : BombTask<BaseCondition> {
  bool Check() override { return Plan().Shared.IsKnownBombBearerChaser(Bot()); }
  static void Describe(ClassBuilder<IsKnownBombBearerChaserCondition>& is);
};
ENGINE_DESCRIBE(IsKnownBombBearerChaserCondition) {}

struct TryUnmarkBotAsKnownBombBearerChaserAction : BombStepAction {
  void Do() override { Plan().Shared.UnmarkBotAsKnownBombBearerChaser(Bot()); }
  static void Describe(ClassBuilder<TryUnmarkBotAsKnownBombBearerChaserAction>& is);
};
ENGINE_DESCRIBE(TryUnmarkBotAsKnownBombBearerChaserAction) {}

// Walks straight to the carrier from far away, and around the carrier when close.
struct ChaseKnownBombBearerAction : BombTask<BaseMoveAction> {
  float intervalToUpdateBombBearer = 1;
  float minRadiusToGetRandompoint = 3, maxRadiusToGetRandomPoint = 10, sqrDistToBombBearerToUseSmallRadius = 100;

  void OnEnter() override {
    BombTask::OnEnter();
    _secLeftToUpdatePath = 0;
  }

  Status OnProcess(float deltaTime) override {
    if (!Bomb().BombBearer()) return Status::Success;
    const Vec3 bearer = Bomb().BombBearer()->WorldPosition();
    _secLeftToUpdatePath -= deltaTime;
    if (_secLeftToUpdatePath <= 0) {
      const bool isFar = (bearer - Bot().GetPosition()).SqrLength() > sqrDistToBombBearerToUseSmallRadius;
      SetMoveDestination(
          GenerateRandomPointAround(bearer, isFar ? minRadiusToGetRandompoint : maxRadiusToGetRandomPoint),
          Ending::KeepLookDirection);
      _secLeftToUpdatePath = intervalToUpdateBombBearer;
    }
    if (ProcessMoveToDestination(deltaTime) == Status::Failure) return Status::Failure;
    UpdateLookDirection(bearer);
    return Status::Running;
  }
  static void Describe(ClassBuilder<ChaseKnownBombBearerAction>& is);

 private:
  float _secLeftToUpdatePath = 0;
};
ENGINE_DESCRIBE(ChaseKnownBombBearerAction) {
  using Self = ChaseKnownBombBearerAction;
  is.Base<BaseMoveAction>();
  is.Fields<&Self::intervalToUpdateBombBearer, &Self::minRadiusToGetRandompoint, &Self::maxRadiusToGetRandomPoint,
            &Self::sqrDistToBombBearerToUseSmallRadius>();
}

// --- The dropped bomb

struct HasDroppedBombNearCondition : BombTask<BaseCondition> {
  float sqrDistToCheckDroppedBomb = 200;

  bool Check() override {
    return Bomb().BombCurrentState() == BombState::Dropped &&
           (*Bomb().BombPosition() - Bot().GetPosition()).SqrLength() < sqrDistToCheckDroppedBomb;
  }
  static void Describe(ClassBuilder<HasDroppedBombNearCondition>& is);
};
ENGINE_DESCRIBE(HasDroppedBombNearCondition) {
  is.Fields<&HasDroppedBombNearCondition::sqrDistToCheckDroppedBomb>();
}

struct PatrolDroppedBombAreaAction : BaseBombPatrolAction {
  static void Describe(ClassBuilder<PatrolDroppedBombAreaAction>& is);
};
ENGINE_DESCRIBE(PatrolDroppedBombAreaAction) {
  is.Base<BaseScaledRadiusPatrolAction>();
}

// --- The planted bomb. The first bot near it defuses it, and the other bots protect the defuser.

struct HasBombDefuserCondition : HasChosenCondition<&BombBotsGlobalContext::BombDefuser> {
  static void Describe(ClassBuilder<HasBombDefuserCondition>& is);
};
ENGINE_DESCRIBE(HasBombDefuserCondition) {}

struct IsBombDefuserCondition : IsChosenCondition<&BombBotsGlobalContext::BombDefuser> {
  static void Describe(ClassBuilder<IsBombDefuserCondition>& is);
};
ENGINE_DESCRIBE(IsBombDefuserCondition) {}

struct TrySetBotAsBombDefuserAction : TrySetAsChosenAction<&BombBotsGlobalContext::BombDefuser> {
  static void Describe(ClassBuilder<TrySetBotAsBombDefuserAction>& is);
};
ENGINE_DESCRIBE(TrySetBotAsBombDefuserAction) {}

struct TryResetBombDefuserRefAction : TryResetChosenAction<&BombBotsGlobalContext::BombDefuser> {
  static void Describe(ClassBuilder<TryResetBombDefuserRefAction>& is);
};
ENGINE_DESCRIBE(TryResetBombDefuserRefAction) {}

struct MoveToPlantedBombToBeDefuserAction : MoveToBombAction {
  static void Describe(ClassBuilder<MoveToPlantedBombToBeDefuserAction>& is);
};
ENGINE_DESCRIBE(MoveToPlantedBombToBeDefuserAction) {
  is.Base<SimpleMoveToPointAction>();
}

struct MoveToPlantedBombToDefuseAction : MoveToBombAction {
  static void Describe(ClassBuilder<MoveToPlantedBombToDefuseAction>& is);
};
ENGINE_DESCRIBE(MoveToPlantedBombToDefuseAction) {
  is.Base<SimpleMoveToPointAction>();
}

struct DefuseBombAction : BaseTimedBombAction {
  DefuseBombAction() : BaseTimedBombAction(BombState::Planted) {}
  bool SendStartedRequest() override { return Bomb().SendDefuseBombStartedRequest(Body()); }
  static void Describe(ClassBuilder<DefuseBombAction>& is);
};
ENGINE_DESCRIBE(DefuseBombAction) {}

struct PatrolPlantedBombAreaSwatAction : BaseBombPatrolAction {
  static void Describe(ClassBuilder<PatrolPlantedBombAreaSwatAction>& is);
};
ENGINE_DESCRIBE(PatrolPlantedBombAreaSwatAction) {
  is.Base<BaseScaledRadiusPatrolAction>();
}
