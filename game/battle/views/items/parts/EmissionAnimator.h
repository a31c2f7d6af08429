#pragma once

#include <vector>

#include "engine/base/Object.h"
#include "game/battle/views/items/parts/EmissionAnimatorData.h"

class RenderController;

// Lets the glowing materials of one weapon and its parts pulse.
class EmissionAnimator : public engine::Object {
 public:
  void AddByRenderController(RenderController& renderController, const EmissionAnimatorData& data);
  void RemoveByRenderController(const RenderController* renderController);  // one entry of it
  void Update();

 private:
  struct EmissionAnimatorItem {
    engine::Ref<RenderController> renderController;
    EmissionAnimatorData data;
    float progress = 0;
  };
  std::vector<EmissionAnimatorItem> _animationItems;
};
