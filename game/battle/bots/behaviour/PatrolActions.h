// Base classes for walks to the objectives of the modes. They fail if the bot cannot reach its destination.
#pragma once

#include <optional>

#include "game/battle/bots/behaviour/BaseMoveAction.h"

// Walks between random points of a ring around PatrolPoint(). Succeeds when PatrolPoint() is empty.
class BaseRingPatrolAction : public BaseMoveAction {
 public:
  float intervalToUpdateDestination = 2;  // minimum seconds before the next point is selected
  float minRadius = 5;
  BattleTeam scaleDueToNotDeadPlayersCount = BattleTeam::None;  // the ring shrinks as players of this team die

  std::string Info() const override;
  static void Describe(engine::ClassBuilder<BaseRingPatrolAction>& is);

 protected:
  virtual std::optional<engine::Vec3> PatrolPoint() const = 0;
  virtual float OuterRadius() const = 0;

  // Whether the current point is too far from the centre, because the centre has moved. Then the bot selects the next
  // point without reaching the current one.
  virtual bool IsPointOutdated() const { return false; }

  void OnEnter() override;
  Status OnProcess(float deltaTime) override;

  engine::Vec3 _randomTargetPoint;

 private:
  void SetNewPointToMove();
  float LivingFraction() const;

  float _curMaxRadius = 0, _timeLeftToUpdateDestination = 0;
};

class BaseScaledRadiusPatrolAction : public BaseRingPatrolAction {
 public:
  float maxRadius = 15;

  static void Describe(engine::ClassBuilder<BaseScaledRadiusPatrolAction>& is);

 private:
  float OuterRadius() const final { return maxRadius; }
};

// Patrols around a zone that has its own radius, such as a bomb site.
class BaseZoneScaledRadiusPatrolAction : public BaseRingPatrolAction {
 public:
  float maxRadiusScaler = 1;

  std::string Info() const override;
  static void Describe(engine::ClassBuilder<BaseZoneScaledRadiusPatrolAction>& is);

 protected:
  virtual float MaxRadius() const = 0;
  virtual std::string PatrolPointDescription() const = 0;  // describes PatrolPoint() for testers

  void OnEnter() override;

 private:
  float OuterRadius() const final { return MaxRadius() * maxRadiusScaler; }
};

// Walks to one point, which OnEnter must set. Without a point it succeeds at once.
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
