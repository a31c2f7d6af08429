#include "game/battle/units/placing/BattleUnitPlacers.h"

#include <cmath>

#include "engine/base/Log.h"
#include "game/battle/world/navigation/NavMeshSurfacesController.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

namespace {

constexpr int kPlacerLayers = LayersHelper::Mask(LayersHelper::DEFAULT, LayersHelper::IGNORE_RAYCAST,
                                                 LayersHelper::AI_RESERVE_1, LayersHelper::BATTLE_UNIT);
constexpr Vec3 kPlayerHalfHeight{0, 0.85f, 0};

}  // namespace

// --- Base class

void BaseBattleUnitPlacer::Init(const SceneObject& player, const NavMeshSurfacesController& navMeshSurfacesCtrl) {
  _player = &player;
  for (Visual* const visual : Owner().GetComponentsInChildren<Visual>(true)) {
    for (int slot = 0; slot < visual->MaterialCount(); ++slot) {
      const Material& material = visual->OwnMaterial(slot);
      _placerRenderers.push_back({visual, slot, material.MainColor(), material.GetColor("_EmissionColor")});
    }
  }
  OnInit(navMeshSurfacesCtrl);
  OnFrame();
}

Vec3 BaseBattleUnitPlacer::PlaceAhead() const {
  return _player->Position() + _player->Forward() * _distanceFromLocalPlayer;
}

void BaseBattleUnitPlacer::OnFrame() {
  if (!_player) return;
  FollowPlayer();
  const bool isAllowed = PoseToPlace().has_value();
  if (std::exchange(_wasAllowed, isAllowed) != isAllowed) Tint(isAllowed ? _enabledPlaceColor : _disabledPlaceColor);
}

void BaseBattleUnitPlacer::Tint(const Color& color) {
  for (const Tinted& part : _placerRenderers) {
    if (!part.visual) continue;
    Material& material = part.visual->OwnMaterial(part.slot);
    material.SetMainColor(part.color * color);
    material.SetColor("_EmissionColor", part.glow * color);
  }
}

// --- Stationary units

std::optional<GroundPose> PlacerObject::PoseToPlace() const {
  return _canPlace ? std::optional(GroundPose{Owner().Position(), Owner().Rotation()}) : std::nullopt;
}

void PlacerObject::FollowPlayer() {
  Owner().SetPositionAndRotation(PlaceAhead(), Player().Rotation());
  _canPlace = !IsPlacerInsideOrBehindTheObstacle() && FitToProbes() && IsFree();
}

bool PlacerObject::IsPlacerInsideOrBehindTheObstacle() const {
  constexpr float kMarginBehindPlacer = 0.5f;
  const Vec3 from = Player().Position() + _initiatorSphereCastOffset;
  const Vec3 way = _obstacleCheckRayDestination->Position() + _initiatorSphereCastOffset - from;
  return static_cast<bool>(Physics::SphereCast({from, way}, _fromInitiatorToPlacerSphereCastRadius,
                                               way.Length() + kMarginBehindPlacer, kPlacerLayers, Triggers::Ignore));
}

bool PlacerObject::FitToProbes() {
  Vec3 normals;
  float heights = 0;
  std::optional<float> lastHeight;
  for (const Ref<SceneObject>& probe : _raycastPoints) {
    const RaycastHit ground = Physics::Raycast({probe->Position() + Vec3::Up() * _availableHeight, -Vec3::Up()},
                                               2 * _availableHeight, kPlacerLayers, Triggers::Ignore);
    if (!ground || Angle(ground.normal, Vec3::Up()) > _availableAngle) return false;
    if (lastHeight && std::abs(ground.point.y - *lastHeight) > _availableHeightCorrection) return false;
    lastHeight = ground.point.y;
    normals += ground.normal;
    heights += ground.point.y;
  }
  const Vec3 place = Owner().Position();
  Owner().SetPositionAndRotation({place.x, heights / static_cast<float>(_raycastPoints.size()), place.z},
                                 Quat::FromTo(Vec3::Up(), normals) * Player().Rotation());
  return true;
}

