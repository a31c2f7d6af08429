#pragma once

#include "game/core/types/ItemTypes.h"
#include "game/uikit/PopupInfoV2.h"

class CCItem;
struct Reward;

namespace engine {
class Graphic;
class Image;
class LocalisedText;
class Sprite;
class Text;
}  // namespace engine

// Base class of popups that announce an item: its image in the colour of its rarity, a sentence, and one button.
class ItemNewsPopup : public PopupInfoV2 {
 public:
  void OnContinueBtnClicked() { Destroy(); }
  void OnCloseBtnClicked() override { Destroy(); }
  void Show(const std::string& nameTerm, engine::Sprite* picture, ItemRarityType rarity);
  static void Describe(engine::ClassBuilder<ItemNewsPopup>& is);

 protected:
  engine::Ref<engine::LocalisedText> _targetRankLocParams;  // the popup's text, with the parameters "ITEM" and "LEVEL"

 private:
  engine::Ref<engine::Image> _itemSprite;
  std::vector<engine::Ref<engine::Graphic>> _inRarityColor;
};

// Announces an item or a reward that the player has just received.
class BuyedItemRewardPopup : public ItemNewsPopup {
 public:
  static constexpr PopupType kType = PopupType::BuyedItemRewardPopup;

  void Fill(CCItem& item);
  void Fill(const Reward& reward);
  void FillBp(int bpId, int rewardCount);  // announces copies of a blueprint; does nothing if the blueprint is unknown
  void FillPremium(int hours);
  static void Describe(engine::ClassBuilder<BuyedItemRewardPopup>& is);

 private:
  engine::Ref<engine::Text> _amount;            // number of days or copies
  engine::Ref<engine::SceneObject> _blueprint;  // visible if the reward is a blueprint of the item
};

// Announces a completed upgrade.
class CompleteUpgradePopup : public ItemNewsPopup {
 public:
  static constexpr PopupType kType = PopupType::CompleteUpgradePopup;

  void Fill(CCItem& item);  // throws std::invalid_argument if the item cannot be upgraded
  void Fill(const std::string& nameTerm, engine::Sprite* picture, ItemRarityType rarity, int level);
  static void Describe(engine::ClassBuilder<CompleteUpgradePopup>& is);
};
