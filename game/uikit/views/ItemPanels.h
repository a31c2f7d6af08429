#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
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

// One of the player's tasks, and how far it is: "Kit/Challenge".
class CurrentChallengeItem : public engine::Component {
 public:
  void Initialize(std::string_view description, int curValue, int targetValue);  // a term
  void FillProgress(int curValue, int targetValue);                              // full for a target of 0
  static void Describe(engine::ClassBuilder<CurrentChallengeItem>& is);

 private:
  engine::Ref<engine::LocalisedText> _textLabelDescription;
  engine::Ref<engine::Text> _textProgressLabel;
  engine::Ref<engine::Image> _progressBar;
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
