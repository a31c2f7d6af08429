// What bots do about the bomb, and what they ask about it. Their graph reads how it stands with the bomb, so that
// nobody keeps a plan that is out of date.
#include <algorithm>

#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/behaviour/PatrolActions.h"
#include "game/battle/bots/brain/BombBotContext.h"
#include "game/battle/bots/legs/BotSampleUtility.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/modes/bomb/BombPlay.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"

using namespace engine;
using battle::BombState;

namespace {

// In the graph of any other mode it cannot be made.
template <class Kind>
class BombTask : public Kind {
 public:
  void Initialize(const Blackboard& blackboard) override {
    Kind::Initialize(blackboard);
    _bombBotContext = dynamic_cast<BombBotContext*>(&this->Context());
    if (!_bombBotContext) throw std::runtime_error("the mode has no bomb");
  }

 protected:
  BombBotContext& Plan() const { return *_bombBotContext; }
  BombPlay& Bomb() const { return _bombBotContext->Bomb; }
  bool IsHe(const BattlePlayerAIController* bot) const { return bot == &this->Bot(); }

 private:
  Ref<BombBotContext> _bombBotContext;
};

}  // namespace

// --- How it stands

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

struct IsBombBearerCondition : BombTask<BaseCondition> {
  bool Check() override { return Bomb().BombBearer() == &Body(); }
  static void Describe(ClassBuilder<IsBombBearerCondition>& is);
};
ENGINE_DESCRIBE(IsBombBearerCondition) {}

struct IsDroppedBombPickerCondition : BombTask<BaseCondition> {
  bool Check() override {
    return Bomb().BombCurrentState() == BombState::Dropped && IsHe(Plan().Shared.DroppedBombPicker());
  }
  static void Describe(ClassBuilder<IsDroppedBombPickerCondition>& is);
};
ENGINE_DESCRIBE(IsDroppedBombPickerCondition) {}

struct IsBombDefuserCondition : BombTask<BaseCondition> {
  bool Check() override {
    const BombState state = Bomb().BombCurrentState();
    return (state == BombState::Planted || state == BombState::Defusing) && IsHe(Plan().Shared.BombDefuser());
  }
  static void Describe(ClassBuilder<IsBombDefuserCondition>& is);
};
ENGINE_DESCRIBE(IsBombDefuserCondition) {}

struct IsKnownBombBearerChaserCondition : BombTask<BaseCondition> {
  bool Check() override { return Plan().Shared.IsKnownBombBearerChaser(Bot()); }
  static void Describe(ClassBuilder<IsKnownBombBearerChaserCondition>& is);
};
ENGINE_DESCRIBE(IsKnownBombBearerChaserCondition) {}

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

// --- Sites. Each condition also chooses one, for as long as the round lasts.

// Any of them from where he has come to life, or else the nearest.
struct HasTerrorPlantAreaToPlantBombCondition : BombTask<BaseCondition> {
  float maxSqrDistToLastSpawnToGetRandomPlantPoint = 9;

  bool Check() override {
    const std::vector<battle::PlaceDC>& areas = Bomb().PlantingPointsData();
    if (Plan().PlantArea || areas.empty()) return Plan().PlantArea != nullptr;
    const bool isAtHome =
        (Body().LastSpawnPosition - Bot().GetPosition()).SqrLength() < maxSqrDistToLastSpawnToGetRandomPlantPoint;
    Plan().PlantArea =
        isAtHome ? &areas[Random::Range(0, static_cast<int>(areas.size()))] : Bomb().ClosestPoint(Bot().GetPosition());
    return true;
  }
  static void Describe(ClassBuilder<HasTerrorPlantAreaToPlantBombCondition>& is);
};
ENGINE_DESCRIBE(HasTerrorPlantAreaToPlantBombCondition) {
  is.Fields<&HasTerrorPlantAreaToPlantBombCondition::maxSqrDistToLastSpawnToGetRandomPlantPoint>();
}

