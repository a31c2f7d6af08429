#pragma once

#include "engine/scene/SceneObject.h"

// This folder has the widgets of the HUD: crosshairs in aim/, sticks, buttons and gear slots in controls/, the player's
// arrangement of the controls in layout/, messages in notices/, and effects that cover the whole view in overlays/.

namespace engine {
class Tween;
}  // namespace engine

// Base of the HUD's widgets. The tutorial finds them by this class.
class BaseHUDObjectV2 : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<BaseHUDObjectV2>& is);

 protected:
  // Plays the tween forward from its start.
  static void Replay(engine::Tween& tween);
};
