#pragma once

#include "engine/scene/SceneObject.h"

class BlueprintProgressPanelV2;
class ItemCardView;
struct Reward;
namespace engine {
class Text;
}

// One thing out of a chest, with its kind, and with the copies that the player has now when it is a plan:
// "Menu/ChestDrop".
class ChestOpeningWindowDropItemViewV2 : public engine::Component {
 public:
  void Fill(const Reward& drop);
  void ShowCounted(float part);  // of the copies, from 0 to 1
  static void Describe(engine::ClassBuilder<ChestOpeningWindowDropItemViewV2>& is);

 private:
  engine::Ref<ItemCardView> _tile;
  engine::Ref<engine::Text> _kind;
  engine::Ref<BlueprintProgressPanelV2> _copies;
  int _localValue = 0, _maxValue = 0;  // copies owned, and needed for the thing or for its next upgrade
};
