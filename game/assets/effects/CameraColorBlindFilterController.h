#pragma once

#include "engine/scene/SceneObject.h"

// Gives its object's camera the filter that the options ask for: what the player cannot tell apart is moved into the
// colours that he can. Greys stay as they are.
class CameraColorBlindFilterController : public engine::Component {
 public:
  void OnStart() override;
  static void Describe(engine::ClassBuilder<CameraColorBlindFilterController>& is);

 private:
  void ReadOptions() const;
};
