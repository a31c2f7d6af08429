/*
 * Registers the fields of the map markers with the engine and computes the fast plant position of
 * a bomb point. Apart from that method, the code here consists of descriptions.
 */
#include "game/toolbox/maps/MapEditorMarkers.h"

std::optional<engine::Vec3> MapEditorBombPointXML::FastPlantPosition() const {
  if (!HasFastPlantPosition) return std::nullopt;
  // The offset is added along the world axes, so turning the marker does not move the result. A
  // marker at (10, 0, 5) with an offset of (1, 0, 0) gives (11, 0, 5).
  return Owner().Position() + FastPlantOffset;
}

ENGINE_DESCRIBE(MapEditorBombPointXML) {
  is.Fields<&MapEditorBombPointXML::Index, &MapEditorBombPointXML::Size, &MapEditorBombPointXML::HasFastPlantPosition,
            &MapEditorBombPointXML::FastPlantOffset>();
}

ENGINE_DESCRIBE(MapEditorControlPointXML) {
  is.Fields<&MapEditorControlPointXML::Index, &MapEditorControlPointXML::Power, &MapEditorControlPointXML::Radius,
            &MapEditorControlPointXML::MinY, &MapEditorControlPointXML::MaxY>();
}

ENGINE_DESCRIBE(MapEditorMoneyBagPointXML) {
  is.Fields<&MapEditorMoneyBagPointXML::CoinSpreadRadius, &MapEditorMoneyBagPointXML::CoinMoveArcHeight,
            &MapEditorMoneyBagPointXML::BotPatrollingRadius>();
}

// The bodies from here on are empty because these classes have no fields, but the Describe that
// MAP_EDITOR_MARKER declares in each of them still needs a definition.
ENGINE_DESCRIBE(CS_MapEditorPurchasingPointXML) {}
ENGINE_DESCRIBE(MapEditorAmmoProvisionBattleUnitXML) {}
ENGINE_DESCRIBE(MapEditorGrenadeProvisionBattleUnitXML) {}
ENGINE_DESCRIBE(MapEditorHealthArmorProvisionBattleUnitXML) {}
ENGINE_DESCRIBE(MapEditorDeathAreaXML) {}
ENGINE_DESCRIBE(MapEditorDroppedWeaponXML) {}
ENGINE_DESCRIBE(MapEditorMGPlaneKillstreakXML) {}
ENGINE_DESCRIBE(MapEditorPlaneBombingLineKillstreakXML) {}
ENGINE_DESCRIBE(MapEditorRocketArtilleryKillstreakXML) {}
ENGINE_DESCRIBE(MapEditorSupplyCaseDropPathXML) {}
