#pragma once

#include <optional>

#include "engine/scene/SceneObject.h"

// Markers that map designers put on objects. The position and rotation of the object are those of the marked element.

// A position where the bomb can be planted.
class MapEditorBombPointXML : public engine::Component {
 public:
  int Index = 0;
  int Size = 0;  // radius in metres
  bool HasFastPlantPosition = false;
  engine::Vec3 FastPlantOffset;

  std::optional<engine::Vec3> FastPlantPosition() const;
  static void Describe(engine::ClassBuilder<MapEditorBombPointXML>& is);
};

class MapEditorControlPointXML : public engine::Component {
 public:
  int Index = 0;
  int Power = 0;
  float Radius = 0;
  float MinY = -10, MaxY = 10;  // relative to the height of the marker

  float MinYInWorld() const { return Owner().Position().y + MinY; }
  float MaxYInWorld() const { return Owner().Position().y + MaxY; }
  static void Describe(engine::ClassBuilder<MapEditorControlPointXML>& is);
};

class MapEditorMoneyBagPointXML : public engine::Component {
 public:
  float CoinSpreadRadius = 0;
  float CoinMoveArcHeight = 0;
  float BotPatrollingRadius = 0;
  static void Describe(engine::ClassBuilder<MapEditorMoneyBagPointXML>& is);
};

// The other markers have no data besides their class.
#define MAP_EDITOR_MARKER(Type)                           \
  class Type : public engine::Component {                 \
   public:                                                \
    static void Describe(engine::ClassBuilder<Type>& is); \
  }
MAP_EDITOR_MARKER(CS_MapEditorPurchasingPointXML);
MAP_EDITOR_MARKER(MapEditorAmmoProvisionBattleUnitXML);
MAP_EDITOR_MARKER(MapEditorGrenadeProvisionBattleUnitXML);
MAP_EDITOR_MARKER(MapEditorHealthArmorProvisionBattleUnitXML);
MAP_EDITOR_MARKER(MapEditorDeathAreaXML);
MAP_EDITOR_MARKER(MapEditorDroppedWeaponXML);
MAP_EDITOR_MARKER(MapEditorMGPlaneKillstreakXML);
MAP_EDITOR_MARKER(MapEditorPlaneBombingLineKillstreakXML);
MAP_EDITOR_MARKER(MapEditorRocketArtilleryKillstreakXML);
MAP_EDITOR_MARKER(MapEditorSupplyCaseDropPathXML);
#undef MAP_EDITOR_MARKER
