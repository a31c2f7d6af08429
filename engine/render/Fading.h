#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {

// Lets the world shine through everything that is seen of its object and of those below it.
class Fading : public Component {
 public:
  float opacity = 1;  // 0: nothing is left

  static const std::vector<Fading*>& Active();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Fading>& is);
};

}  // namespace engine
