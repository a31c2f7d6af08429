#pragma once

#include "game/core/types/ShopCost.h"
#include "game/uikit/PopupInfoV2.h"

namespace engine {
class Image;
class Sprite;
class Text;
}  // namespace engine

// Shows an amount of currency that the player has just received. Several of them can be stacked.
class RewardPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::RewardPopup;

  void Fill(int rewardCount, ShopCost::Currency currency);
  void FillWithBackground(int rewardCount, ShopCost::Currency currency);  // hides what is behind the popup
  void FillCurrencyPack(int rewardCount, ShopCost::Currency currency, engine::Sprite* packSprite);
  void OnCloseBtnClicked() override;

  static void Describe(engine::ClassBuilder<RewardPopupV2>& is);

 private:
  engine::Ref<engine::Text> _rewardCount;
  engine::Ref<engine::Image> _rewardCurrencySprite;
  engine::Ref<engine::SceneObject> _background;  // may be null
};
