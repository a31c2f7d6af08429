// Where bots go without a target, if the mode has no objective.
#include <array>

#include "engine/base/Time.h"
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/behaviour/PatrolActions.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"

using namespace engine;

// Walks to a random destination of the map. Each destination is at least as close to the enemy's spawn as the last one
// that the bot has reached.
class BaseMoveToRandomDestinationAction : public SimpleMoveToPointAction {
 public:
  std::string Info() const override {
    const std::string text = SimpleMoveToPointAction::Info();
    return showExtendedNodeInfo && _destination ? Format("{0}\nCurDistType={1}", text, _destination->Type) : text;
  }

 protected:
  using Type = BattlePlayerAIDestinationType;

  // Selects from the destinations of the bot's team.
  virtual const BattlePlayerAIPoint* ChooseDestination(const AIPoints& points) const {
    if (Holds(WeaponType::SNIPER_RIFLE)) return points.GetTeamRandomDestinationByType(Body().Team(), Type::Sniper);
    return points.GetRandomWeightedPoint(Type::Simple, Calculator().PlayerPushProgress, Body().Team());
  }

 private:
  void OnEnter() final {
    SimpleMoveToPointAction::OnEnter();
    _destination = ChooseDestination(Bot().BattleAI().Points());
    if (!_destination) return;
    Context().LastDestination = _destination->Position;
    SetTargetPoint(_destination->Position);
  }

  void OnPointReached() final { Calculator().PlayerPushProgress = _destination->Weight; }

  const BattlePlayerAIPoint* _destination = nullptr;  // stays valid, because the destinations outlive the bots
};

struct MoveToRandomTeamDeathmatchDestinationAction : BaseMoveToRandomDestinationAction {
  static void Describe(ClassBuilder<MoveToRandomTeamDeathmatchDestinationAction>& is);
};
ENGINE_DESCRIBE(MoveToRandomTeamDeathmatchDestinationAction) {
  is.Base<SimpleMoveToPointAction>();
}

struct MoveToRandomDeadlineRushDestinationAction : BaseMoveToRandomDestinationAction {
  static void Describe(ClassBuilder<MoveToRandomDeadlineRushDestinationAction>& is);
};
ENGINE_DESCRIBE(MoveToRandomDeadlineRushDestinationAction) {
  is.Base<SimpleMoveToPointAction>();
}

struct MoveToRandomControlPointDestinationAction : BaseMoveToRandomDestinationAction {
  static void Describe(ClassBuilder<MoveToRandomControlPointDestinationAction>& is);
};
ENGINE_DESCRIBE(MoveToRandomControlPointDestinationAction) {
  is.Base<SimpleMoveToPointAction>();
}

// Selects from the destinations of both teams, regardless of their distance to the enemy's spawn.
struct MoveToRandomDeathmatchDestinationAction : BaseMoveToRandomDestinationAction {
  const BattlePlayerAIPoint* ChooseDestination(const AIPoints& points) const override {
    return points.GetRandomDMDestination(Holds(WeaponType::SNIPER_RIFLE) ? Type::Sniper : Type::Simple);
  }
  static void Describe(ClassBuilder<MoveToRandomDeathmatchDestinationAction>& is);
};
ENGINE_DESCRIBE(MoveToRandomDeathmatchDestinationAction) {
  is.Base<SimpleMoveToPointAction>();
}

// Patrols around the last destination.
struct RoamAroundAction : BaseScaledRadiusPatrolAction {
  std::optional<Vec3> PatrolPoint() const override { return Context().LastDestination; }
  static void Describe(ClassBuilder<RoamAroundAction>& is);
};
ENGINE_DESCRIBE(RoamAroundAction) {
  is.Base<BaseScaledRadiusPatrolAction>();
}

// Walks between a few points deep in the enemy's half. Waits at each of them and looks around.
class RoamAction : public BaseMoveAction {
 public:
  float minSecToLookAround = 0.4f, maxSecToLookAround = 1.5f;  // seconds between two turns of the head
  float minSecToSelectOtherPoint = 3, maxSecToSelectOtherPoint = 8;
  float roamRadius = 5;

  static void Describe(ClassBuilder<RoamAction>& is);

 private:
  void OnEnter() override {
    constexpr int kMaxWeight = 80;
    BaseMoveAction::OnEnter();
    const BattlePlayerAIPoint* const centre = Bot().BattleAI().Points().GetRandomWeightedPoint(
        BattlePlayerAIDestinationType::Simple, kMaxWeight, Body().Team());
    for (Vec3& point : _patrolPoints)
      point = GenerateRandomPointAround(centre ? centre->Position : Bot().GetPosition(), roamRadius);
    _timeToNextPoint = _timeToLookOut = 0;
    PickNextPoint();
  }

  void PickNextPoint() {
    _currentDestination = _patrolPoints[Random::Range(0, static_cast<int>(_patrolPoints.size()))];
    SetMoveDestination(_currentDestination, Ending::FaceOpenSide);
    _lookAround.Stop();
  }

  Status OnProcess(float deltaTime) override {
    const Status walk = ProcessMoveToDestination(deltaTime);
    if (walk == Status::Running) UpdateLookDirection(_currentDestination);
    if (walk != Status::Success) return walk;

    if ((_timeToNextPoint -= deltaTime) <= 0) {
      _timeToNextPoint = Random::Range(minSecToSelectOtherPoint, maxSecToSelectOtherPoint);
      PickNextPoint();
    } else if (!Calculator().AnyTarget() && !_lookAround.IsRunning() && (_timeToLookOut -= deltaTime) <= 0) {
      _timeToLookOut = Random::Range(minSecToLookAround, maxSecToLookAround);
      _lookAround = Calculator().StartRoutine(LookAround(Calculator()));
    }
    return Status::Running;
  }

  // Turns the bot's view to a random direction. The routine belongs to the calculator, so it continues after this
  // action has ended.
  static Routine LookAround(BattlePlayerAICalculator& calculator) {
    const Quat start = calculator.OrbitalRotation(), goal = Quat::AngleAxis(Random::Range(0.f, 360.f), Vec3::Up());
    for (float seconds = 0; seconds <= 1; seconds += Time::Delta()) {
      calculator.SetLookDirection(Lerp(start, goal, seconds) * Vec3::Forward());
      co_await NextFrame();
    }
  }

  std::array<Vec3, 4> _patrolPoints;
  Vec3 _currentDestination;
  float _timeToNextPoint = 0, _timeToLookOut = 0;
  RoutineHandle _lookAround;
};
ENGINE_DESCRIBE(RoamAction) {
  using Self = RoamAction;
  is.Base<BaseMoveAction>();
  is.Fields<&Self::minSecToLookAround, &Self::maxSecToLookAround, &Self::minSecToSelectOtherPoint,
            &Self::maxSecToSelectOtherPoint, &Self::roamRadius>();
}
