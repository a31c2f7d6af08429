#pragma once

#include <optional>
#include <vector>

#include "game/battle/contracts/AngleComparableProjection.h"
#include "game/battle/contracts/BaseCombatUnit.h"
#include "game/core/types/WeaponType.h"

// This folder has what helps the player's aim: whom he sees, and the assistant that draws his view to them.

struct AutoAimConfiguration;
class BattleUnitBase;
class IBattlePlayersList;
class IPlayersRelationshipsController;
class PlayerVisibilityManager;

// Helps the aim onto enemies near the middle of the view.
class ShotAssistant {
 public:
  using Targets = std::vector<engine::Ref<BaseThirdLookCombatUnit>>;
  using BattleUnits = std::vector<engine::Ref<BattleUnitBase>>;

  // --- whom the aim may be helped onto: one list for the whole battle. Whoever changes the battle's fighters updates
  // it; between updates it may hold dead ones.

  static void UpdateTargets(const IBattlePlayersList& playersCtrl, const BattleUnits& activaBattleUnits,
                            const IPlayersRelationshipsController& playersRelationshipsCtrl);
  // The list as it was last updated. Only the first call ever makes one.
  static const Targets& GetTargets(const IBattlePlayersList& playersCtrl, const BattleUnits& activaBattleUnits,
                                   const IPlayersRelationshipsController& playersRelationshipsCtrl);
  static void Reset();

  // --- corrections. Each answers the target that it picked, the nearest to the middle of the view, or an empty
  // projection. Only with a target it sets axisAdd: degrees to turn (x) and to tilt (y) in this frame.

  // For the local player's look: by what the visibility pass saw last. With forceClamped the whole way at
  // once.
  static AngleComparableProjection FindAutoCorrectionPartViewportProject(
      engine::Vec2& axisAdd, AutoAimConfiguration* configuration, const Targets& targetCollection,
      const engine::Camera& fpsCamera, std::optional<WeaponType> weaponType,
      PlayerVisibilityManager& playerVisibilityMngr, float wpnClampedSpeed, bool forceClamped);
  // For other cameras: looks at every target anew, which casts many rays.
  static AngleComparableProjection FindAutoCorrectionProjectable(engine::Vec2& axisAdd,
                                                                 AutoAimConfiguration* configuration,
                                                                 const Targets& targetCollection,
                                                                 const engine::Camera& fpsCamera);

  // --- lines of sight, up to 500 metres. A target is seen when the first thing on the way belongs to the same object
  // in the scene's top row. The mask -1 stands for the layers that rays usually meet.

  // The first of the points that is seen, or null.
  static engine::SceneObject* CheckVisibilityRay(const engine::SceneObject& castFrom,
                                                 const ITargetPointsContainer& targetContainer, int layerMask);
  static bool CheckVisibilityRay(const engine::Vec3& origin, const engine::Vec3& direction,
                                 engine::SceneObject& checkTransform, int layerMask);
  // The same for a way as wide as a bullet needs; with the mask -1 as far as it goes.
  static bool CheckVisibilitySphere(const engine::Vec3& origin, const engine::Vec3& direction,
                                    engine::SceneObject& checkTransform, int layerMask);
};