// Where the bearer is going. Nobody can tell of a player.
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

// None of those with him is nearer to the site. Once he is nearly there it does not matter.
struct IsAheadOfHisTeamCondition : BombTask<BaseCondition> {
  float metresBehind = 4, metresToSite = 12;

  bool Check() override {
    if (!Plan().PlantArea) return false;
    const Vec3 site = Plan().PlantArea->Position;
    const float way = Distance(Bot().GetPosition(), site);
    bool hasCompany = false;
    for (const auto& other : Bot().BattleAI().Bots()) {
      if (IsHe(other.get()) || !other->IsSpawned() || other->BotPlayer().Team() != Body().Team()) continue;
      if (Distance(other->GetPosition(), site) < way - metresBehind) return false;
      hasCompany = true;
    }
    return hasCompany && way > metresToSite;
  }
  static void Describe(ClassBuilder<IsAheadOfHisTeamCondition>& is);
};
ENGINE_DESCRIBE(IsAheadOfHisTeamCondition) {
  is.Fields<&IsAheadOfHisTeamCondition::metresBehind, &IsAheadOfHisTeamCondition::metresToSite>();
}

// The one that the fewest guard.
struct HasSwatPlantAreaToPatrolCondition : BombTask<BaseCondition> {
  bool Check() override {
    if (Plan().PlantArea) return true;
    int least = 0;
    for (const battle::PlaceDC& area : Bomb().PlantingPointsData()) {
      const int load = Plan().Shared.SwatPlantAreaToPatrolLoad(area);
      if (Plan().PlantArea && (load > least || (load == least && Random::Range(0, 2) == 0))) continue;
      Plan().PlantArea = &area;
      least = load;
    }
    return Plan().PlantArea != nullptr;
  }
  static void Describe(ClassBuilder<HasSwatPlantAreaToPatrolCondition>& is);
};
ENGINE_DESCRIBE(HasSwatPlantAreaToPatrolCondition) {}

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

// Around the site that the round is about for him.
struct BasePlantAreaPatrolAction : BombTask<BaseZoneScaledRadiusPatrolAction> {
  std::optional<Vec3> PatrolPoint() const override {
    return Plan().PlantArea ? std::optional(Plan().PlantArea->Position) : std::nullopt;
  }
  float MaxRadius() const override { return Plan().PlantArea ? Plan().PlantArea->Radius : 0; }
  std::string PatrolPointDescription() const override {
    return Plan().PlantArea ? Format("Index={0}", Plan().PlantArea->Index) : "none";
  }
};

struct PatrolTerrorPlantAreaToPlantBombAction : BasePlantAreaPatrolAction {
  static void Describe(ClassBuilder<PatrolTerrorPlantAreaToPlantBombAction>& is);
};
ENGINE_DESCRIBE(PatrolTerrorPlantAreaToPlantBombAction) {
  is.Base<BaseZoneScaledRadiusPatrolAction>();
}

// Once there he has an eye on the way by which Terror comes.
struct PatrolSwatPlantAreaAction : BasePlantAreaPatrolAction {
  void OnEnter() override {
    BasePlantAreaPatrolAction::OnEnter();
    _approach.reset();
  }
  Status OnProcess(float deltaTime) override {
    constexpr float kAtSite = 9;
    const Status status = BasePlantAreaPatrolAction::OnProcess(deltaTime);
    const std::optional<Vec3> site = PatrolPoint();
    if (!site || Distance(*site, Bot().GetPosition()) > kAtSite) return status;
    if (!_approach) _approach = ApproachTo(*site);
    Calculator().SetLookDirection(*_approach - Bot().GetPosition());
    return status;
  }
  static void Describe(ClassBuilder<PatrolSwatPlantAreaAction>& is);

