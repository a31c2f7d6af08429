#pragma once

#include <optional>
#include <vector>

#include "engine/render/Visual.h"
#include "game/battle/units/placing/GroundFit.h"

class NavMeshSurfacesController;

// The preview of a unit that the local player is about to place. It stays in front of the player, and is red where the
// unit may not be placed.
class BaseBattleUnitPlacer : public engine::Component {
 public:
  void Init(const engine::SceneObject& player, const NavMeshSurfacesController& navMeshSurfacesCtrl);
  virtual std::optional<GroundPose> PoseToPlace() const = 0;  // empty if it cannot be placed here
  void OnFrame() override;

  static void Describe(engine::ClassBuilder<BaseBattleUnitPlacer>& is);

 protected:
  virtual void OnInit(const NavMeshSurfacesController&) {}
  virtual void FollowPlayer() = 0;
  const engine::SceneObject& Player() const { return *_player; }
  engine::Vec3 PlaceAhead() const;

 private:
  struct Tinted {
    engine::Ref<engine::Visual> visual;
    int slot = 0;
    engine::Color color, glow;
  };
  void Tint(const engine::Color& color);

  engine::Color _enabledPlaceColor{1, 1, 1, 1}, _disabledPlaceColor{1, 0, 0, 1};
  float _distanceFromLocalPlayer = 3;
  engine::Ref<const engine::SceneObject> _player;
  std::vector<Tinted> _placerRenderers;
  std::optional<bool> _wasAllowed;
};

// The preview of a stationary unit, such as a turret or a wall. The ground must be level at all probe points, and there
// must be no obstacle at the position or between it and the player.
class PlacerObject : public BaseBattleUnitPlacer {
 public:
  std::optional<GroundPose> PoseToPlace() const override;

  static void Describe(engine::ClassBuilder<PlacerObject>& is);

 private:
  void FollowPlayer() override;
  bool IsPlacerInsideOrBehindTheObstacle() const;
  bool FitToProbes();
  bool IsFree() const;

  GroundFootprint _footprint;
  engine::Ref<engine::SceneObject> _obstacleCheckRayDestination;
  std::vector<engine::Ref<engine::SceneObject>> _raycastPoints;
  float _fromInitiatorToPlacerSphereCastRadius = 0.3f;
  engine::Vec3 _initiatorSphereCastOffset{0, 0.7f, 0};
  // Limits for the ground at the probe points: distance above or below the point in metres, slope in degrees, and
  // difference in height between successive points in metres.
  float _availableHeight = 1.5f, _availableAngle = 10, _availableHeightCorrection = 0.2f;
  bool _canPlace = false;
};

// The preview of a vehicle, which must start on a navigation surface of its kind.
class BattleUnitNavMeshPlacer : public BaseBattleUnitPlacer {
 public:
  std::optional<GroundPose> PoseToPlace() const override { return _poseToPlace; }

  static void Describe(engine::ClassBuilder<BattleUnitNavMeshPlacer>& is);

 private:
  void OnInit(const NavMeshSurfacesController& navMeshSurfacesCtrl) override;
  void FollowPlayer() override;
  void Reset();
  bool IsFreeAndInSight() const;

  GroundFootprint _footprint;
  engine::Vec3 _face{0, 0.7f, 0};  // relative to the unit; the player must have a free line of sight to this point
  float _maxDistToSampleNavMeshPos = 1;
  float _sphereCastLength = 2, _sphereCastRadius = 0.05f, _sphereCastYOffset = 0.02f;
  float _yAdditionalOffset = 0.04f;
  float _minDotProductOfWorldUpAndPlacerUp = 0.98f;
  int _agentTypeId = 0;
  bool _hasMapNavMeshSurfacesForAgentType = false;
  std::optional<GroundPose> _poseToPlace;
};
