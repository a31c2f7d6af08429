#pragma once

#include "engine/scene/SceneObject.h"

// The root of a map in its scene. It gives the map a navigation surface for each kind of agent, below a child
// "Navigation", and a link for each socket Climb, Leap or Drop of its model, which leads to the socket's child End.
class BattleMap : public engine::Component {
 public:
  // What is out of reach, such as a ship, stops shots and carries no surface. A limit stops fighters alone.
  static constexpr int kSceneryLayer = 6, kLimitLayer = 2;

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<BattleMap>& is);
};
