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

// What the popups share that announce a thing: its picture in the light of its rarity, a sentence, and one button.
class ItemNewsPopup : public PopupInfoV2 {
 public:
  void OnContinueBtnClicked() { Destroy(); }
  void OnCloseBtnClicked() override { Destroy(); }
  void Show(const std::string& nameTerm, engine::Sprite* picture, ItemRarityType rarity);
  static void Describe(engine::ClassBuilder<ItemNewsPopup>& is);

 protected:
  engine::Ref<engine::LocalisedText> _targetRankLocParams;  // the sentence, with "ITEM" and "LEVEL"

 private:
  engine::Ref<engine::Image> _itemSprite;
  std::vector<engine::Ref<engine::Graphic>> _inRarityColor;
};

// A thing that has just been bought.
class BuyedItemRewardPopup : public ItemNewsPopup {
 public:
  static constexpr PopupType kType = PopupType::BuyedItemRewardPopup;

  void Fill(CCItem& item);
  void Fill(const Reward& reward);
  void FillBp(int bpId, int rewardCount);  // copies of a blueprint; an unknown one leaves the popup as it is
  void FillPremium(int hours);
  static void Describe(engine::ClassBuilder<BuyedItemRewardPopup>& is);

 private:
  engine::Ref<engine::Text> _amount;            // of days or copies
  engine::Ref<engine::SceneObject> _blueprint;  // marks the picture as a plan of the thing
};

// An upgrade that is done.
class CompleteUpgradePopup : public ItemNewsPopup {
 public:
  static constexpr PopupType kType = PopupType::CompleteUpgradePopup;

  void Fill(CCItem& item);  // std::invalid_argument for one that cannot be upgraded
  void Fill(const std::string& nameTerm, engine::Sprite* picture, ItemRarityType rarity, int level);
  static void Describe(engine::ClassBuilder<CompleteUpgradePopup>& is);
};
