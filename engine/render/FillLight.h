#pragma once

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Put it on a camera's object. A soft light without shadows that turns with the camera and lights everything that it
// draws. It gives shape to objects in the shade, such as the player's weapon.
class FillLight : public Component {
 public:
  Color color{1, 1, 1};
  float power = 1;           // a sun has about 4
  Vec3 from{-1, 1, -0.25f};  // the direction towards the light, in camera space

  static void Describe(ClassBuilder<FillLight>& is);
};

}  // namespace engine
