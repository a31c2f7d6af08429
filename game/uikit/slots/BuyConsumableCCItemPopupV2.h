#pragma once

#include "game/uikit/PopupInfoV2.h"

class BigPriceViewV2;
class IConsumableCCItem;
class RarityViewV2;
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// Offers a pack of grenades or boosters. The caller makes the purchase.
class BuyConsumableCCItemPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::BuyConsumableCCItemPopup;
  static constexpr const char* ON_BUY_BTN_CLICKED = "ON_BUY_BTN_CLICKED";

  void Fill(IConsumableCCItem& item);
  void OnBuyBtnClicked() { Destroy(ON_BUY_BTN_CLICKED); }
  void OnCloseBtnClicked() override { Destroy(); }

  static void Describe(engine::ClassBuilder<BuyConsumableCCItemPopupV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _titleLocLabel, _nameLocLabel;
  engine::Ref<engine::Image> _tex;
  engine::Ref<engine::Text> _countLabel;
  engine::Ref<BigPriceViewV2> _priceView;
  engine::Ref<RarityViewV2> _rarityView;
};
