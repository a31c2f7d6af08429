#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// Gives its object's animator a controller, where the object must exist even if that cannot be read: a template that
// names a controller itself is lost with it. It stands after the animator.
class ControllerLoader : public engine::Component {
 public:
  std::string path;

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<ControllerLoader>& is);
};
