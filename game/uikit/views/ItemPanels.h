#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// Shows the highest upgrade rank of an item (template "Kit/MaxRank").
class MaxUpgradeRankPanelV2 : public engine::Component {
 public:
  void Fill(int maxRank);
  void SetVisibility(bool visible) { Owner().SetActive(visible); }
  static void Describe(engine::ClassBuilder<MaxUpgradeRankPanelV2>& is);

 private:
  engine::Ref<engine::Text> _maxRankValueLabel;
};

// A challenge of the player with its progress (template "Kit/Challenge").
class CurrentChallengeItem : public engine::Component {
 public:
  // `description` is a term of Localisation.
  void Initialize(std::string_view description, int curValue, int targetValue);
  void FillProgress(int curValue, int targetValue);  // shown as complete if the target is 0
  static void Describe(engine::ClassBuilder<CurrentChallengeItem>& is);

 private:
  engine::Ref<engine::LocalisedText> _textLabelDescription;
  engine::Ref<engine::Text> _textProgressLabel;
  engine::Ref<engine::Image> _progressBar;
};

// Shows the name of the equipped item, for comparison with the selected one (template "Kit/CurrentItem"). Hidden if the
// name is empty.
class CurrentItemPanel : public engine::Component {
 public:
  virtual void Fill(std::string_view currentWeaponName);  // a term of Localisation
  static void Describe(engine::ClassBuilder<CurrentItemPanel>& is);

 private:
  engine::Ref<engine::SceneObject> _currentItemPanel;
  engine::Ref<engine::LocalisedText> _currentItemName;
};
