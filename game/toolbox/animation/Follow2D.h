#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// Keeps its object at the position of another one, along the selected axes.
class Follow2D : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Target;
  // Name of the object to follow. It is searched among the siblings and everything below them, until it is found.
  std::string FindTarget;
  bool FollowX = true, FollowY = false, FollowZ = true;
  engine::Vec3 Shift;

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<Follow2D>& is);
};