bool PlacerObject::IsFree() const {
  return !Physics::OverlapBox(Owner().TransformPoint(_footprint.center), _footprint.size * 0.5f, Owner().Rotation(),
                              kPlacerLayers, Triggers::Ignore);
}

// --- Vehicles

void BattleUnitNavMeshPlacer::OnInit(const NavMeshSurfacesController& navMeshSurfacesCtrl) {
  constexpr NavMeshAgentType kAgent = NavMeshAgentType::TurretMovable;
  _hasMapNavMeshSurfacesForAgentType = navMeshSurfacesCtrl.HasAnyNavMeshSurfaceForAgent(kAgent);
  _agentTypeId = _hasMapNavMeshSurfacesForAgentType ? NavMeshUtils::GetAgentID(kAgent).value_or(0) : 0;
}

void BattleUnitNavMeshPlacer::Reset() {
  _poseToPlace.reset();
  Owner().SetPositionAndRotation(PlaceAhead(), Quat::Look(Player().Forward()));
}

void BattleUnitNavMeshPlacer::FollowPlayer() {
  constexpr int kGroundLayers = LayersHelper::Mask(LayersHelper::DEFAULT);
  Vec3 spot = PlaceAhead();
  if (!NavMeshUtils::GetClosestPosOnNavMesh(spot, _maxDistToSampleNavMeshPos, {_agentTypeId})) return Reset();
  std::array<Vec3, 4> ground = _footprint.Corners(spot, Player().Rotation(), _sphereCastYOffset);
  for (Vec3& corner : ground) {
    const RaycastHit hit =
        Physics::SphereCast({corner, -Vec3::Up()}, _sphereCastRadius, _sphereCastLength, kGroundLayers);
    if (!hit) return Reset();
    corner = hit.point;
  }
  const GroundPose pose = FitToGround(ground, spot, Player(), _yAdditionalOffset);
  if (Dot(Vec3::Up(), pose.rotation * Vec3::Up()) <= _minDotProductOfWorldUpAndPlacerUp) return Reset();
  Owner().SetPositionAndRotation(pose.position, pose.rotation);
  _poseToPlace = IsFreeAndInSight() ? std::optional(GroundPose{spot, pose.rotation}) : std::nullopt;
}

bool BattleUnitNavMeshPlacer::IsFreeAndInSight() const {
  if (Physics::Linecast(Player().Position() + kPlayerHalfHeight, Owner().TransformPoint(_face), kPlacerLayers,
                        Triggers::Ignore)) {
    return false;
  }
  if (_hasMapNavMeshSurfacesForAgentType) return true;
  constexpr float kAboveGround = 0.2f;
  const Vec3 half = _footprint.size * 0.5f;
  return !Physics::OverlapBox(Owner().TransformPoint(_footprint.center + Vec3{0, kAboveGround, 0}),
                              {half.x, half.y - kAboveGround, half.z}, Player().Rotation(), kPlacerLayers,
                              Triggers::Ignore);
}

ENGINE_DESCRIBE(BaseBattleUnitPlacer) {
  using Self = BaseBattleUnitPlacer;
  is.Fields<&Self::_enabledPlaceColor, &Self::_disabledPlaceColor, &Self::_distanceFromLocalPlayer>();
}
ENGINE_DESCRIBE(PlacerObject) {
  using Self = PlacerObject;
  is.Base<BaseBattleUnitPlacer>();
  is.Fields<&Self::_footprint, &Self::_obstacleCheckRayDestination, &Self::_raycastPoints,
            &Self::_fromInitiatorToPlacerSphereCastRadius, &Self::_initiatorSphereCastOffset, &Self::_availableHeight,
            &Self::_availableAngle, &Self::_availableHeightCorrection>();
}
ENGINE_DESCRIBE(BattleUnitNavMeshPlacer) {
  using Self = BattleUnitNavMeshPlacer;
  is.Base<BaseBattleUnitPlacer>();
  is.Fields<&Self::_footprint, &Self::_face, &Self::_maxDistToSampleNavMeshPos, &Self::_sphereCastLength,
            &Self::_sphereCastRadius, &Self::_sphereCastYOffset, &Self::_yAdditionalOffset,
            &Self::_minDotProductOfWorldUpAndPlacerUp>();
}
