// Walks that the tasks of a mode's objective build on. Each fails where he cannot get to his point.
#pragma once

#include <optional>

#include "game/battle/bots/behaviour/BaseMoveAction.h"

// From one point on a ring to the next, for as long as the ring has a centre; it succeeds when it has none.
class BaseRingPatrolAction : public BaseMoveAction {
 public:
  float intervalToUpdateDestination = 2;  // seconds that he stays with a point at least
  float minRadius = 5;
  BattleTeam scaleDueToNotDeadPlayersCount = BattleTeam::None;  // the ring narrows as this team dies out

  std::string Info() const override;
  static void Describe(engine::ClassBuilder<BaseRingPatrolAction>& is);

 protected:
  virtual std::optional<engine::Vec3> PatrolPoint() const = 0;
  virtual float OuterRadius() const = 0;

  // A centre that moves may leave his point behind: then he takes the next one without getting there.
  virtual bool IsPointOutdated() const { return false; }

  void OnEnter() override;
  Status OnProcess(float deltaTime) override;

  engine::Vec3 _randomTargetPoint;

 private:
  void SetNewPointToMove();
  float LivingShare() const;

  float _curMaxRadius = 0, _timeLeftToUpdateDestination = 0;
};

class BaseScaledRadiusPatrolAction : public BaseRingPatrolAction {
 public:
  float maxRadius = 15;

  static void Describe(engine::ClassBuilder<BaseScaledRadiusPatrolAction>& is);

 private:
  float OuterRadius() const final { return maxRadius; }
};

// Within a zone that has a radius of its own.
class BaseZoneScaledRadiusPatrolAction : public BaseRingPatrolAction {
 public:
  float maxRadiusScaler = 1;

  std::string Info() const override;
  static void Describe(engine::ClassBuilder<BaseZoneScaledRadiusPatrolAction>& is);

 protected:
  virtual float MaxRadius() const = 0;
  virtual std::string PatrolPointDescription() const = 0;  // for testers

  void OnEnter() override;

 private:
  float OuterRadius() const final { return MaxRadius() * maxRadiusScaler; }
};

// To one point, which OnEnter sets. Without one it succeeds at once.
class SimpleMoveToPointAction : public BaseMoveAction {
 public:
  float minSqrDistToPoint = 1;

  static void Describe(engine::ClassBuilder<SimpleMoveToPointAction>& is);

 protected:
  void SetTargetPoint(const engine::Vec3& point);
  virtual void OnPointReached() = 0;

  float SqrArrivalDistance() const override { return minSqrDistToPoint; }
  Status OnProcess(float deltaTime) override;
  void OnExit() override;

 private:
  std::optional<engine::Vec3> _targetPoint;
};
