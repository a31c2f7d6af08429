#pragma once

#include "engine/scene/SceneObject.h"

// The root of a map in its scene. Adds a child "Navigation" with a navigation surface for each agent type, and a
// navigation link from each socket Climb, Leap or Drop of the model to that socket's child End.
class BattleMap : public engine::Component {
 public:
  // Scenery out of reach, such as a ship, stops shots but has no navigation surface. Limits only stop fighters.
  static constexpr int kSceneryLayer = 6, kLimitLayer = 2;

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<BattleMap>& is);
};
