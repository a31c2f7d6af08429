#pragma once

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// The air and the light around a scene. Without one, a scene has a clear midday.
class Environment : public Component {
 public:
  Color skyTop = Color::FromBytes(38, 110, 214);
  Color skyHorizon = Color::FromBytes(184, 216, 240);
  Color ground = Color::FromBytes(104, 96, 84);
  // How strongly sky and ground light what the sun does not reach.
  float ambientPower = 1;

  bool hasFog = false;
  Color fogColor = Color::FromBytes(186, 208, 228);
  float fogStart = 20, fogEnd = 300;  // metres: where it begins, and where it hides everything

  // Of the whole picture; 1 shows a sunlit white surface as white.
  float exposure = 1;

  // The active one, or what holds without any: changes to that last as long as the process.
  static Environment& Current();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Environment>& is);
};

}  // namespace engine
