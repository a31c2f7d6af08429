#pragma once

#include <limits>
#include <optional>

#include "engine/navigation/Navigation.h"
#include "game/battle/bots/behaviour/BotTask.h"

// Base class of all actions that walk somewhere. The bot looks in its direction of movement. If the destination is in
// front of a wall, the bot slows down and turns towards the open side. The action fails if the destination cannot be
// reached.
class BaseMoveAction : public BaseAction {
 public:
  // If the destination is further away than this many metres, the bot walks to it in sections. Each section ends at
  // this distance on the straight line to the destination. Only for open maps: between walls, the straight line may
  // lead the bot the wrong way.
  float maxDistToFinalDestToKeepFullPath = std::numeric_limits<float>::max();
  // The next section starts when the squared distance to the end of the current one is below this value.
  float sqrDistToPartlyDestToRecalcPath = 100;
  float partialDestNavMeshSampleMaxDist = 10;
  float sqrDistToDestFinish = 0.25f;
  int framesToWaitBeforeUseNextDest = 0;  // ticks to wait before the bot walks to a new destination
  bool showExtendedNodeInfo = false;

  std::string Info() const override;
  static void Describe(engine::ClassBuilder<BaseMoveAction>& is);

 protected:
  enum class Ending { KeepLookDirection, FaceOpenSide };

  void OnEnter() override;
  void OnExit() override;
  virtual float SqrArrivalDistance() const { return sqrDistToDestFinish; }

  void SetMoveDestination(const engine::Vec3& destination, Ending ending);
  // Call this first in every tick. Success: there is no destination, or the bot has arrived. Failure: there is no path,
  // or the bot has not come closer for a while.
  Status ProcessMoveToDestination(float deltaTime);
  void UpdateLookDirection(const engine::Vec3& finalTargetPosition);

  // Returns a random reachable point in a sphere, or on a ring if there are two radii. Returns `centre` if none was
  // found.
  engine::Vec3 GenerateRandomPointAround(const engine::Vec3& centre, float radius);
  engine::Vec3 GenerateRandomPointAround(const engine::Vec3& centre, float minRadius, float maxRadius);
  bool CanWalkTo(const engine::Vec3& point);

 private:
  struct WallNormalLook {
    engine::Quat start, end;
  };

  engine::Vec3 RandomReachablePoint(const engine::Vec3& centre, const auto& draw);
  bool StartNextSection();
  bool IsStuck(float deltaTime);
  float DampedSpeed(float distance, float deltaTime) const;
  void TryWallNormalLook();
  engine::Vec3 CalculateWallNormalLookDirection(const engine::Vec3& eye) const;

  std::optional<engine::Vec3> _finalDest, _curDest;  // `_curDest` is the end of the current section
  bool _isCurDestPartial = false;
  // Ticks left to wait before the bot walks to `_finalDest`; empty: it is walking.
  std::optional<int> _framesLeftToUseNextDest;

  float _nearest = 0, _secondsWithoutProgress = 0;

  bool _needToTryWallNormalDataCalculationForCurrentDest = false;
  std::optional<WallNormalLook> _wallNormalLook;
  engine::NavPath _path;  // the last result of CanWalkTo; kept only to reuse its memory
};
