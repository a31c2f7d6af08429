#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// Loads a controller for its object's animator. Use it if the object must exist even if the controller cannot be read:
// a template that refers to a missing controller directly cannot be loaded. The template must list this component after
// the animator.
class ControllerLoader : public engine::Component {
 public:
  std::string path;

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<ControllerLoader>& is);
};
