/*
 * Defines markers that carry plain data, layered by inheritance: a base without fields, items with
 * a respawn delay, and weapons that extend items. Code that handles an ItemMapXML therefore also
 * accepts a weapon or a vehicle waypoint.
 */
#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "game/core/types/WeaponType.h"

// Markers for the positions of items, weapons and vehicle waypoints on a map. They have no behaviour.
struct BaseItemMapXML : engine::Component {
  static void Describe(engine::ClassBuilder<BaseItemMapXML>& is);
};

struct ItemMapXML : BaseItemMapXML {
  int SubType = 0, Value = 0;
  int RespawnDelay = 15000;  // milliseconds
  bool HasNavMeshError = false;
  static void Describe(engine::ClassBuilder<ItemMapXML>& is);
};

// The member WeaponType has the same name as its type, so the type is written with a leading ::.
struct WeaponMapXML : ItemMapXML {
  std::string SystemName;
  ::WeaponType WeaponType = ::WeaponType::NONE;
  static void Describe(engine::ClassBuilder<WeaponMapXML>& is);
};

struct VehicleRouteWaypoint : ItemMapXML {
  static void Describe(engine::ClassBuilder<VehicleRouteWaypoint>& is);
};

// Derives from the base directly, so it has no SubType, Value or RespawnDelay.
struct DmPickWpnItemMapXML : BaseItemMapXML {
  int weaponID = 0;
  static void Describe(engine::ClassBuilder<DmPickWpnItemMapXML>& is);
};

struct WeaponTarget : engine::Component {
  static void Describe(engine::ClassBuilder<WeaponTarget>& is);
};
