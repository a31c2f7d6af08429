/*
 * Keeps the list of units for aim assistance and visibility checks, picks the one nearest the
 * centre of the view and works out the camera rotation towards it. UpdateTargets rebuilds the
 * list, which is shared by all callers, and GetTargets builds it only if it was never made. Both
 * Find methods choose through PickTarget, which also sets the configuration's speed, and convert
 * the choice with RotationTo. One uses the projections that PlayerVisibilityManager has stored,
 * the other computes new ones. The Check methods do the ray and sphere tests on which the
 * projections rest.
 */
#include "game/battle/control/aim/ShotAssistant.h"

#include "engine/base/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IBattlePlayersList.h"
#include "game/battle/contracts/IPlayersRelationshipsController.h"
#include "game/battle/control/aim/AutoAimConfiguration.h"
#include "game/battle/control/aim/PlayerVisibilityManager.h"
#include "game/battle/units/core/BattleUnitBase.h"

using namespace engine;

namespace {

constexpr float kMaxSightMetres = 500, kBulletRadius = 0.05f;

// No value means that a list was never built, and GetTargets then builds one. A list without
// entries means that there are no targets.
std::optional<ShotAssistant::Targets> targets;

int LayersOf(int layerMask) {
  return layerMask == -1 ? Physics::kDefaultLayers : layerMask;
}

bool BelongsTo(const RaycastHit& hit, SceneObject& target) {
  // Compares the roots, so a hit on any part of the target's object tree counts, not only on the
  // object given.
  return hit && &hit.Object()->Root() == &target.Root();
}

bool IsUnitATarget(const BattleUnitBase& unit, const BattleUnitViewBase& view,
                   const IPlayersRelationshipsController& relationships) {
  // The bomb and the defuse kit are targets for players of both teams, who search for them.
  if (unit.Type() == BattleUnitType::BombInBombGameMode || unit.Type() == BattleUnitType::CS_DefuseKit) return true;
  return view.IsDamageable() && view.MustTakePartInAutoAiming() && relationships.IsEnemyForLocalPlayer(view);
}

// Returns the allowed target closest to the centre of the view.
template <class Project>
AngleComparableProjection PickTarget(AutoAimConfiguration& configuration, const ShotAssistant::Targets& candidates,
                                     const Project& project) {
  AngleComparableProjection nearest;
  for (const Ref<BaseThirdLookCombatUnit>& target : candidates) {
    // The predicate returns true for units that are allowed. It must be set, since calling an
    // empty std::function throws.
    if (!target || !configuration.exceptionPredicate(*target)) continue;
    const AngleComparableProjection projection = project(*target);
    if (!projection.IsContainerVisibleByObject || projection.Angle >= configuration.clampedAngle) continue;
    if (!nearest.isContainTarget() || projection < nearest) nearest = projection;
  }
  // The speed is set only for the chosen target; without one, clampedSpeed keeps its previous
  // value.
  if (nearest.isContainTarget()) configuration.CorrectSpeedByAngle(nearest.Angle);
  return nearest;
}

// The change of yaw and pitch, in degrees, that turns the camera towards the target.
Vec2 RotationTo(const AngleComparableProjection& target, const Camera& camera) {
  const auto shortestTurn = [](float degrees) {
    return degrees > 180 ? degrees - 360 : degrees < -180 ? degrees + 360 : degrees;
  };
  // The difference of two angles from 0 to 360 can go the long way round: from 350 to 10 it is
  // -340, which becomes 20.
  const Vec3 way = Quat::Look(target.ProjectionDirection).EulerAngles() - camera.Owner().EulerAngles();
  return {shortestTurn(way.y), shortestTurn(way.x)};
}

}  // namespace

void ShotAssistant::Reset() {
  if (!targets) targets.emplace();
  // The list still exists, so GetTargets does not build a new one: after Reset there are no
  // targets until UpdateTargets runs.
  targets->clear();
}

void ShotAssistant::UpdateTargets(const IBattlePlayersList& playersCtrl, const BattleUnits& activaBattleUnits,
                                  const IPlayersRelationshipsController& playersRelationshipsCtrl) {
  Reset();
  for (const Ref<IBattlePlayer>& player : playersCtrl.BattlePlayers()) {
    if (!player || player->IsLocalPlayer() || player->IsDead()) continue;
    if (!playersRelationshipsCtrl.IsPlayerEnemyForLocalPlayer(*player)) continue;
    if (auto* const unit = dynamic_cast<BaseThirdLookCombatUnit*>(player.Get())) targets->push_back(unit);
  }
  for (const Ref<BattleUnitBase>& unit : activaBattleUnits) {
    BattleUnitViewBase* const view = unit ? unit->BattleUnitView() : nullptr;
    if (view && IsUnitATarget(*unit, *view, playersRelationshipsCtrl)) targets->push_back(view);
  }
}

