#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"

namespace engine {
class LocalisedText;
class Text;
}  // namespace engine

// The highest rank that an item can be upgraded to: "Kit/MaxRank".
class MaxUpgradeRankPanelV2 : public engine::Component {
 public:
  void Fill(int maxRank);
  void SetVisibility(bool visible) { Owner().SetActive(visible); }
  static void Describe(engine::ClassBuilder<MaxUpgradeRankPanelV2>& is);

 private:
  engine::Ref<engine::Text> _maxRankValueLabel;
};

// Names the item that is in use, beside one that the player looks at: "Kit/CurrentItem". Hidden without a name.
class CurrentItemPanel : public engine::Component {
 public:
  virtual void Fill(std::string_view currentWeaponName);  // a term
  static void Describe(engine::ClassBuilder<CurrentItemPanel>& is);

 private:
  engine::Ref<engine::SceneObject> _currentItemPanel;
  engine::Ref<engine::LocalisedText> _currentItemName;
};
