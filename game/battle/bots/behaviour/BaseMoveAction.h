#pragma once

#include <limits>
#include <optional>

#include "engine/navigation/Navigation.h"
#include "game/battle/bots/behaviour/BotTask.h"

// Every action that walks him somewhere. He looks along his way; where it ends before a wall, he slows down and turns
// to the open side. A walk that cannot end is given up.
class BaseMoveAction : public BaseAction {
 public:
  // A longer way is walked in legs of this length, each aimed straight at its end: for open maps, since among walls
  // that leads astray.
  float maxDistToFinalDestToKeepFullPath = std::numeric_limits<float>::max();
  float sqrDistToPartlyDestToRecalcPath = 100;  // from a leg's end, at which the next is laid
  float partialDestNavMeshSampleMaxDist = 10;
  float sqrDistToDestFinish = 0.25f;
  int framesToWaitBeforeUseNextDest = 0;  // ticks, until a new destination counts
  bool showExtendedNodeInfo = false;

  std::string Info() const override;
  static void Describe(engine::ClassBuilder<BaseMoveAction>& is);

 protected:
  enum class Ending { AsHeComes, FacingTheOpen };

  void OnEnter() override;
  void OnExit() override;
  virtual float SqrArrivalDistance() const { return sqrDistToDestFinish; }

  void SetMoveDestination(const engine::Vec3& destination, Ending ending);
  // Once a tick, before all else. Success: he has no destination, or no longer. Failure: there is no way there, or he
  // has come no nearer for a while.
  Status ProcessMoveToDestination(float deltaTime);
  void UpdateLookDirection(const engine::Vec3& finalTargetPosition);

  // A point that he can get to, or else the centre: in a ball, or on a ring.
  engine::Vec3 GenerateRandomPointAround(const engine::Vec3& centre, float radius);
  engine::Vec3 GenerateRandomPointAround(const engine::Vec3& centre, float minRadius, float maxRadius);
  bool CanWalkTo(const engine::Vec3& point);

 private:
  struct WallNormalLook {
    engine::Quat start, end;
  };

  engine::Vec3 DrawReachable(const engine::Vec3& centre, const auto& draw);
  bool StartNextLeg();
  bool IsStuck(float deltaTime);
  float DampedSpeed(float distance, float deltaTime) const;
  void TryWallNormalLook();
  engine::Vec3 CalculateWallNormalLookDirection(const engine::Vec3& eye) const;

  std::optional<engine::Vec3> _finalDest, _curDest;  // the second is the end of the leg that he walks
  bool _isCurDestPartial = false;
  std::optional<int> _framesLeftToUseNextDest;  // while the agent does not know the final one

  float _nearest = 0, _secondsNoNearer = 0;

  bool _needToTryWallNormalDataCalculationForCurrentDest = false;
  std::optional<WallNormalLook> _wallNormalLook;
  engine::NavPath _path;  // kept for its memory
};
