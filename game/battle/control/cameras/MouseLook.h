#pragma once

#include "engine/scene/SceneObject.h"

// Marks the camera of a map's scene with which a battle is shown from outside. Where it stands is the view over the
// area.
class MouseLook : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<MouseLook>& is);
};
