#pragma once

#include <optional>
#include <vector>

#include "game/battle/contracts/AngleComparableProjection.h"
#include "game/battle/contracts/BaseCombatUnit.h"
#include "game/core/types/WeaponType.h"

// This folder has the aim assistance: which targets the player sees, and how the view is turned towards them.

struct AutoAimConfiguration;
class BattleUnitBase;
class IBattlePlayersList;
class IPlayersRelationshipsController;
class PlayerVisibilityManager;

// Turns the view towards enemies near its centre.
class ShotAssistant {
 public:
  using Targets = std::vector<engine::Ref<BaseThirdLookCombatUnit>>;
  using BattleUnits = std::vector<engine::Ref<BattleUnitBase>>;

  // --- The possible targets, one list for the whole battle. Call UpdateTargets whenever the fighters or units of the
  // battle change. Between updates the list may contain dead targets.

  static void UpdateTargets(const IBattlePlayersList& playersCtrl, const BattleUnits& activaBattleUnits,
                            const IPlayersRelationshipsController& playersRelationshipsCtrl);
  // Returns the list of possible targets. Creates it only if there is none yet.
  static const Targets& GetTargets(const IBattlePlayersList& playersCtrl, const BattleUnits& activaBattleUnits,
                                   const IPlayersRelationshipsController& playersRelationshipsCtrl);
  static void Reset();

  // --- Corrections. Each function returns the target closest to the centre of the view, or an empty projection. Only
  // with a target, `axisAdd` is set to the degrees by which to change yaw (x) and pitch (y) in this frame.

  // Corrects the local player's view, using the latest results of PlayerVisibilityManager. With `forceClamped`, the
  // correction is the whole angle to the target.
  static AngleComparableProjection FindAutoCorrectionPartViewportProject(
      engine::Vec2& axisAdd, AutoAimConfiguration* configuration, const Targets& targetCollection,
      const engine::Camera& fpsCamera, std::optional<WeaponType> weaponType,
      PlayerVisibilityManager& playerVisibilityMngr, float wpnClampedSpeed, bool forceClamped);
  // Corrects the view of any other camera. Checks the visibility of every target again, which casts many rays.
  static AngleComparableProjection FindAutoCorrectionProjectable(engine::Vec2& axisAdd,
                                                                 AutoAimConfiguration* configuration,
                                                                 const Targets& targetCollection,
                                                                 const engine::Camera& fpsCamera);

  // --- Line of sight, up to 500 metres. A target is visible if the first object hit has the same root object. The mask
  // -1 stands for the default layers of ray casts.

  // Returns the first visible target point, or null.
  static engine::SceneObject* CheckVisibilityRay(const engine::SceneObject& castFrom,
                                                 const ITargetPointsContainer& targetContainer, int layerMask);
  static bool CheckVisibilityRay(const engine::Vec3& origin, const engine::Vec3& direction,
                                 engine::SceneObject& checkTransform, int layerMask);
  // Like CheckVisibilityRay, but with the radius of a bullet. With the mask -1 the distance is unlimited.
  static bool CheckVisibilitySphere(const engine::Vec3& origin, const engine::Vec3& direction,
                                    engine::SceneObject& checkTransform, int layerMask);
};