const ShotAssistant::Targets& ShotAssistant::GetTargets(
    const IBattlePlayersList& playersCtrl, const BattleUnits& activaBattleUnits,
    const IPlayersRelationshipsController& playersRelationshipsCtrl) {
  if (!targets) UpdateTargets(playersCtrl, activaBattleUnits, playersRelationshipsCtrl);
  // This refers to the shared list, so a later UpdateTargets or Reset changes it under the caller
  // and invalidates iterators.
  return *targets;
}

AngleComparableProjection ShotAssistant::FindAutoCorrectionPartViewportProject(
    Vec2& axisAdd, AutoAimConfiguration* configuration, const Targets& targetCollection, const Camera& fpsCamera,
    std::optional<WeaponType> weaponType, PlayerVisibilityManager& playerVisibilityMngr, float wpnClampedSpeed,
    bool forceClamped) {
  // axisAdd stays as it was on this and the other returns without a target, so the caller must
  // give it a starting value.
  if (!configuration) return {};
  if (weaponType && std::ranges::count(configuration->weaponsWithoutAutoAim, *weaponType) > 0) return {};
  const AngleComparableProjection target =
      PickTarget(*configuration, targetCollection,
                 [](const BaseThirdLookCombatUnit& unit) { return unit.VisibilityInfo.AngleComparableProjection; });
  playerVisibilityMngr.SetAutoTarget(target.isContainTarget());
  if (!target.isContainTarget()) return {};
  axisAdd = RotationTo(target, fpsCamera);
  // Applies only part of the turn in a frame: 10 degrees with a delta of 0.02 s, clampedSpeed 5
  // and wpnClampedSpeed 1 give 1 degree. With forceClamped the whole turn is made at once.
  if (!forceClamped) axisAdd *= Time::Delta() * configuration->clampedSpeed * wpnClampedSpeed;
  return target;
}

AngleComparableProjection ShotAssistant::FindAutoCorrectionProjectable(Vec2& axisAdd,
                                                                       AutoAimConfiguration* configuration,
                                                                       const Targets& targetCollection,
                                                                       const Camera& fpsCamera) {
  if (!configuration) return {};
  const AngleComparableProjection target =
      PickTarget(*configuration, targetCollection, [&](BaseThirdLookCombatUnit& unit) {
        // Computed anew because the stored projection uses neither the configured aim height nor
        // necessarily this camera.
        return AngleComparableProjection(unit, unit.Owner(), fpsCamera, configuration->manualTopToBottomTargetLerp, -1);
      });
  if (target.isContainTarget()) axisAdd = RotationTo(target, fpsCamera) * configuration->clampedSpeed * Time::Delta();
  return target;
}

SceneObject* ShotAssistant::CheckVisibilityRay(const SceneObject& castFrom,
                                               const ITargetPointsContainer& targetContainer, int layerMask) {
  for (const Ref<AssistTarget>& point : targetContainer.GetTargetPoints()) {
    if (!point) continue;
    const Vec3 way = point->Owner().Position() - castFrom.Position();
    if (CheckVisibilityRay(castFrom.Position(), way, point->Owner(), layerMask)) return &point->Owner();
  }
  return nullptr;
}

bool ShotAssistant::CheckVisibilityRay(const Vec3& origin, const Vec3& direction, SceneObject& checkTransform,
                                       int layerMask) {
  // The range is the full sight limit and not the distance to the point, so a hit on the target
  // beyond the point also counts.
  return BelongsTo(Physics::Raycast({origin, direction}, kMaxSightMetres, LayersOf(layerMask)), checkTransform);
}

bool ShotAssistant::CheckVisibilitySphere(const Vec3& origin, const Vec3& direction, SceneObject& checkTransform,
                                          int layerMask) {
  // A mask of -1 selects the default layers and here also removes the range limit, which the ray
  // test keeps.
  const float reach = layerMask == -1 ? Physics::kNoLimit : kMaxSightMetres;
  return BelongsTo(Physics::SphereCast({origin, direction}, kBulletRadius, reach, LayersOf(layerMask)), checkTransform);
}
