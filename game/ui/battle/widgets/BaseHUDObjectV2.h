#pragma once

#include "engine/scene/SceneObject.h"

// This folder has the small pieces of a battle's screen. aim/ is its middle, controls/ the sticks, buttons and slots,
// layout/ where the player has put those, notices/ what comes and goes, overlays/ what covers the view.

namespace engine {
class Tween;
}  // namespace engine

// Base of the display's widgets. The tutorial finds them by it.
class BaseHUDObjectV2 : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<BaseHUDObjectV2>& is);

 protected:
  // From its beginning, wherever it stood.
  static void Replay(engine::Tween& tween);
};
