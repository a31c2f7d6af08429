#pragma once

#include <vector>

#include "engine/base/Object.h"
#include "game/battle/views/items/parts/EmissionAnimatorData.h"

class RenderController;

// Animates the glow of a weapon's emissive materials, including its parts.
class EmissionAnimator : public engine::Object {
 public:
  void AddByRenderController(RenderController& renderController, const EmissionAnimatorData& data);
  // Removes only the first entry with this controller.
  void RemoveByRenderController(const RenderController* renderController);
  void Update();

 private:
  struct EmissionAnimatorItem {
    engine::Ref<RenderController> renderController;
    EmissionAnimatorData data;
    float progress = 0;
  };
  std::vector<EmissionAnimatorItem> _animationItems;
};
