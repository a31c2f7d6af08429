#pragma once

#include "engine/scene/SceneObject.h"

// Applies the colour-blind filter from the options to its object's camera: differences that the player cannot see are
// moved to colours that the player can distinguish. Greys are not changed.
class CameraColorBlindFilterController : public engine::Component {
 public:
  void OnStart() override;
  static void Describe(engine::ClassBuilder<CameraColorBlindFilterController>& is);

 private:
  void ReadOptions() const;
};
