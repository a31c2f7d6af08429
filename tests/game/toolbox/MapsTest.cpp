/*
 * Reads a small map from JSON and checks that its marker components are created by class name,
 * take their fields from the text and turn local offsets into world positions.
 */
#include <gtest/gtest.h>

#include "engine/scene/Template.h"
#include "game/toolbox/maps/MapEditorMarkers.h"

using namespace engine;

TEST(MapEditorMarkers, StandInMapsByTheirNames) {
  SceneObject* const map = Templates::Read(R"({ "name": "Map", "children": [
      { "position": [1, 2, 3], "components": [
          { "class": "MapEditorBombPointXML", "Index": 1, "Size": 4, "HasFastPlantPosition": true, "FastPlantOffset": [0, 0, 2] },
          { "class": "MapEditorControlPointXML", "Radius": 5, "MaxY": 4 }, { "class": "MapEditorDeathAreaXML" }] }] })",
                                           "Map");
  ASSERT_TRUE(map);
  MapEditorBombPointXML& bomb = *map->GetComponentInChildren<MapEditorBombPointXML>(true);
  // The marker's position {1, 2, 3} plus the offset {0, 0, 2}; with the flag off there is no
  // position at all.
  EXPECT_EQ(bomb.FastPlantPosition(), (Vec3{1, 2, 5}));
  bomb.HasFastPlantPosition = false;
  EXPECT_FALSE(bomb.FastPlantPosition());
  const auto& point = *map->GetComponentInChildren<MapEditorControlPointXML>(true);
  // MinY isn't in the text, so its default of -10 counts from the marker's height of 2. MaxY gives
  // 4 + 2 = 6.
  EXPECT_EQ(point.MinYInWorld(), -8);
  EXPECT_EQ(point.MaxYInWorld(), 6);
}
