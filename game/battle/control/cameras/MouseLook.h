#pragma once

#include "engine/scene/SceneObject.h"

// Marks the camera in a map's scene that shows the battle from outside. Its initial pose is the overview of the area.
class MouseLook : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<MouseLook>& is);
};
