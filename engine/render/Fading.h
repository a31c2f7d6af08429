#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {

// Makes all visuals of its object and its children transparent.
class Fading : public Component {
 public:
  float opacity = 1;  // 0: invisible

  static const std::vector<Fading*>& Active();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Fading>& is);
};

}  // namespace engine
