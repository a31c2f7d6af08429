#pragma once

#include "engine/scene/SceneObject.h"

class Blueprint;
namespace engine {
class Image;
class Text;
}  // namespace engine

// Shows how many copies of a blueprint the player has, and how many are needed to craft the item.
class BlueprintProgressPanelV2 : public engine::Component {
 public:
  void Fill(const Blueprint& bp);
  void Fill(int owned, int needed) { Show(owned, needed, "{0}/{1}"); }

  static void Describe(engine::ClassBuilder<BlueprintProgressPanelV2>& is);

 protected:
  void Show(int owned, int needed, const char* format);

 private:
  engine::Ref<engine::Image> _slider;  // the fill of a Kit/ProgressBar
  engine::Ref<engine::Text> _sliderProgressLabel;
};

// Shows how many copies of a blueprint the player has, and how many the next upgrade needs.
class BlueprintUpgradeProgressPanelV2 : public BlueprintProgressPanelV2 {
 public:
  void Fill(const Blueprint& bp, int neededCountToNextNotBuyedUpgrade);
  static void Describe(engine::ClassBuilder<BlueprintUpgradeProgressPanelV2>& is);
};
