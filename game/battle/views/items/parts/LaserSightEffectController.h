#pragma once

#include "game/battle/views/items/parts/WeaponViewStateContext.h"

namespace engine {
class LineRenderer;
}

// A laser under the barrel, along its object's forward axis. Other players see its beam; its owner sees the dot where
// it hits.
class LaserSightEffectController : public engine::Component {
 public:
  void Init(WeaponViewStateContext& context);
  // Call it after the animation of the frame.
  void UpdateEffect();

  static void Describe(engine::ClassBuilder<LaserSightEffectController>& is);

 private:
  void UpdateBeam();
  void UpdateDot();

  engine::Ref<engine::LineRenderer> effect;
  engine::Ref<engine::SceneObject> dot_effect;
  float RayLength = 1.7f;                 // metres
  float DotEffectSizeMultiplier = 0.06f;  // size of the dot at a distance of one metre
  engine::Ref<WeaponViewStateContext> _context;
};
