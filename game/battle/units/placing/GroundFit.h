#pragma once

#include <array>
#include <optional>

#include "engine/scene/SceneObject.h"
#include "game/battle/world/navigation/CastJobs.h"

// This folder aligns objects with the ground: the preview of a unit that a player places, and vehicles on slopes.

// The box that a unit occupies, relative to the unit.
struct GroundFootprint {
  engine::Vec3 center{0, 0.607002f, 0.007657f}, size{1.157291f, 1.260466f, 1.632161f};

  // Points at the height `above` the corners: front left, front right, back right, back left.
  std::array<engine::Vec3, 4> Corners(const engine::Vec3& at, const engine::Quat& rotation, float above) const;
  static void Describe(engine::ClassBuilder<GroundFootprint>& is);
};

struct GroundPose {
  engine::Vec3 position;
  engine::Quat rotation;
};

// The pose on the ground below the four corners, lowered by `sink` metres. Keeps the heading and the horizontal
// position.
GroundPose FitToGround(const std::array<engine::Vec3, 4>& ground, const engine::Vec3& at,
                       const engine::SceneObject& heading, float sink);

// Tilts and lifts one part of a ground vehicle's view according to the slope.
class BattleUnitToNavMeshInclineAligner : public engine::Component {
 public:
  void UpdatePlacement();  // call it in every frame; moves gradually
  void UpdatePlacementInstantly();
  void Reset();  // levels the part again; call it when this client no longer aligns it
  const engine::SceneObject& AlignedPart() const { return *_tr; }

  static void Describe(engine::ClassBuilder<BattleUnitToNavMeshInclineAligner>& is);

 private:
  void Apply(const GroundPose& pose, float rotationShare, float heightShare);
  std::array<engine::Vec3, 4> Corners() const;

  engine::Ref<engine::SceneObject> _root, _tr;  // the unit, and the part that is aligned
  GroundFootprint _footprint;
  float _sphereCastLength = 2, _sphereCastRadius = 0.05f, _sphereCastYOffset = 0.02f;
  float _rotationLerpPower = 5, _yOffsetLerpPower = 3;  // fraction of the remaining difference per second
  float _yAdditionalOffset = 0;
  Jobs_FromToDirSphereCast _jobsFromToDirSphereCast{4};
};
