#pragma once

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Beside a camera: a soft light that turns with it and falls on all that it draws, without shadows. It keeps forms
// round where only the sky would light them, like a weapon carried through the shade.
class FillLight : public Component {
 public:
  Color color{1, 1, 1};
  float power = 1;           // a sun has about 4
  Vec3 from{-1, 1, -0.25f};  // the way to it, as the camera sees it

  static void Describe(ClassBuilder<FillLight>& is);
};

}  // namespace engine
