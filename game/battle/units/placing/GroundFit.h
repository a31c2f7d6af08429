#pragma once

#include <array>
#include <optional>

#include "engine/scene/SceneObject.h"
#include "game/battle/world/navigation/CastJobs.h"

// This folder puts things on the ground: the preview of what a player is about to place, and vehicles on slopes.

// The box that a unit covers, within it.
struct GroundFootprint {
  engine::Vec3 center{0, 0.607002f, 0.007657f}, size{1.157291f, 1.260466f, 1.632161f};

  // Above its corners: left front, right front, right back and left back.
  std::array<engine::Vec3, 4> Corners(const engine::Vec3& at, const engine::Quat& rotation, float above) const;
  static void Describe(engine::ClassBuilder<GroundFootprint>& is);
};

struct GroundPose {
  engine::Vec3 position;
  engine::Quat rotation;
};

// How it lies on what is below its corners; with `sink` metres in it. The heading and the place stay.
GroundPose FitToGround(const std::array<engine::Vec3, 4>& ground, const engine::Vec3& at,
                       const engine::SceneObject& heading, float sink);

// On the view of a ground unit: tilts and lifts one of its parts as the slope below it asks.
class BattleUnitToNavMeshInclineAligner : public engine::Component {
 public:
  void UpdatePlacement();  // in every frame, a little at a time
  void UpdatePlacementInstantly();
  const engine::SceneObject& AlignedPart() const { return *_tr; }

  static void Describe(engine::ClassBuilder<BattleUnitToNavMeshInclineAligner>& is);

 private:
  void Apply(const GroundPose& pose, float rotationShare, float heightShare);
  std::array<engine::Vec3, 4> Corners() const;

  engine::Ref<engine::SceneObject> _root, _tr;  // the unit, and what is moved
  GroundFootprint _footprint;
  float _sphereCastLength = 2, _sphereCastRadius = 0.05f, _sphereCastYOffset = 0.02f;
  float _rotationLerpPower = 5, _yOffsetLerpPower = 3;  // a second
  float _yAdditionalOffset = 0;
  Jobs_FromToDirSphereCast _jobsFromToDirSphereCast{4};
};