 private:
  // The first corner of the shortest way to their base that is not on the site itself.
  Vec3 ApproachTo(const Vec3& site) const {
    constexpr float kMetresAhead = 15;
    NavPath way;
    for (const Ref<IBattlePlayer>& player : Bot().BattleAI().Battle().BattlePlayers()) {
      if (!player || player->Team() != BattleTeam::Terror || player->IsDead()) continue;
      if (!Navigation::CalculatePath(site, player->LastSpawnPosition, way)) continue;
      for (const Vec3& corner : way.corners) {
        if (Distance(corner, site) > kMetresAhead) return corner;
      }
    }
    return site;
  }

  std::optional<Vec3> _approach;
};
ENGINE_DESCRIBE(PatrolSwatPlantAreaAction) {
  is.Base<BaseZoneScaledRadiusPatrolAction>();
}

// --- What is done with it

// He stands still for as long as it takes, and asks again after a refusal. It succeeds with the deed.
class BaseBombDeedAction : public BombTask<BaseAction> {
 protected:
  explicit BaseBombDeedAction(BombState whenPossible) : _whenPossible(whenPossible) {}
  virtual bool SendStartedRequest() = 0;

 private:
  static constexpr float kSecondsToAskAgain = 0.5f;

  void OnEnter() override {
    Context().MovementOwnerCtrl.SetOwner(*this);
    Context().MovementOwnerCtrl.ResetDestination(*this);
    Context().SpeedOwnerCtrl.SetOwner(*this);
    Context().SpeedOwnerCtrl.ResetSpeed(*this);
    _secondsToAsk = 0;
  }

  Status OnProcess(float deltaTime) override {
    const BombState state = Bomb().BombCurrentState();
    const bool isUnderWay = state == BombState::Planting || state == BombState::Defusing;  // also by somebody else
    if (isUnderWay || Bomb().IsBusy(Body())) return Status::Running;
    if (state != _whenPossible) return Status::Success;
    _secondsToAsk -= deltaTime;
    if (_secondsToAsk > 0) return Status::Running;
    _secondsToAsk = kSecondsToAskAgain;
    return SendStartedRequest() ? Status::Running : Status::Failure;
  }

  void OnExit() override { Bomb().SendInterruptedRequest(Body()); }

  const BombState _whenPossible;
  float _secondsToAsk = 0;
};

struct PlantBombAction : BaseBombDeedAction {
  PlantBombAction() : BaseBombDeedAction(BombState::Picked) {}
  bool SendStartedRequest() override { return Bomb().SendPlantBombStartedRequest(Body()); }
  static void Describe(ClassBuilder<PlantBombAction>& is);
};
ENGINE_DESCRIBE(PlantBombAction) {}

struct DefuseBombAction : BaseBombDeedAction {
  DefuseBombAction() : BaseBombDeedAction(BombState::Planted) {}
  bool SendStartedRequest() override { return Bomb().SendDefuseBombStartedRequest(Body()); }
  static void Describe(ClassBuilder<DefuseBombAction>& is);
};
ENGINE_DESCRIBE(DefuseBombAction) {}

struct PickDroppedBombAction : BombTask<BaseAction> {
  static constexpr float kSecondsToAskAgain = 1;

  void OnEnter() override { _secondsToAsk = 0; }
  Status OnProcess(float deltaTime) override {
    if (Bomb().BombCurrentState() != BombState::Dropped) return Status::Success;
    _secondsToAsk -= deltaTime;
    if (_secondsToAsk > 0 || !Bomb().CanBotPickBombByTime()) return Status::Running;
    _secondsToAsk = kSecondsToAskAgain;
    return Bomb().SendPickBombRequest(Body()) ? Status::Running : Status::Failure;
  }
  static void Describe(ClassBuilder<PickDroppedBombAction>& is);

 private:
  float _secondsToAsk = 0;
};
ENGINE_DESCRIBE(PickDroppedBombAction) {}

// --- Walks to it. Where it lies on something that nobody can climb, they end on the ground next to it.

