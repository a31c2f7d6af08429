#include "game/battle/units/placing/GroundFit.h"

#include "engine/base/Time.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

namespace {

constexpr int kGroundLayers = LayersHelper::Mask(LayersHelper::DEFAULT);

}  // namespace

std::array<Vec3, 4> GroundFootprint::Corners(const Vec3& at, const Quat& rotation, float above) const {
  const float x = size.x / 2, z = size.z / 2;
  const auto corner = [&](float right, float forward) { return at + center + rotation * Vec3{right, above, forward}; };
  return {corner(-x, z), corner(x, z), corner(x, -z), corner(-x, -z)};
}

GroundPose FitToGround(const std::array<Vec3, 4>& ground, const Vec3& at, const SceneObject& heading, float sink) {
  const Vec3 middle = (ground[0] + ground[1] + ground[2] + ground[3]) * 0.25f;
  const Vec3 normal = Cross(ground[0] - middle, ground[1] - middle).Normalized();
  const Quat level = Quat::Look(heading.Forward());
  return {{at.x, middle.y - sink, at.z}, Quat::FromTo(heading.Up(), normal) * level};
}

std::array<Vec3, 4> BattleUnitToNavMeshInclineAligner::Corners() const {
  return _footprint.Corners(_root->Position(), _root->Rotation(), _sphereCastYOffset);
}

void BattleUnitToNavMeshInclineAligner::UpdatePlacement() {
  if (!_jobsFromToDirSphereCast.Process(Corners(), -Vec3::Up(), kGroundLayers, _sphereCastRadius, _sphereCastLength))
    return;
  std::array<Vec3, 4> ground;
  for (int i = 0; i < 4; ++i) {
    const RaycastHit& hit = _jobsFromToDirSphereCast.JobSphereCast(i);
    if (!hit) return;
    ground[i] = hit.point;
  }
  Apply(FitToGround(ground, _tr->Position(), *_root, _yAdditionalOffset), _rotationLerpPower * Time::Delta(),
        _yOffsetLerpPower * Time::Delta());
}

void BattleUnitToNavMeshInclineAligner::UpdatePlacementInstantly() {
  std::array<Vec3, 4> ground = Corners();
  for (Vec3& corner : ground) {
    const RaycastHit hit =
        Physics::SphereCast({corner, -Vec3::Up()}, _sphereCastRadius, _sphereCastLength, kGroundLayers);
    if (!hit) return;
    corner = hit.point;
  }
  Apply(FitToGround(ground, _tr->Position(), *_root, _yAdditionalOffset), 1, 1);
}

void BattleUnitToNavMeshInclineAligner::Reset() {
  _tr->SetLocalPosition({});
  _tr->SetLocalRotation({});
}

void BattleUnitToNavMeshInclineAligner::Apply(const GroundPose& pose, float rotationShare, float heightShare) {
  _tr->SetPositionAndRotation(Lerp(_tr->Position(), pose.position, std::min(heightShare, 1.0f)),
                              Slerp(_tr->Rotation(), pose.rotation, std::min(rotationShare, 1.0f)));
}

ENGINE_DESCRIBE(GroundFootprint) {
  is.Fields<&GroundFootprint::center, &GroundFootprint::size>();
}
ENGINE_DESCRIBE(BattleUnitToNavMeshInclineAligner) {
  using Self = BattleUnitToNavMeshInclineAligner;
  is.Fields<&Self::_root, &Self::_tr, &Self::_footprint, &Self::_sphereCastLength, &Self::_sphereCastRadius,
            &Self::_sphereCastYOffset, &Self::_rotationLerpPower, &Self::_yOffsetLerpPower,
            &Self::_yAdditionalOffset>();
}
