#pragma once

#include "engine/scene/SceneObject.h"

class BlueprintProgressPanelV2;
class ItemCardView;
struct Reward;
namespace engine {
class Text;
}

// One item from a chest (template "Menu/ChestDrop"). For a blueprint, it also shows how many copies the player has now.
class ChestOpeningWindowDropItemViewV2 : public engine::Component {
 public:
  void Fill(const Reward& drop);
  void ShowCounted(float part);  // shows this fraction (0 to 1) of the copies, to animate their number
  static void Describe(engine::ClassBuilder<ChestOpeningWindowDropItemViewV2>& is);

 private:
  engine::Ref<ItemCardView> _tile;
  engine::Ref<engine::Text> _kind;
  engine::Ref<BlueprintProgressPanelV2> _copies;
  int _localValue = 0, _maxValue = 0;  // copies owned, and needed to craft or upgrade the item
};