struct MoveToBombAction : BombTask<SimpleMoveToPointAction> {
  static constexpr float maxDistToFindClosestPointOnNavMesh = 10;

  void OnEnter() override {
    BombTask::OnEnter();
    const std::optional<Vec3> bomb = Bomb().BombPosition();
    if (!bomb) return;
    const std::optional<Vec3> ground = Navigation::Sample(*bomb, maxDistToFindClosestPointOnNavMesh);
    SetTargetPoint(ground && CanWalkTo(*ground) ? *ground : GenerateRandomPointAround(*bomb, 2));
  }
  void OnPointReached() override {}
};

struct MoveToDroppedBombToPickItAction : MoveToBombAction {
  static void Describe(ClassBuilder<MoveToDroppedBombToPickItAction>& is);
};
ENGINE_DESCRIBE(MoveToDroppedBombToPickItAction) {
  is.Base<SimpleMoveToPointAction>();
}

struct MoveToPlantedBombToDefuseAction : MoveToBombAction {
  static void Describe(ClassBuilder<MoveToPlantedBombToDefuseAction>& is);
};
ENGINE_DESCRIBE(MoveToPlantedBombToDefuseAction) {
  is.Base<SimpleMoveToPointAction>();
}

struct TryInterruptBombDefusingAction : MoveToBombAction {
  static void Describe(ClassBuilder<TryInterruptBombDefusingAction>& is);
};
ENGINE_DESCRIBE(TryInterruptBombDefusingAction) {
  is.Base<SimpleMoveToPointAction>();
}

// --- Walks around it, and around whoever has it

struct BaseBombPatrolAction : BombTask<BaseScaledRadiusPatrolAction> {
  std::optional<Vec3> PatrolPoint() const override { return Bomb().BombPosition(); }
  bool IsPointOutdated() const override {
    const std::optional<Vec3> bomb = Bomb().BombPosition();
    return bomb && Distance(_randomTargetPoint, *bomb) > 1.5f * maxRadius;
  }
};

struct PatrolPlantedBombAreaTerrorAction : BaseBombPatrolAction {
  static void Describe(ClassBuilder<PatrolPlantedBombAreaTerrorAction>& is);
};
ENGINE_DESCRIBE(PatrolPlantedBombAreaTerrorAction) {
  is.Base<BaseScaledRadiusPatrolAction>();
}

struct PatrolPlantedBombAreaSwatAction : BaseBombPatrolAction {
  static void Describe(ClassBuilder<PatrolPlantedBombAreaSwatAction>& is);
};
ENGINE_DESCRIBE(PatrolPlantedBombAreaSwatAction) {
  is.Base<BaseScaledRadiusPatrolAction>();
}

struct PatrolDroppedBombAreaAction : BaseBombPatrolAction {
  static void Describe(ClassBuilder<PatrolDroppedBombAreaAction>& is);
};
ENGINE_DESCRIBE(PatrolDroppedBombAreaAction) {
  is.Base<BaseScaledRadiusPatrolAction>();
}

// Ahead of him while he walks, and close by when he stands.
struct CoverBombBearerAction : BaseBombPatrolAction {
  float distInFrontOfBearerToGetRandomPoint = 10;

  std::optional<Vec3> PatrolPoint() const override {
    if (!Bomb().BombBearer()) return std::nullopt;
    const Vec3 place = Bomb().BombBearer()->WorldPosition();
    const Vec3 way = place - _lastBearerPos;
    return way.SqrLength() > 0.0001f ? place + way.Normalized() * distInFrontOfBearerToGetRandomPoint : place;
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

struct ChaseKnownBombBearerAction : BaseBombPatrolAction {
  static void Describe(ClassBuilder<ChaseKnownBombBearerAction>& is);
};
ENGINE_DESCRIBE(ChaseKnownBombBearerAction) {
  is.Base<BaseScaledRadiusPatrolAction>();
}
