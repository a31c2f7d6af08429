/*
 * Describes the fields of the map markers, where a derived marker names its base and lists just
 * the fields it adds.
 */
#include "game/toolbox/maps/MapMarkers.h"

ENGINE_DESCRIBE(BaseItemMapXML) {}

ENGINE_DESCRIBE(ItemMapXML) {
  is.Base<BaseItemMapXML>();
  // HasNavMeshError is not described here, unlike the other fields of this class.
  is.Fields<&ItemMapXML::SubType, &ItemMapXML::Value, &ItemMapXML::RespawnDelay>();
}

ENGINE_DESCRIBE(WeaponMapXML) {
  is.Base<ItemMapXML>();
  is.Fields<&WeaponMapXML::SystemName, &WeaponMapXML::WeaponType>();
}

ENGINE_DESCRIBE(VehicleRouteWaypoint) {
  is.Base<ItemMapXML>();
}

ENGINE_DESCRIBE(DmPickWpnItemMapXML) {
  is.Base<BaseItemMapXML>();
  is.Fields<&DmPickWpnItemMapXML::weaponID>();
}

ENGINE_DESCRIBE(WeaponTarget) {}
