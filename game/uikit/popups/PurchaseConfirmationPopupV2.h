#pragma once

#include <optional>

#include "game/core/types/ShopCost.h"
#include "game/uikit/MessagePopup.h"

class BigPriceViewV2;
class CCItem;

// Asks whether to buy something. The price is on the confirm button. The caller makes the purchase.
class PurchaseConfirmationPopupV2 : public MessagePopup {
 public:
  static constexpr PopupType kType = PopupType::PurchaseConfirmationPopup;
  static constexpr const char* ON_BUY_BTN_CLICKED = "ON_BUY_BTN_CLICKED";
  static constexpr const char* CLOSING_CLICKED = "CLOSING_CLICKED";

  void Fill(const std::optional<ShopCost>& shopCost, std::string_view nameTerm, ItemRarityType rt, bool isUpgrade,
            bool getTermTranslation);
  void Fill(const CCItem& item);
  void FillWithText(std::string_view msg, const std::optional<ShopCost>& shopCost);

  void OnBuyBtnClicked() { Destroy(ON_BUY_BTN_CLICKED); }
  void OnCloseBtnClicked() override { Destroy(CLOSING_CLICKED); }

  static void Describe(engine::ClassBuilder<PurchaseConfirmationPopupV2>& is);

 private:
  engine::Ref<BigPriceViewV2> _priceView;
};
