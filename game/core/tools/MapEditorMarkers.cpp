/*
 * Gives the fields of the map markers names through the engine's description macro, and works out
 * where a bomb can be planted fast.
 */
#include "game/core/tools/MapEditorMarkers.h"

std::optional<engine::Vec3> MapEditorBombPointXML::FastPlantPosition() const {
  if (!HasFastPlantPosition) return std::nullopt;
  // The offset is added unrotated, so turning the owner does not turn it: a position of (10, 0, 5)
  // and an offset of (1, 0, 0) give (11, 0, 5).
  return Owner().Position() + FastPlantOffset;
}

ENGINE_DESCRIBE(MapEditorBombPointXML) {
  // The text is separate from the member, so renaming the member in code leaves the described name
  // unchanged.
  is.Field("Index", &MapEditorBombPointXML::Index);
  is.Field("Size", &MapEditorBombPointXML::Size);
  is.Field("HasFastPlantPosition", &MapEditorBombPointXML::HasFastPlantPosition);
  is.Field("FastPlantOffset", &MapEditorBombPointXML::FastPlantOffset);
}

ENGINE_DESCRIBE(MapEditorControlPointXML) {
  is.Field("Index", &MapEditorControlPointXML::Index);
  is.Field("Power", &MapEditorControlPointXML::Power);
  is.Field("Radius", &MapEditorControlPointXML::Radius);
  is.Field("MinY", &MapEditorControlPointXML::MinY);
  is.Field("MaxY", &MapEditorControlPointXML::MaxY);
}

ENGINE_DESCRIBE(MapEditorMoneyBagPointXML) {
  is.Field("CoinSpreadRadius", &MapEditorMoneyBagPointXML::CoinSpreadRadius);
  is.Field("CoinMoveArcHeight", &MapEditorMoneyBagPointXML::CoinMoveArcHeight);
  is.Field("BotPatrollingRadius", &MapEditorMoneyBagPointXML::BotPatrollingRadius);
}

// The markers from here on describe no fields of their own.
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
