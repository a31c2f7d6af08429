#pragma once

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// The lighting and fog of a scene. Without one, a scene has a clear midday.
class Environment : public Component {
 public:
  Color skyTop = Color::FromBytes(38, 110, 214);
  Color skyHorizon = Color::FromBytes(184, 216, 240);
  Color ground = Color::FromBytes(104, 96, 84);
  // Strength of the ambient light from sky and ground.
  float ambientPower = 1;

  bool hasFog = false;
  Color fogColor = Color::FromBytes(186, 208, 228);
  float fogStart = 20, fogEnd = 300;  // metres: where the fog begins, and where it hides everything

  // Brightness factor of the whole image. At 1, a sunlit white surface appears white.
  float exposure = 1;

  // Returns the active environment, or a default one. Changes to the default one last until the process ends.
  static Environment& Current();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Environment>& is);
};

}  // namespace engine
