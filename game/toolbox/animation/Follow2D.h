#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// Keeps its object over another one, along the axes that it is told.
class Follow2D : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Target;
  // Looks for the target by this name among the siblings and all below them, until there is one.
  std::string FindTarget;
  bool FollowX = true, FollowY = false, FollowZ = true;
  engine::Vec3 Shift;

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<Follow2D>& is);
};
