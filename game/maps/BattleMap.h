#pragma once

#include "engine/scene/SceneObject.h"

// The root of a map in its scene. Adds a child "Navigation" with a navigation surface for each agent type. Also adds a
// navigation link for each of the model's sockets "Climb", "Leap" and "Drop", from the socket to its child "End".
class BattleMap : public engine::Component {
 public:
  // kSceneryLayer: scenery out of reach, such as a ship, which stops shots but has no navigation surface. kLimitLayer:
  // colliders that stop fighters, but not shots.
  static constexpr int kSceneryLayer = 6, kLimitLayer = 2;

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<BattleMap>& is);
};
